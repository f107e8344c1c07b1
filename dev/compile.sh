#!/bin/sh
# Runs the compiler through ccache: checkouts share what they compile, wherever they are.
export CCACHE_BASEDIR="${0%/dev/compile.sh}" CCACHE_NOHASHDIR=1 CCACHE_SLOPPINESS=pch_defines,time_macros
# A precompiled header is new when one of the headers behind it is. As long as the earlier one lies in its place, ccache would
# look at that instead. A new comment counts as well: the compiler takes a header with another comment for another one.
before=
for word in "$@"; do
  case $before$word in -o*.gch) rm -f "$word"; export CCACHE_DEPEND=1 ;; esac
  before=$word
done
exec ccache "$@"
