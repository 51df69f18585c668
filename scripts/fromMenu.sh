#!/bin/sh
# Opens the application from the desktop's menu, with the node that is given. No terminal shows there why it can't open.
PATH="$PATH:$(dirname "$1")" # where npm lies beside a node that only a terminal knows
words=$("$1" "$(dirname "$0")/start.cjs" 2>&1)
if [ $? = 1 ]; then
  zenity --error --no-markup --width=480 --title="Tindra Dideviv" --text="$words"
fi
