import { useEffect } from "react";
import { playChime } from "../../audio/playChime";
import { usePomodoro } from "../../state/pomodoro";

/** Lets the time pass, and rings when a turn has ended. */
export function PomodoroClock() {
  const { tick } = usePomodoro.getState();
  const isRunning = usePomodoro((state) => state.endsAt !== null);

  useEffect(() => {
    if (!isRunning) return;
    const timer = setInterval(() => {
      if (tick()) playChime();
    }, 1000);
    return () => clearInterval(timer);
  }, [isRunning, tick]);

  return null;
}
