#!/usr/bin/env bash
# Prepares the build in the folder that is named first, unless that is done; what follows goes to cmake. The build of a
# project that was copied or moved would go on with the files of the old place: it begins anew.
set -eu
cd "$(dirname "$0")/.."
build=$1
home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$build/CMakeCache.txt" 2> /dev/null || true)
[ "$home" -ef . ] || rm -rf "$build"
[ -e "$build/build.ninja" ] && exit
mkdir -p "$build"
cmake -S . -B "$build" -G Ninja "${@:2}" > "$build/configure.log" || { cat "$build/configure.log"; exit 1; }
