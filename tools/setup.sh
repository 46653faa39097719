#!/usr/bin/env bash
# Installs the Debian packages that the build needs and that are missing. Quick when there is nothing to do.
set -eu
cd "$(dirname "$0")/.."

missing=()
while read -r package; do
  [ -e "/var/lib/dpkg/info/$package.list" ] || [ -e "/var/lib/dpkg/info/$package:$(dpkg --print-architecture).list" ] ||
    missing+=("$package")
done < tools/packages.txt

if [ ${#missing[@]} -gt 0 ]; then
  echo "Installing ${missing[*]}"
  as_root=()
  [ "$(id -u)" = 0 ] || as_root=(sudo)
  "${as_root[@]}" apt-get update -qq
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" > /dev/null
fi
