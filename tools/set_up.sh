#!/usr/bin/env bash
# Shared by ./play, ./check and ./measure: installs what is missing, configures, builds. Sourced, not run.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

# Debian 12 and 13, where all of this was tried, have every package under this name.
packages=(
    g++ cmake ninja-build ccache mold pkg-config
    libsdl2-dev libepoxy-dev libgl1 libegl1 libgl1-mesa-dri
    libopenal-dev libsndfile1-dev libvorbis-dev
    libavformat-dev libavcodec-dev libswscale-dev libswresample-dev
    libfreetype-dev fonts-unifont xfonts-wqy xfonts-efont-unicode
    libcurl4-openssl-dev ca-certificates libstb-dev libfmt-dev zlib1g-dev ffmpeg
)
test_packages=(doctest-dev)
benchmark_packages=(rapidjson-dev liblua5.4-dev libbox2d-dev)

say() { printf '%s\n' "== $*"; }

install_missing() {
    local missing=() package
    for package in "$@"; do
        dpkg-query -W -f='${db:Status-Abbrev}' "$package" 2>/dev/null | grep -q '^ii' || missing+=("$package")
    done
    [ ${#missing[@]} -eq 0 ] && return
    command -v apt-get >/dev/null || { say "Missing: ${missing[*]}. Install them and run this again (only Debian is set up by itself)."; exit 1; }
    # sudo drops the caller's variables, so this one is set behind it.
    local as_root=(env DEBIAN_FRONTEND=noninteractive)
    [ "$(id -u)" -eq 0 ] || as_root=(sudo "${as_root[@]}")
    say "Installing ${missing[*]}"
    say "That fetches up to 200 MB from Debian, which may take some minutes."
    # When the lists of one repository can't be renewed, the others may still have everything.
    "${as_root[@]}" sh -c 'apt-get update -qq; apt-get install -y -qq --no-install-recommends "$@" >/dev/null' sh "${missing[@]}" \
        || { say "Installing failed: see the lines above. If you may not install packages, ask an administrator to run this:";
             say "apt-get install --no-install-recommends ${missing[*]}"; exit 1; }
}

# configure FOLDER [CMAKE OPTIONS]
# ./play, ./check and ./measure share a folder: with other flags for warnings each would compile everything anew.
configure() {
    local folder=$1; shift
    # So the cache also serves other checkouts, and costs no extra run of the preprocessor.
    export CCACHE_NOHASHDIR=1 CCACHE_BASEDIR=$PWD CCACHE_DEPEND=1
    cmake -S . -B "$folder" -G Ninja -DMORVAST_WERROR="${MORVAST_WERROR:-KNOWN}" -DMORVAST_BY_FOLDER="${MORVAST_BY_FOLDER:-ON}" \
        "$@" >"$folder.log" 2>&1 || { cat "$folder.log"; say "Configuring failed."; exit 1; }
}

# Shows how far ninja is: on a terminal in a line that moves, elsewhere in a new line every half minute. All that compilers and
# tools say is passed on.
show_progress() {
    trap '' INT  # ninja has something to say after Ctrl+C, too
    local line next=$((SECONDS + 30)) clear=''
    while IFS= read -r line; do
        if [[ $line =~ ^@\ *([0-9]+)% ]]; then
            if [ -t 1 ]; then
                printf '\r== %s %%' "${BASH_REMATCH[1]}"
                clear=$'\r          \r'  # also wipes a ^C, and needs no escape codes
            elif ((SECONDS >= next)); then
                say "${BASH_REMATCH[1]} %"
                next=$((SECONDS + 30))
            fi
        elif [[ $line != "ninja: Entering directory"* && $line != "ninja: no work to do." ]]; then
            printf '%s%s\n' "$clear" "$line"
            clear=''
        fi
    done
    printf '%s' "$clear"
}

# build FOLDER [TARGETS]
build() {
    local folder=$1; shift
    NINJA_STATUS='@%p ' ninja -C "$folder" "$@" | show_progress || { say "Building failed: see the first error above."; exit 1; }
}

# Whoever presses Ctrl+C is told of no error. A shell only stops its loop or list of commands, too, when the signal ends this script.
trap 'trap - INT; kill -INT $$' INT
mkdir -p build
