/** When a countdown ends by the clock of now. It may have been set back since the last look: the time left never grows. */
export function endBy(now: number, endsAt: number, lastLook: number): number {
  return endsAt - Math.max(0, lastLook - now);
}
