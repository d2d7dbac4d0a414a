# What a machine needs beside the .NET SDK. ./play and ./test read this file.

if ! command -v dotnet > /dev/null; then
    echo "The .NET 10 SDK is missing. It is at https://dotnet.microsoft.com/download" >&2
    exit 1
fi

export DOTNET_NOLOGO=1 DOTNET_CLI_TELEMETRY_OPTOUT=1

has_library() {
    PATH="$PATH:/sbin:/usr/sbin" ldconfig -p 2> /dev/null | grep -q "$1"
}

# Installs Debian packages when it may, else names the line to type.
install() {
    [ $# -eq 0 ] && return
    if ! command -v apt-get > /dev/null; then
        echo "This machine lacks what Debian calls: $*" >&2
    elif [ "$(id -u)" -eq 0 ]; then
        echo "Installing $*"
        local said
        if ! said=$({ apt-get update && DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends "$@"; } 2>&1); then
            printf '%s\n' "$said" | tail -20 >&2
            exit 1
        fi
    else
        echo "Some packages are missing. Type: sudo apt-get install $*" >&2
        exit 1
    fi
}

need_window_packages() {
    [ "$(uname)" = Linux ] || return 0
    local missing=()
    has_library libGL.so.1 || missing+=(libgl1 libgl1-mesa-dri)
    has_library libEGL.so.1 || missing+=(libegl1)
    has_library libX11.so.6 || missing+=(libx11-6)
    has_library libXext.so.6 || missing+=(libxext6)
    has_library libXcursor.so.1 || missing+=(libxcursor1)
    has_library libXi.so.6 || missing+=(libxi6)
    has_library libXfixes.so.3 || missing+=(libxfixes3)
    has_library libXrandr.so.2 || missing+=(libxrandr2)
    has_library libXss.so.1 || missing+=(libxss1)
    install ${missing[@]+"${missing[@]}"}
}

# Chinese and emoji come from the system's typefaces. The game runs without them, so nothing stops here, and it is tried once.
want_typefaces() {
    [ "$(uname)" = Linux ] && [ ! -e artifacts/typefaces.tried ] || return 0
    mkdir -p artifacts
    touch artifacts/typefaces.tried
    local files missing=()
    files=$(find /usr/share/fonts /usr/local/share/fonts ~/.local/share/fonts ~/.fonts -type f 2> /dev/null || true)
    grep -qi emoji <<< "$files" || missing+=(fonts-noto-color-emoji)
    grep -qiE 'cjk|wqy|fallback|sourcehan' <<< "$files" || missing+=(fonts-wqy-microhei)
    (install ${missing[@]+"${missing[@]}"}) || echo "The game starts all the same; some letters will show as boxes." >&2
}

need_journey_packages() {
    need_window_packages
    local missing=()
    command -v Xvfb > /dev/null || missing+=(xvfb)
    command -v xdotool > /dev/null || missing+=(xdotool)
    install ${missing[@]+"${missing[@]}"}
}

# build PROJECT, or another of dotnet's commands with its arguments: build PROJECT publish -r win-x64
build() {
    local log=artifacts/build.log untidy=artifacts/untidy failed="" project=$1
    shift
    [ $# -gt 0 ] || set -- build
    mkdir -p artifacts

    # What broke a rule of style is compiled again by ./test, which refuses it.
    if [ "${QUORRIN_STRICT_BUILD:-}" = true ] && [ -e "$untidy" ]; then
        while read -r file; do touch -c "$file"; done < "$untidy"
        rm "$untidy"
    fi

    dotnet "$1" "$project" -c Release "${@:2}" > "$log" 2>&1 || failed=true
    sed -nE 's/^ *([^(]+\.cs)\(.*warning (IDE|QRN|CS)[0-9]+:.*/\1/p' "$log" | sort -u >> "$untidy"
    if [ -n "$failed" ]; then
        grep -E 'error|No space' "$log" | sort -u >&2 || tail -20 "$log" >&2
        echo "$project does not build." >&2
        exit 1
    fi

    # Beside rules of style, known holes in packages and items that nobody can get.
    grep -hE 'warning [A-Z]+[0-9]*:' "$log" | sort -u >&2 || true
}
