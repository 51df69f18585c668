import type { CloudStatus, CloudSyncPort, SyncAssetRef } from "@marlevo/core";
import type { SecretStore } from "../shell/shell";
import { type CloudLine, type HttpFunction, openCloudLine } from "./cloudHttp";
import { type CloudSettings, type CloudSettingsFile, type KnownBook, SIGNED_OUT } from "./cloudSettings";
import { type CloudSession, FirebaseAuthRestClient } from "./firebaseAuthRestClient";
import type { FirebaseConfig } from "./firebaseConfig";
import { FirebaseRestCloudSyncPort } from "./firebaseRestCloudSyncPort";
import { DesktopMiradelaRestClient } from "./miradelaRestClient";

export interface CloudAccountOptions {
  /** null on a computer that knows no cloud: the status says so, and no request is made. */
  readonly config: FirebaseConfig | null;
  readonly settings: CloudSettingsFile;
  readonly secrets: SecretStore;
  readonly http?: HttpFunction;
  readonly pauseMs?: number;
  readonly now?: () => Date;
}

/** Who is signed in on this computer, with the token that lasts in the keyring's care, and the clients that work in their name. */
export class CloudAccount {
  private readonly now: () => Date;
  private readonly auth: FirebaseAuthRestClient | null;
  private readonly knownAssets = new Map<string, SyncAssetRef>();
  private stored: CloudSettings;
  private session: CloudSession | null = null;
  private renewal: Promise<CloudSession> | null = null;

  constructor(private readonly options: CloudAccountOptions) {
    const { config, http, now = () => new Date(), settings } = options;
    this.now = now;
    this.auth = config && new FirebaseAuthRestClient(config, http, now);
    this.stored = settings.stored;
  }

  /** null when nobody is signed in. */
  get uid(): string | null {
    const { uid, refreshTokenEnc } = this.stored;
    return this.options.config !== null && refreshTokenEnc !== "" ? uid : null;
  }

  get emailVerified(): boolean {
    return this.stored.emailVerified;
  }

  get status(): Omit<CloudStatus, "projectSyncEnabled" | "isOfOtherAccount" | "isOfOtherFolder" | "sync"> {
    const isConfigured = this.options.config !== null;
    if (this.uid === null) {
      const nobody = { uid: null, email: null, displayName: null, emailVerified: false, quota: null };
      return { isConfigured, signedIn: false, ...nobody };
    }
    const { uid, email, displayName, emailVerified, cachedQuota } = this.stored;
    const quota = cachedQuota ?? { usedBytes: 0, syncedProjectCount: 0 };
    return { isConfigured, signedIn: true, uid, email, displayName, emailVerified, quota };
  }

  async signIn(email: string, password: string): Promise<void> {
    await this.requireKeyring();
    await this.enter(await this.requireAuth().signInWithEmail(email, password));
    await this.readQuota();
  }

  async signUp(email: string, password: string, displayName?: string): Promise<void> {
    await this.requireKeyring();
    await this.enter(await this.requireAuth().signUpWithEmail(email, password, displayName));
  }

  async signOut(): Promise<void> {
    this.session = null;
    this.renewal = null;
    await this.keep(SIGNED_OUT);
  }

  async sendPasswordReset(email: string): Promise<void> {
    await this.requireAuth().sendPasswordReset(email);
  }

  async resendVerification(): Promise<void> {
    await this.requireAuth().sendVerificationEmail(await this.ensureValidIdToken());
  }

  /** Also while the id token is still good: this is how a confirmed address gets here. */
  async refresh(): Promise<void> {
    const token = await this.readRefreshToken();
    if (token !== null) await this.enter(await this.requireAuth().refresh(token));
  }

  /** The last one known stays when the cloud does not answer. Tells whether it did. */
  async readQuota(): Promise<boolean> {
    const { uid } = this;
    if (uid === null) return false;
    const cachedQuota = await this.portFor(uid)
      .getQuota()
      .catch(() => null);
    if (cachedQuota && this.uid === uid) await this.keep({ cachedQuota });
    return cachedQuota !== null;
  }

  /** Those that sync with the account that is signed in. */
  get enabledFolders(): readonly string[] {
    return this.stored.enabledProjects.filter((folder) => this.isEnabled(folder));
  }

  /** Whether a folder syncs with the account that is signed in. */
  isEnabled(folder: string | null): folder is string {
    const { enabledProjects, enabledFor } = this.stored;
    return folder !== null && this.uid !== null && enabledProjects.includes(folder) && enabledFor[folder] === this.uid;
  }

  /** Whether it ever did. A folder's own memory of that may come with it from someone else. */
  hasEnabled(folder: string): boolean {
    return this.uid !== null && this.stored.enabledFor[folder] === this.uid;
  }

  /** Whether the author has ever said, on this computer, if it is to sync. */
  isSettled(folder: string): boolean {
    return folder in this.stored.enabledFor || folder in this.stored.books;
  }

  /** Those that held the book when they synced with the account last. */
  foldersOf(projectId: string): readonly (readonly [folder: string, book: KnownBook])[] {
    return Object.entries(this.stored.books).filter(
      ([folder, book]) => book.projectId === projectId && this.isEnabled(folder),
    );
  }

  folderOf({ projectId, place }: KnownBook): string | undefined {
    const { books } = this.stored;
    return Object.keys(books).find((each) => books[each]?.place === place && books[each].projectId === projectId);
  }

  async remember(folder: string, book: KnownBook): Promise<void> {
    await this.keep({ books: { ...this.stored.books, [folder]: book } });
  }

  /** All that was settled for it goes along, for whichever account. */
  async moveFolder(from: string, to: string): Promise<void> {
    const { enabledProjects, enabledFor, books } = this.stored;
    const moved = <T>(entries: Readonly<Record<string, T>>) => {
      const { [to]: _, ...others } = entries;
      return Object.fromEntries(Object.entries(others).map(([path, value]) => [path === from ? to : path, value]));
    };
    await this.keep({
      enabledProjects: enabledProjects.filter((path) => path !== to).map((path) => (path === from ? to : path)),
      enabledFor: moved(enabledFor),
      books: moved(books),
    });
  }

  async setEnabled(folder: string, enabled: boolean): Promise<void> {
    const others = this.stored.enabledProjects.filter((each) => each !== folder);
    if (!enabled || this.uid === null) return this.keep({ enabledProjects: others });
    const enabledFor = { ...this.stored.enabledFor, [folder]: this.uid };
    await this.keep({ enabledProjects: [...others, folder], enabledFor });
  }

  portFor(uid: string, signal?: AbortSignal): CloudSyncPort {
    const getIdToken = () => this.ensureValidIdToken();
    const [config, line] = [this.requireConfig(), this.openLine(signal)];
    return new FirebaseRestCloudSyncPort(uid, getIdToken, config, line, this.knownAssets);
  }

  showcase(): DesktopMiradelaRestClient {
    const getAuth = async () => {
      const idToken = await this.ensureValidIdToken();
      const { uid, email, displayName, emailVerified } = this.stored;
      return { uid: uid ?? "", email: email ?? "", displayName: displayName ?? "", emailVerified, idToken };
    };
    return new DesktopMiradelaRestClient(getAuth, this.requireConfig(), this.openLine(), this.now);
  }

  private openLine(signal?: AbortSignal): CloudLine {
    const { http, pauseMs } = this.options;
    return openCloudLine({ http, pauseMs, signal });
  }

  /** Requests that find it ended at the same moment renew it once. */
  private async ensureValidIdToken(): Promise<string> {
    if (this.session && this.session.expiresAtMs > this.now().getTime()) return this.session.idToken;
    this.renewal ??= this.renewSession().finally(() => {
      this.renewal = null;
    });
    return (await this.renewal).idToken;
  }

  private async renewSession(): Promise<CloudSession> {
    const token = await this.readRefreshToken();
    if (token === null) throw new Error("Iniciá sesión en tu cuenta Tindra para sincronizar con la nube.");
    const { uid, email, displayName, emailVerified } = this.stored;
    const known = email === null ? undefined : { email, displayName, emailVerified };
    const session = await this.requireAuth().refresh(token, known);
    if (this.stored.uid !== uid) throw new Error("La cuenta cambió mientras tanto.");
    await this.enter(session);
    return session;
  }

  /** The token is encrypted before anything changes: a keyring that refuses leaves the account of before as it was. */
  private async enter(session: CloudSession): Promise<void> {
    const refreshTokenEnc = await this.options.secrets.encrypt(session.refreshToken);
    const { uid, email, displayName, emailVerified } = session;
    const cachedQuota = uid === this.stored.uid ? this.stored.cachedQuota : null;
    this.session = session;
    await this.keep({ uid, email, displayName, emailVerified, refreshTokenEnc, cachedQuota });
  }

  private async readRefreshToken(): Promise<string | null> {
    if (this.session) return this.session.refreshToken;
    const { refreshTokenEnc } = this.stored;
    if (refreshTokenEnc === "") return null;
    return this.options.secrets.decrypt(refreshTokenEnc).catch(() => null);
  }

  private async keep(change: Partial<CloudSettings>): Promise<void> {
    this.stored = { ...this.stored, ...change };
    await this.options.settings.write(this.stored);
  }

  private requireConfig(): FirebaseConfig {
    if (this.options.config) return this.options.config;
    throw new Error("Este equipo no tiene configurado el servicio de la nube.");
  }

  private requireAuth(): FirebaseAuthRestClient {
    this.requireConfig();
    return this.auth as FirebaseAuthRestClient;
  }

  private async requireKeyring(): Promise<void> {
    this.requireConfig();
    if (await this.options.secrets.available()) return;
    throw new Error("El cifrado del sistema operativo (llavero del escritorio) no está disponible.");
  }
}

export function signInFirst(purpose: string): string {
  return `Iniciá sesión en tu cuenta Tindra ${purpose}.`;
}
