# What ./run and ./test share. Sourced, from the project's folder.

fail() {
    printf '%s\n' "$@" >&2
    exit 1
}

# Sets `sudo` to what a command of root's begins with. Who can't be root gets the advice instead.
find_root() {
    sudo=()
    [ "$(id -u)" != 0 ] || return 0
    command -v sudo >/dev/null || fail "$@"
    sudo=(sudo)
    sudo true || fail "$@"  # who may not use sudo is asked only once
}

# Installs what packages.txt names and the machine lacks.
install_packages() {
    local wanted missing sudo
    wanted=$(grep -Ev '^(#|$)' packages.txt | sort)
    command -v dpkg-query >/dev/null ||
        fail "This project is built on Debian 12, with these packages:" "  $(xargs <<<"$wanted")"

    missing=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' $wanted 2>/dev/null |
        sed -n 's/^installed //p' | sort -u | comm -13 - <(echo "$wanted") | xargs) || true
    [ -z "$missing" ] || install_missing
    fetch_script_engine
}

install_missing() {
    local advice=("These packages are missing, and I couldn't install them. As root, run:"
        "  apt-get update && apt-get install --no-install-recommends $missing")
    echo "Installing $missing"
    find_root "${advice[@]}"
    "${sudo[@]}" apt-get update -qq || true  # one source that is down needn't stop the others

    local install=("${sudo[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install --no-install-recommends $missing)
    if [ -t 1 ]; then
        "${install[@]}" --yes --show-progress
    else
        "${install[@]}" -qq >/dev/null
    fi || fail "${advice[@]}"
}

# The script engine is built from its source, which is kept for all checkouts, as packages are. Machines seldom have
# sources in their lists of packages, so it is found by lists of its own, made from theirs.
fetch_script_engine() {
    local archive folder
    archive=$(sed -n 's/^set(SCRIPT_ENGINE_ARCHIVE \(.*\))$/\1/p' cmake/ScriptEngine.cmake)
    [ ! -f "$archive" ] || return 0

    local advice=("I couldn't fetch the source of the script engine. It is ${archive##*/} of Debian's"
        "source package angelscript. Put that file into ${archive%/*}.")
    echo "Fetching the source of the script engine"
    find_root "${advice[@]}"
    folder=$(mktemp -d)
    mkdir -p "$folder"/{lists,cache/archives}/partial "$folder/sources.list.d"
    cp -r /etc/apt/sources.list* "$folder"
    find "$folder"/sources.list* -type f -exec sed -i 's/^deb /deb-src /; s/^Types:.*/Types: deb-src/' {} +
    (
        cd "$folder"
        apt=(apt-get -qq -o Dir::Etc::SourceList="$folder/sources.list" -o Dir::Etc::SourceParts="$folder/sources.list.d"
            -o Dir::State::Lists="$folder/lists" -o Dir::Cache="$folder/cache" -o APT::Sandbox::User=root)
        "${apt[@]}" update
        "${apt[@]}" source --download-only --tar-only angelscript >/dev/null &&
            "${sudo[@]}" install -m 644 "${archive##*/}" "$archive"
    ) || true
    rm -r "$folder"
    [ -f "$archive" ] || fail "${advice[@]}"
}

# Whether a preset's build was made for this folder. It names its sources by their whole paths, so that of a copied or
# moved project would build the old ones.
belongs_here() {
    named() { sed -n "s/^CMAKE_$2:INTERNAL=//p" "build/$1/CMakeCache.txt" 2>/dev/null; }
    [ "$(named "$1" HOME_DIRECTORY)" -ef . ] && [ "$(named "$1" CACHEFILE_DIR)" -ef "build/$1" ]
}

# For programs under the sanitizers. With TZ set, the C library reads the time zone only once. Otherwise each thread
# that asks does so, under a lock that the thread sanitizer doesn't know.
set_sanitizer_options() {
    export ASAN_OPTIONS=handle_sigill=1 UBSAN_OPTIONS=print_stacktrace=1 TSAN_OPTIONS=halt_on_error=1 TZ=:/etc/localtime
}

configure() {
    local output
    belongs_here "$1" || rm -f "build/$1"/{build.ninja,CMakeCache.txt}
    output=$(cmake --preset "$1" 2>&1) || fail "$output"
}

# build PRESET [TARGET...]: shows its progress on a terminal, elsewhere only errors.
build() {
    local preset=$1 jobs
    shift
    [ "build/$preset/build.ninja" -nt CMakePresets.json ] && belongs_here "$preset" || configure "$preset"

    # A compiler takes up to 1.5 GiB.
    jobs=$(awk -v cores="$(nproc)" '/^MemTotal/ { fit = int($2 / 1500000) + 1; print fit < cores ? fit : cores }' /proc/meminfo)
    local ninja=(ninja -C "build/$preset" -j "$jobs" "$@") log="build/$preset/build.log"
    if [ -t 1 ]; then
        "${ninja[@]}"
    else
        "${ninja[@]}" >"$log" || fail "$(grep -v '^\[[0-9]*/' "$log")"
    fi
    # What has lost its source goes too, or this build alone would still find it.
    ninja -C "build/$preset" -t cleandead >/dev/null
}
