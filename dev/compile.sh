#!/bin/sh
# Runs the compiler through ccache: checkouts share what they compile, wherever they are.
export CCACHE_BASEDIR="${0%/dev/compile.sh}" CCACHE_NOHASHDIR=1 CCACHE_SLOPPINESS=pch_defines,time_macros
# While an earlier precompiled header lies in its place, ccache looks at that and not at the headers it is made from. And it
# must look at their whole text: the compiler does so when it meets one of them again, and a new comment makes it another.
before=
for word in "$@"; do
  case $before$word in -o*.gch) rm -f "$word"; export CCACHE_DEPEND=1 ;; esac
  before=$word
done
exec ccache "$@"
