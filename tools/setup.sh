#!/usr/bin/env bash
# Installs what the build needs and is missing: Debian packages and those named on the command line, or with the word
# `icons` the icon sets through npm. The build itself asks for the icons, so that the compiler does not wait for npm.
# Quick when there is nothing to do.
set -eu
cd "$(dirname "$0")/.."

install() {
  local as_root=()
  if [ "$(id -u)" != 0 ]; then
    as_root=(sudo)
    if ! sudo -l apt-get &> /dev/null; then
      echo "These packages are missing. Whoever is root here installs them with:"
      echo "  apt-get update && apt-get install --no-install-recommends ${missing[*]:-} $(command -v npm > /dev/null || echo npm)"
      exit 1
    fi
  fi
  echo "Installing $*"
  [ "${updated:-}" ] || "${as_root[@]}" apt-get update -qq
  updated=yes
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends \
    -o Dpkg::Options::=--force-unsafe-io "$@" > /dev/null
}

if [ "${1:-}" = icons ]; then
  mkdir -p build
  exec 9> build/icons.lock
  flock 9
  [ node_modules/.package-lock.json -nt package-lock.json ] && exit
  command -v npm > /dev/null || install npm
  npm ci --loglevel=error --ignore-scripts --no-audit --no-fund > /dev/null
  touch node_modules/.package-lock.json
  exit
fi

missing=()
for package in $(cat tools/packages.txt) "$@"; do
  [ -e "/var/lib/dpkg/info/$package.list" ] || [ -e "/var/lib/dpkg/info/$package:$(dpkg --print-architecture).list" ] ||
    missing+=("$package")
done
[ ${#missing[@]} = 0 ] && exit
# Pictures and sounds need few packages and are made while the others come. The build waits for them, and makes what failed.
if command -v npm > /dev/null; then
  install librsvg2-2 fonts-dejavu-core vorbis-tools
  { tools/setup.sh icons && /usr/bin/python3 tools/pack_art.py; } &> /dev/null &
  /usr/bin/python3 tools/make_sounds.py &> /dev/null &
fi
install "${missing[@]}"
