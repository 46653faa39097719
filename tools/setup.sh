#!/usr/bin/env bash
# Installs what the build needs and is missing: Debian packages, and with the word `icons` the icon sets through npm.
# The build itself asks for the icons, so that the compiler does not wait for npm. Quick when there is nothing to do.
set -eu
cd "$(dirname "$0")/.."

install() {
  echo "Installing $*"
  local as_root=()
  [ "$(id -u)" = 0 ] || as_root=(sudo)
  "${as_root[@]}" apt-get update -qq
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "$@" > /dev/null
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
while read -r package; do
  [ -e "/var/lib/dpkg/info/$package.list" ] || [ -e "/var/lib/dpkg/info/$package:$(dpkg --print-architecture).list" ] ||
    missing+=("$package")
done < tools/packages.txt
[ ${#missing[@]} = 0 ] || install "${missing[@]}"
