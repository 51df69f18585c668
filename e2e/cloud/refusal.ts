/**
 * Builds a JSON error answer whose message doubles as its status.
 */
export function refusal(status: number, message: string): Response {
  return Response.json({ error: { code: status, message, status: message } }, { status });
}
