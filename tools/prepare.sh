# Shared by play and test: what the machine needs, and building the game into build/game.

# Debian packages by the command or file that shows they are there.
need_packages() {
  local missing=()
  command -v dotnet >/dev/null || { echo "The .NET 10 SDK is missing: see https://dot.net" >&2; exit 1; }
  [ "$(uname)" = Linux ] || return 0
  # file pattern, package
  local needs=(
    "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc fonts-noto-cjk"
    "/usr/lib/*/libGL.so.1 libgl1"
    "/usr/lib/*/dri/swrast_dri.so libgl1-mesa-dri"
    "/usr/lib/*/libX11.so.6 libx11-6"
    "/usr/lib/*/libXrandr.so.2 libxrandr2"
    "/usr/lib/*/libXinerama.so.1 libxinerama1"
    "/usr/lib/*/libXcursor.so.1 libxcursor1"
    "/usr/lib/*/libXi.so.6 libxi6"
    "/usr/lib/*/libasound.so.2 libasound2"
  )
  for need in "${needs[@]}"; do
    compgen -G "${need% *}" >/dev/null || missing+=("${need#* }")
  done
  command -v xvfb-run >/dev/null || missing+=(xvfb)
  command -v bc >/dev/null || missing+=(bc)
  [ ${#missing[@]} -eq 0 ] && return 0
  echo "Installing with apt-get: ${missing[*]}" >&2
  local sudo=()
  [ "$(id -u)" = 0 ] || { sudo=(sudo); echo "This needs administrator rights; you may be asked for your password." >&2; }
  "${sudo[@]}" apt-get update -qq && "${sudo[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq "${missing[@]}" >/dev/null
}

# Nothing that the game is made of is newer than the stamp.
is_fresh() {
  [ -f "$1" ] && [ -z "$(find content engine src tools Directory.*.props -newer "$1" -not -path '*/obj/*' -not -path '*/bin/*' -print -quit 2>/dev/null)" ]
}

build_game() {
  # Code that is compiled ahead opens its first window, and its first match, without a hitch.
  local ahead=()
  [ "$(uname -sm)" = "Linux x86_64" ] && ahead=(--use-current-runtime --self-contained false -p:PublishReadyToRun=true)
  # An interrupted build leaves half-written files, which the next one would take for whole.
  [ -f "$1" ] || rm -rf src/obj/Release/net10.0/*/R2R
  rm -f "$1"
  dotnet publish src -c Release "${ahead[@]}" -o build/game --nologo -v q -clp:NoSummary &&
  dotnet run --project tools/ContentBuilder -c Release -- . &&
  touch "$1"
}

# The content builder brings the game's code along, so one plain build makes both.
build_quickly() {
  dotnet build tools/ContentBuilder -c Release --nologo -v q -clp:NoSummary >&2 &&
  dotnet tools/ContentBuilder/bin/Release/net10.0/ContentBuilder.dll .
}
