#!/bin/sh
# Has the compiler read a file without making code of it, which finds its faults in a fraction of the time. An empty file
# stands for the object.
"$@" -fsyntax-only || exit
before=
for word in "$@"; do
  [ "$before" = -o ] && : >"$word"
  before=$word
done
