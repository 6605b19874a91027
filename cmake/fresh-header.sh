#!/bin/sh
# fresh-header.sh GCH COMMAND...: runs the compiler for a target that makes the precompiled header GCH.
gch=$1
shift
case "$*" in
    *c++-header*) ;;
    *) exec "$@" ;;
esac

# While the former result lies there, ccache hashes that instead of the headers, and may answer with those of another day.
rm -f "$gch" "$gch.sum"
"$@" || exit
# For every source that uses the header ccache reads this line, not its 180 MB.
md5sum <"$gch" >"$gch.sum"
