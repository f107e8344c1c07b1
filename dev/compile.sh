#!/bin/sh
# Runs the compiler through ccache: checkouts share what they compile, wherever they are.
export CCACHE_BASEDIR="${0%/dev/compile.sh}" CCACHE_NOHASHDIR=1 CCACHE_SLOPPINESS=pch_defines,time_macros
# When a header changes, the precompiled header has to be made again. ccache would look at the old one instead of the headers
# that it was made from, so the old one is deleted first. In depend mode ccache notices changed comments, too. It has to: to the
# compiler, a header with another comment is a different file.
before=
for word in "$@"; do
  case $before$word in -o*.gch) rm -f "$word"; export CCACHE_DEPEND=1 ;; esac
  before=$word
done
exec ccache "$@"
