#!/usr/bin/env bash
# Plays the game in a real window, as ./run does: from the start to the first card from the stock.
set -euo pipefail
bin=$1
folder=$(mktemp -d)
trap 'kill $(jobs -p) 2>/dev/null || true; wait; rm -rf "$folder"' EXIT

# Waits until a file holds a text; not for ever.
await() {
  for _ in $(seq 600); do
    grep -q "$2" "$1" 2>/dev/null && return
    sleep 0.1
  done
  echo "waited in vain for '$2'"
  cat "$folder/log"
  exit 1
}

"$bin/velomir-server" --port 0 --database "$folder/server.db" >"$folder/address" 2>"$folder/server.log" &
await "$folder/address" "ws://"
Xvfb -displayfd 3 -screen 0 720x1280x24 3>"$folder/display" 2>/dev/null &
await "$folder/display" "[0-9]"
export DISPLAY=:$(cat "$folder/display") VELOMIR_DATA=$folder VELOMIR_SERVER=$(head -n 1 "$folder/address")
"$bin/velomir" >"$folder/log" 2>&1 &
await "$folder/log" "ShowScene"
# The rules and the daily reward greet a new player; then the stock is tapped until a card is turned.
for _ in $(seq 60); do
  xdotool mousemove 666 270 click 1 sleep 0.5 mousemove 666 392 click 1 sleep 0.5 mousemove 660 245 click 1 sleep 0.5
  if grep -q "\[Round\]turn" "$folder/log"; then break; fi
  xdotool mousemove 210 916 click 1 sleep 0.5  # the privacy notice
done
await "$folder/log" "\[Round\]turn"
if grep "^error" "$folder/log"; then exit 1; fi
