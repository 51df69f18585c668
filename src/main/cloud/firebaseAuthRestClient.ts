/*
 * Signs an author in or up over REST, renews the tokens and turns refusals into Spanish messages.
 * Requests to the identity service go through post. Sign-in and sign-up go through enter, which
 * lets an answer pass only with all its tokens, and session then joins that answer to a profile
 * and works out when the id token stops being used. The client keeps no session of its own:
 * callers hold it and hand the tokens back in. A body that cannot be read counts as an empty one,
 * so a failure can still be told by its status.
 */
import { cutTo, fieldsOf } from "@marlevo/core";
import { fetchWithTimeout, type HttpFunction, type HttpReply, jsonOf } from "./cloudHttp";
import type { FirebaseConfig } from "./firebaseConfig";

/** Who is signed in, with the tokens that prove it. It never leaves the back end. */
export interface CloudSession extends CloudProfile {
  readonly uid: string;
  readonly idToken: string;
  readonly refreshToken: string;
  /** Until then the id token is used again; a minute before it really ends. */
  readonly expiresAtMs: number;
}

export interface CloudProfile {
  readonly email: string;
  readonly displayName: string | null;
  readonly emailVerified: boolean;
}

/**
 * The fields of a reply before anything is checked. Each value stays unknown until textOf or
 * hasTokens has looked at it.
 */
type Answer = Readonly<Record<string, unknown>>;

/** The account's e-mail sign-in, over the provider's identity and token services. */
export class FirebaseAuthRestClient {
  constructor(
    private readonly config: FirebaseConfig,
    private readonly http: HttpFunction = fetch,
    private readonly now = () => new Date(),
  ) {}

  /**
   * Takes two requests: the first gives the tokens, the second the profile with emailVerified. If
   * the second fails, the whole sign-in fails and no session is made.
   */
  async signInWithEmail(email: string, password: string): Promise<CloudSession> {
    const answer = await this.enter("signInWithPassword", email, password);
    const profile = await this.lookupAccount(answer.idToken);
    // The looked-up name wins. lookupAccount has already turned an empty name into null, so ?? is
    // enough to fall back to the name in the sign-in answer.
    const displayName = profile.displayName ?? (textOf(answer.displayName) || null);
    // email and displayName must come after the spread, or the looked-up values would replace
    // them.
    return this.session(answer, { ...profile, email: textOf(answer.email) || email.trim(), displayName });
  }

  /** Only making the account can fail it; a name or a mail can follow later. */
  async signUpWithEmail(email: string, password: string, givenName = ""): Promise<CloudSession> {
    const answer = await this.enter("signUp", email, password);
    const address = email.trim();
    // With a blank name and an address that begins "ana@", the name is "ana". The last fallback is
    // for an address with nothing before the "@".
    const displayName = givenName.trim() || address.split("@")[0] || "Autor Tindra";
    const { idToken } = answer;
    // The account exists from here on. An error passed on would look like a failed sign-up, and a
    // second try would be told that the e-mail is taken.
    await this.updateDisplayName(idToken, displayName).catch(() => {});
    const welcome = await this.callFunction("sendWelcomeEmailNow", {}, idToken).catch(() => null);
    // Only an exact true counts as sent. After null, a failure or another answer, the provider's
    // own verification mail is asked for instead.
    const isWelcomed = fieldsOf(welcome).sent === true;
    if (!isWelcomed) await this.sendVerificationEmail(idToken).catch(() => {});
    return this.session(answer, { email: textOf(answer.email) || address, displayName, emailVerified: false });
  }

  /** null when the function refuses, or has nothing to say. */
  async callFunction(name: string, payload: object, idToken?: string): Promise<unknown> {
    // Without a token the header is left out altogether, so that no "Bearer undefined" is sent.
    const authorization: Readonly<Record<string, string>> = idToken ? { Authorization: `Bearer ${idToken}` } : {};
    const reply = await fetchWithTimeout(this.http, `${this.config.functionsUrl}/${encodeURIComponent(name)}`, {
      method: "POST",
      headers: { ...JSON_BODY, ...authorization },
      body: JSON.stringify({ data: payload }),
    });
    // The payload went out under "data" and the answer comes back under "result". If
    // fetchWithTimeout itself rejects, that still reaches the caller.
    return reply.ok ? (answerOf(reply).result ?? null) : null;
  }

  /** A profile that is known already does not have to be read for the tokens to count. */
  async refresh(refreshToken: string, known?: CloudProfile): Promise<CloudSession> {
    const { tokenUrl, apiKey } = this.config;
    const reply = await fetchWithTimeout(this.http, `${tokenUrl}/v1/token?key=${encodeURIComponent(apiKey)}`, {
      method: "POST",
      headers: { "Content-Type": "application/x-www-form-urlencoded" },
      body: `grant_type=refresh_token&refresh_token=${encodeURIComponent(refreshToken)}`,
    });
    const { id_token, refresh_token, user_id, expires_in } = answerOf(reply);
    // The token service names its fields differently. Renamed like those of a sign-in answer, they
    // can go through the same hasTokens and session.
    const answer = { idToken: id_token, refreshToken: refresh_token, localId: user_id, expiresIn: expires_in };
    if (!reply.ok || !hasTokens(answer)) throw new Error(mapAuthError(codeOfFailure(reply)));
    // The profile is asked for even when one is known, so that a newly confirmed e-mail shows. The
    // known one only steps in when the lookup fails; without it, that failure ends the refresh.
    const profile = this.lookupAccount(answer.idToken);
    return this.session(answer, await (known ? profile.catch(() => known) : profile));
  }

  /** A profile that cannot be read is a failure: taken for an empty one, it would sign the author half out. */
  async lookupAccount(idToken: string): Promise<CloudProfile> {
    const reply = await this.post("lookup", { idToken });
    const { users } = answerOf(reply);
    // An ok reply without users fails too; if it carries no message either, its code is HTTP_200.
    if (!reply.ok || !Array.isArray(users) || users.length === 0) throw new Error(mapAuthError(codeOfFailure(reply)));
    const { email, displayName, emailVerified } = fieldsOf(users[0]);
    return { email: textOf(email), displayName: textOf(displayName) || null, emailVerified: emailVerified === true };
  }

  async updateDisplayName(idToken: string, displayName: string): Promise<void> {
    // No new tokens are asked for, so the caller goes on with those it has.
    await this.post("update", { idToken, displayName, returnSecureToken: false });
  }

  async sendPasswordReset(email: string): Promise<void> {
    const address = email.trim();
    if (address === "") throw new Error("Ingresá tu correo electrónico primero.");
    await this.sendMail({ requestType: "PASSWORD_RESET", email: address });
  }

  async sendVerificationEmail(idToken: string): Promise<void> {
    await this.sendMail({ requestType: "VERIFY_EMAIL", idToken });
  }

  /**
   * The two mails differ in how they name the account: a reset goes by address, as nobody is
   * signed in, and a verification by id token. Unlike a changed name, a refused mail is thrown.
   */
  private async sendMail(request: object): Promise<void> {
    const body = { ...request, continueUrl: this.config.returnUrl };
    const reply = await this.post("sendOobCode", body, { "X-Firebase-Locale": "es" });
    if (!reply.ok) throw new Error(mapAuthError(codeOfFailure(reply)));
  }

  /**
   * The address is trimmed but the password is sent as typed, since spaces may belong to it. An ok
   * reply that lacks a token is thrown like a refusal.
   */
  private async enter(action: string, email: string, password: string): Promise<Answer & Tokens> {
    const reply = await this.post(action, { email: email.trim(), password, returnSecureToken: true });
    const answer = answerOf(reply);
    if (reply.ok && hasTokens(answer)) return answer;
    throw new Error(mapAuthError(codeOfFailure(reply)));
  }

  /**
   * Hands back the reply whatever its status, so judging reply.ok is up to the caller.
   */
  private post(action: string, body: object, headers: Readonly<Record<string, string>> = {}): Promise<HttpReply> {
    const { identityUrl, apiKey } = this.config;
    const url = `${identityUrl}/v1/accounts:${action}?key=${encodeURIComponent(apiKey)}`;
    const options = { method: "POST", headers: { ...JSON_BODY, ...headers }, body: JSON.stringify(body) };
    return fetchWithTimeout(this.http, url, options);
  }

  private session(answer: Answer & Tokens, profile: CloudProfile): CloudSession {
    const { localId: uid, idToken, refreshToken, expiresIn } = answer;
    const lifeSeconds = Number(expiresIn ?? "3600") || 0;
    // A life of "3600" seconds ends 3540 seconds from now, and so does a missing one. One of "90"
    // would leave 30 and is raised to 60, as is one that is no number.
    const expiresAtMs = this.now().getTime() + Math.max(60, lifeSeconds - 60) * 1000;
    return { uid, ...profile, idToken, refreshToken, expiresAtMs };
  }
}

const JSON_BODY = { "Content-Type": "application/json" };

interface Tokens {
  readonly idToken: string;
  readonly refreshToken: string;
  readonly localId: string;
}

/**
 * All three must be text that is not empty. This check is what lets session take uid and both
 * tokens without looking again.
 */
function hasTokens(answer: Answer): answer is Answer & Tokens {
  return [answer.idToken, answer.refreshToken, answer.localId].every((token) => textOf(token) !== "");
}

/** The provider's codes can go on with an explanation. */
export function mapAuthError(code: string): string {
  // Matches a part of the code, so "WEAK_PASSWORD : ..." still finds its message. The first entry
  // that fits wins, which matters if a new code contains another.
  const known = AUTH_ERRORS.find(([codes]) => codes.some((each) => code.includes(each)));
  return known?.[1] ?? `No se pudo autenticar (${code || "error de red"}).`;
}

const AUTH_ERRORS: readonly (readonly [codes: readonly string[], message: string])[] = [
  [["INVALID_LOGIN_CREDENTIALS", "INVALID_PASSWORD"], "Correo o contraseña incorrectos."],
  [["EMAIL_NOT_FOUND"], "No existe una cuenta con ese correo."],
  [["EMAIL_EXISTS"], "Ese correo ya está registrado. Probá iniciar sesión."],
  [["WEAK_PASSWORD"], "La contraseña debe tener al menos 6 caracteres."],
  [["INVALID_EMAIL"], "Ingresá un correo electrónico válido."],
  [["TOO_MANY_ATTEMPTS"], "Demasiados intentos seguidos. Esperá unos minutos."],
];

function codeOfFailure(reply: HttpReply): string {
  // Without a message in the body the status stands in, such as HTTP_503.
  return cutTo(textOf(fieldsOf(answerOf(reply).error).message), 200) || `HTTP_${reply.status}`;
}

/** Empty for a reply that is no JSON, as a proxy in between sends one. */
function answerOf(reply: HttpReply): Answer {
  try {
    return fieldsOf(jsonOf(reply));
  } catch {
    return {};
  }
}

function textOf(value: unknown): string {
  return typeof value === "string" ? value : "";
}
