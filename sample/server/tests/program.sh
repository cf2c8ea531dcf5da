#!/usr/bin/env bash
# halcyon-server with a stand-in for the client: what the client is told, and how the two end.
set -euo pipefail
server=$1
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
cd "$folder"

cat > client <<'SCRIPT'
#!/usr/bin/env bash
cat "${@: -1}" > told
[[ $1 == stay ]] && { echo $$ > pid; exec sleep 600; }
exit 7
SCRIPT
chmod +x client
echo '{"Mine": 1}' > settings.json
echo '{"EntryURL": "https://elsewhere"}' > other.json

fail() { echo "$1"; exit 1; }
await() { for _ in {1..600}; do "$@" && return; sleep 0.1; done; fail "waited in vain: $*"; }
has_ended() { ! grep -qs '^State:.[^Z]' "/proc/$1/status"; }

"$server" -- ./client go && code=0 || code=$?
[[ $code == 7 ]] || fail "the client's exit code is lost: $code"
grep -q '"Mine":1.*"EntryURL":"https\?://127.0.0.1:' told || fail "wrong settings: $(cat told)"

"$server" -- ./client --settings other.json || true
cmp told other.json || fail "the settings for another server were changed"

echo '{"ShowDebug": "yes"}' > wrong.json
"$server" -- ./client --settings wrong.json 2> error && fail "wrong settings are taken"
grep -q 'wrong.json: ShowDebug: ' error || fail "nobody can find what is wrong: $(cat error)"

"$server" -- ./client stay &
await test -s pid
kill -KILL $!
await has_ended "$(cat pid)"
