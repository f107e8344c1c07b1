#!/bin/sh
# Has the compiler check a file without generating code, which takes a fraction of the time. An empty file takes the place of
# the object file.
"$@" -fsyntax-only || exit
before=
for word in "$@"; do
  [ "$before" = -o ] && : >"$word"
  before=$word
done
