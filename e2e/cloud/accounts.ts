/*
 * Keeps accounts in memory and answers the sign-in requests of the application about them. Signing
 * up, signing in or renewing hands out a pair of tokens, and a map leads from each token back to
 * its account; the document and file stores use the same map through holderOf. Accounts are shared
 * objects, so a change made by a test shows at once through tokens given earlier. Mails are only
 * recorded, and two switches let a test make the welcome mail or the profile lookup fail.
 */
import { refusal } from "./refusal";

export interface Account {
  readonly uid: string;
  readonly email: string;
  readonly password: string;
  displayName: string | undefined;
  emailVerified: boolean;
}

const TOKEN_LIFE_S = 3600;

/** Sign-in by e-mail and password, with id tokens that end and refresh tokens that last. */
export function createAccounts(key: string) {
  const accounts: Account[] = [];
  // Nothing is taken out again: a renewal adds a new pair and the earlier tokens still lead to
  // their account.
  const tokens = new Map<string, Account>();
  const mails: { readonly to: string; readonly kind: string }[] = [];
  let lastToken = 0;
  let isWelcoming = true;
  let isProfileDown = false;

  // One counter serves both kinds, so a first session gets "id-1" and "refresh-2", and its renewal
  // "id-3" and "refresh-4".
  function give(account: Account, kind: string): string {
    const token = `${kind}-${++lastToken}`;
    tokens.set(token, account);
    return token;
  }

  function session(account: Account) {
    const { uid, email, displayName } = account;
    return Response.json({
      localId: uid,
      email,
      displayName: displayName ?? "",
      idToken: give(account, "id"),
      refreshToken: give(account, "refresh"),
      expiresIn: String(TOKEN_LIFE_S),
    });
  }

  async function answer(request: Request): Promise<Response> {
    const { pathname, searchParams } = new URL(request.url);
    // Comes before the check of the key, because this call is recognised by the bearer token in
    // its header.
    if (pathname === "/functions/sendWelcomeEmailNow") {
      const account = holderOf(request);
      if (!account || !isWelcoming) return refusal(403, "PERMISSION_DENIED");
      mails.push({ to: account.email, kind: "BIENVENIDA" });
      return Response.json({ result: { sent: true } });
    }
    if (searchParams.get("key") !== key) return refusal(400, "API key not valid. Please pass a valid API key.");
    // Must come before the body is read as JSON: this request sends a form, and a body can be read
    // only once.
    if (pathname === "/v1/token") return renew(new URLSearchParams(await request.text()));
    const body = await request.json();
    switch (pathname) {
      case "/v1/accounts:signUp": {
        if (accounts.some(({ email }) => email === body.email)) return refusal(400, "EMAIL_EXISTS");
        if (body.password.length < 6) {
          return refusal(400, "WEAK_PASSWORD : Password should be at least 6 characters");
        }
        // Overrides the default of add, under which accounts made directly by a test are confirmed
        // from the start.
        return session(add(body.email, body.password, { emailVerified: false }));
      }
      case "/v1/accounts:signInWithPassword": {
        const account = accounts.find(({ email, password }) => email === body.email && password === body.password);
        // An unknown address and a wrong password get the same answer.
        return account ? session(account) : refusal(400, "INVALID_LOGIN_CREDENTIALS");
      }
      case "/v1/accounts:lookup": {
        const account = tokens.get(body.idToken);
        // While the profile is down, even a good token is refused, with 503 in place of 400, so a
        // client can tell an outage from a bad token.
        if (!account || isProfileDown) return refusal(isProfileDown ? 503 : 400, "INVALID_ID_TOKEN");
        const { uid: localId, email, displayName, emailVerified } = account;
        return Response.json({ users: [{ localId, email, displayName, emailVerified }] });
      }
      case "/v1/accounts:update": {
        const account = tokens.get(body.idToken);
        if (!account) return refusal(400, "INVALID_ID_TOKEN");
        account.displayName = body.displayName;
        return Response.json({ localId: account.uid });
      }
      case "/v1/accounts:sendOobCode": {
        // The account may be named by a token or, where that leads nowhere, by its address.
        const account = tokens.get(body.idToken) ?? accounts.find(({ email }) => email === body.email);
        if (!account) return refusal(400, "EMAIL_NOT_FOUND");
        mails.push({ to: account.email, kind: body.requestType });
        return Response.json({ email: account.email });
      }
      default:
        return refusal(404, "NOT_FOUND");
    }
  }

  function renew(form: URLSearchParams): Response {
    const account = tokens.get(form.get("refresh_token") ?? "");
    if (!account || form.get("grant_type") !== "refresh_token") return refusal(400, "INVALID_REFRESH_TOKEN");
    return Response.json({
      user_id: account.uid,
      id_token: give(account, "id"),
      refresh_token: give(account, "refresh"),
      expires_in: String(TOKEN_LIFE_S),
    });
  }

  function add(email: string, password: string, { emailVerified = true, displayName = "" } = {}): Account {
    // Numbers follow the count, "autor1", "autor2" and so on; they stay unique because accounts
    // are never removed.
    const account = { uid: `autor${accounts.length + 1}`, email, password, displayName, emailVerified };
    accounts.push(account);
    return account;
  }

  /** Whose token a request carries. */
  function holderOf(request: Request): Account | undefined {
    // A request without the header, or with an unknown token, has no holder.
    return tokens.get(request.headers.get("authorization")?.replace(/^Bearer /, "") ?? "");
  }

  return {
    answer,
    add,
    mails,
    holderOf,
    /** The author opens the link in the mail. */
    verify(email: string): void {
      for (const account of accounts) if (account.email === email) account.emailVerified = true;
    },
    setWelcoming(welcoming: boolean): void {
      isWelcoming = welcoming;
    },
    setProfileDown(down: boolean): void {
      isProfileDown = down;
    },
  };
}
