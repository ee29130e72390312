# Sourced by ./run and ./test: installs what is missing, then offers `build PRESET TARGET...`.

project=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
cd "$project" || exit 1

install_packages() {
    local wanted missing=() package as_root=()
    wanted=$(sed 's/#.*//' scripts/packages.txt)
    for package in $wanted; do
        [ "$(dpkg-query -W -f '${db:Status-Status}' "$package" 2>/dev/null)" = installed ] || missing+=("$package")
    done
    [ ${#missing[@]} -eq 0 ] && return
    echo "Installing: ${missing[*]}"
    [ "$(id -u)" -eq 0 ] || as_root=(sudo)
    quietly "${as_root[@]}" apt-get update
    quietly "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends \
        "${missing[@]}"
}

# Shows what a command prints only if it fails.
quietly() {
    local output status
    output=$("$@" 2>&1) || { status=$?; echo "$output" >&2; return $status; }
}

build() {
    local preset=$1
    shift
    [ -f "build/$preset/build.ninja" ] || quietly cmake --preset "$preset"
    cmake --build "build/$preset" --target "$@"
}

# Shared by all checkouts, and tolerant of what precompiled headers do to time stamps.
export CCACHE_BASEDIR="$project" CCACHE_NOHASHDIR=1
export CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime

set -e
install_packages
