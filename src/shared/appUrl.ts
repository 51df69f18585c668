/** Where the page lives. The address exists only inside the window: the shell answers it from the built files. */
export const APP_URL = "https://marlevo.localhost/";

export function isAppUrl(candidate: string, appUrl = APP_URL): boolean {
  return URL.canParse(candidate) && new URL(candidate).origin === new URL(appUrl).origin;
}
