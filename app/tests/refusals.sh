#!/bin/sh
# What the client cannot do it says in one clear line, and its exit code is not 0.
#     refusals.sh PROGRAM
program=$1
failed=0
export XDG_DATA_HOME="$(mktemp -d)"
trap 'rm -rf "$XDG_DATA_HOME"' EXIT

refuses() {  # expected words, arguments...
    expected=$1
    shift
    said=$(env -u DISPLAY -u WAYLAND_DISPLAY "$program" "$@" 2>&1)
    code=$?
    said=$(printf '%s\n' "$said" | grep -v PelicanSDK)  # the SDK's lines in a debug build
    if [ $code = 0 ] || [ "$(printf '%s\n' "$said" | wc -l)" != 1 ] || ! printf '%s' "$said" | grep -q "$expected"; then
        printf 'halcyon %s\n  should say: %s\n  code %s, said: %s\n' "$*" "$expected" "$code" "$said"
        failed=1
    fi
}

refuses "Try --help" --fullscreen
refuses "needs a value" --size
refuses "1280x720" --size big
refuses "number from 1" --frames 0
refuses "no script" --offscreen --script missing.lua
refuses "missing.json" --offscreen --settings missing.json
echo '{"EntryURL": "http://account.example.org"}' >"$XDG_DATA_HOME/open.json"
refuses "no https address" --offscreen --settings "$XDG_DATA_HOME/open.json"
refuses "try --content" --offscreen --content missing
refuses "offscreen" --frames 1

# A file stands where the store's folder belongs.
mkdir "$XDG_DATA_HOME/blocked" && touch "$XDG_DATA_HOME/blocked/Bundle"
refuses "Cannot make the folder" --offscreen --frames 500 --data "$XDG_DATA_HOME/blocked"

# Another client has the folder.
mkdir "$XDG_DATA_HOME/taken"
exec 9<"$XDG_DATA_HOME/taken"
flock 9
refuses "running already" --offscreen --data "$XDG_DATA_HOME/taken"

# A script's error that only reaches the log.
echo 'TimeFacade.CallEndOfFrame(function() error("a slip") end) coroutine.yield() coroutine.yield() Harness.Quit(0)' >"$XDG_DATA_HOME/slip.lua"
said=$("$program" --offscreen --strict --data "$XDG_DATA_HOME/strict" --script "$XDG_DATA_HOME/slip.lua" 2>&1)
if [ $? = 0 ] || ! printf '%s' "$said" | sed -n '/Errors were logged/,$p' | grep -q "a slip"; then
    printf 'a logged error:\n%s\n' "$said"
    failed=1
fi

# Without its scripts the game says so, and ends with the player's "OK".
content=$XDG_DATA_HOME/content
cp -r "$(dirname "$program")/content" "$(dirname "$program")/halcyon.builtin" "$XDG_DATA_HOME"
scripts=$(printf '%s' "$said" | sed -n 's/^bundlePath:c_quincelua.bundle,//p')
rm "$content/${scripts#*/content/}"
cat >"$XDG_DATA_HOME/ok.lua" <<'END'
for _ = 1, 10 do coroutine.yield() end
local button = XUIManager.FindWindow("UI_Alert").transform:Find("Panel/Buttons/Center")
local point = XUIManager.UICamera:WorldToScreenPoint(button.position)
Harness.Tap(point.x, point.y)
END
said=$("$program" --offscreen --frames 1000 --content "$content" --data "$XDG_DATA_HOME/ok" --script "$XDG_DATA_HOME/ok.lua" 2>&1)
if [ $? = 0 ] || ! printf '%s' "$said" | tail -n 1 | grep -q "scripts have not started"; then
    printf 'missing scripts:\n%s\n' "$said"
    failed=1
fi

# Damaged bundles are logged one by one; the last line tells the player.
for bundle in "$content"/*/*/*.bundle; do echo damaged >"$bundle"; done
said=$("$program" --offscreen --content "$content" 2>&1)
if [ $? = 0 ] || ! printf '%s' "$said" | tail -n 1 | grep -q "damaged. Pack it again"; then
    printf 'damaged content:\n%s\n' "$said"
    failed=1
fi
exit $failed
