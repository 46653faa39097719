#!/usr/bin/env bash
# Installs what the build needs and is missing: Debian packages, and the icon sets through npm.
# Quick when there is nothing to do.
set -eu
cd "$(dirname "$0")/.."

missing=()
while read -r package; do
  [ -e "/var/lib/dpkg/info/$package.list" ] || [ -e "/var/lib/dpkg/info/$package:$(dpkg --print-architecture).list" ] ||
    missing+=("$package")
done < tools/packages.txt
command -v npm > /dev/null || missing+=(npm)

if [ ${#missing[@]} -gt 0 ]; then
  echo "Installing ${missing[*]}"
  as_root=()
  [ "$(id -u)" = 0 ] || as_root=(sudo)
  "${as_root[@]}" apt-get update -qq
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" > /dev/null
fi

if [ ! node_modules/.package-lock.json -nt package-lock.json ]; then
  npm ci --loglevel=error --ignore-scripts --no-audit --no-fund > /dev/null
  touch node_modules/.package-lock.json
fi
