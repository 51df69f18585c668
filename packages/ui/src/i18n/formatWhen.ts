/** A stored time as the author's clock shows it. What is no time stays as it is. */
export function formatWhen(time: string): string {
  const date = new Date(time);
  return Number.isNaN(date.getTime()) ? time : date.toLocaleString("es");
}
