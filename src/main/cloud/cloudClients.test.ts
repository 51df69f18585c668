import type { MiradelaPublishInput } from "@marlevo/core";
import { beforeEach, expect, test } from "vitest";
import { createStandInCloud, type StandInCloud, settingsOf } from "../../../e2e/cloud/standInCloud";
import { type CloudLine, fetchWithTimeout, openCloudLine } from "./cloudHttp";
import { strVal } from "./documentDatabase";
import { FirebaseAuthRestClient, mapAuthError } from "./firebaseAuthRestClient";
import { type FirebaseConfig, readFirebaseConfig } from "./firebaseConfig";
import { FirebaseRestCloudSyncPort } from "./firebaseRestCloudSyncPort";
import { DesktopMiradelaRestClient } from "./miradelaRestClient";

/**
 * The cast holds only while settingsOf fills in each setting, since one that is missing or blank
 * makes the result null.
 */
const config = readFirebaseConfig(settingsOf("http://nube.test")) as FirebaseConfig;
const EMAIL = "ana@example.com";
let cloud: StandInCloud;
let auth: FirebaseAuthRestClient;
let line: CloudLine;

beforeEach(() => {
  // Pages of two make three records or three assets spill onto a second page, which the listing
  // test depends on.
  cloud = createStandInCloud({ longestPage: 2 });
  cloud.accounts.add(EMAIL, "marea alta", { displayName: "Ana" });
  auth = new FirebaseAuthRestClient(config, cloud.fetch);
  // A line remembers whether it was ever answered and gives up at the first failure until then, so
  // it is opened anew here. With a pause of 1 ms, four tries of a GET wait 1 + 2 + 4 = 7 ms in
  // place of 3.5 seconds.
  line = openCloudLine({ http: cloud.fetch, pauseMs: 1 });
});

test("without every setting there is no cloud", () => {
  // A lone space counts as no value.
  expect(readFirebaseConfig({ ...settingsOf("http://nube.test"), TINDRA_FIREBASE_API_KEY: " " })).toBeNull();
});

// The rows cover a code followed by an explanation, a plain known code, an unknown one that is
// quoted back, and an empty one, which is read as a network error.
test.each([
  ["WEAK_PASSWORD : at least 6", "La contraseña debe tener al menos 6 caracteres."],
  ["EMAIL_EXISTS", "Ese correo ya está registrado. Probá iniciar sesión."],
  ["TOKEN_EXPIRED", "No se pudo autenticar (TOKEN_EXPIRED)."],
  ["", "No se pudo autenticar (error de red)."],
])("%s reads «%s»", (code, message) => {
  expect(mapAuthError(code)).toBe(message);
});

test("an account is made, welcomed and signed in", async () => {
  // The address is trimmed, and a blank name gives way to the part before the @, so the account is
  // called "eva".
  const made = await auth.signUpWithEmail(" eva@example.com ", "marea baja", " ");
  expect(made).toMatchObject({ email: "eva@example.com", displayName: "eva", emailVerified: false });
  cloud.accounts.setWelcoming(false);
  await auth.signUpWithEmail("luz@example.com", "marea baja", "Luz");
  // One mail per account, in order: the second sign-up still succeeds without the welcome and
  // falls back to the plain verification mail.
  expect(cloud.accounts.mails.map(({ kind }) => kind)).toEqual(["BIENVENIDA", "VERIFY_EMAIL"]);
  await expect(auth.signInWithEmail(EMAIL, "otra")).rejects.toThrow("Correo o contraseña incorrectos.");
  const before = cloud.requests.length;
  await expect(auth.sendPasswordReset(" ")).rejects.toThrow("Ingresá tu correo electrónico primero.");
  expect(cloud.requests.length).toBe(before);
});

test("a renewal without a profile keeps the one that is known, and never signs the author half out", async () => {
  const session = await auth.signInWithEmail(EMAIL, "marea alta");
  cloud.accounts.setProfileDown(true);
  // The second argument is the profile to fall back on, as CloudAccount passes its stored one.
  // Without it, the next call has to fail and not return a session that lacks its address.
  expect(await auth.refresh(session.refreshToken, session)).toMatchObject({ email: EMAIL, emailVerified: true });
  await expect(auth.refresh(session.refreshToken)).rejects.toThrow("No se pudo autenticar");
});

test("a reply that stops halfway ends with the time-out, and one that breaks off as a lost connection", async () => {
  cloud.setMishap(() => ({ kind: "stalled" }));
  // fetchWithTimeout is called without a line, so nothing is tried again. The limit of 50 ms is
  // what ends the stalled body; the cut one below runs under the default limit and must fail on
  // its own before that.
  await expect(fetchWithTimeout(cloud.fetch, "http://nube.test/v1/x", {}, 50)).rejects.toThrow("tardó demasiado");
  cloud.setMishap(() => ({ kind: "cut" }));
  await expect(fetchWithTimeout(cloud.fetch, "http://nube.test/v1/x")).rejects.toMatchObject({
    name: "LostConnectionError",
  });
});

test("listings go on to their last page or fail, and a record keeps its text", async () => {
  const port = await portOf(EMAIL, "marea alta");
  expect(await port.getQuota()).toEqual({ usedBytes: 0, syncedProjectCount: 0 });
  const record = { kind: "doc", rev: 3, updatedAt: "2026", deletedAt: null, sizeBytes: 4, deviceId: "a" } as const;
  const paths = ["docs/a.json", "docs/b.json", "docs/c.json"];
  for (const relPath of paths) {
    // The last argument is the record the writer believes to be in the cloud; null means that
    // there is none yet.
    await port.putRecord("p", { ...record, relPath, sha256: relPath, payload: "mar «x»" }, null);
  }
  expect((await port.listRecordHeaders("p")).map(({ relPath }) => relPath)).toEqual(paths);
  expect(await port.getRecord("p", "docs/b.json")).toMatchObject({ ...record, payload: "mar «x»" });
  expect(await port.getRecord("p", "docs/z.json")).toBeNull();

  const seen = await port.getRecord("p", "docs/b.json");
  const changed = { ...record, relPath: "docs/b.json", sha256: "b2", payload: "marea" };
  expect(await port.putRecord("p", changed, seen)).toBe(true);
  // After the write above, both beliefs are out of date: the cloud holds "b2", neither the record
  // seen earlier nor nothing. Such a write answers false without throwing, and the payload stays
  // "marea".
  for (const old of [seen, null]) expect(await port.putRecord("p", { ...changed, payload: "x" }, old)).toBe(false);
  expect(await port.getRecord("p", "docs/b.json")).toMatchObject({ payload: "marea" });

  const asset = { assetId: "aaaa", ext: "png", mime: "image/png", sizeBytes: 2, sha256: "h", updatedAt: "" };
  for (const id of ["aaaa", "bbbb", "cccc"]) {
    await port.uploadAsset("p", { ...asset, relPath: `assets/${id}.png` }, new Uint8Array([1, 2]));
  }
  expect((await port.listAssets("p")).map(({ relPath, sha256 }) => `${relPath} ${sha256}`).sort()).toEqual([
    "assets/aaaa.png h",
    "assets/bbbb.png h",
    "assets/cccc.png h",
  ]);
  await expect(port.downloadAsset("p", "docs/a.json")).rejects.toThrow("Ruta de binario inválida: docs/a.json");

  let pages = 0;
  // From the second request on, all are refused and not just one, because the line asks a GET
  // again after a 500 and would outlive a single refusal. The first page alone must not pass for
  // the whole list.
  cloud.setMishap(() => (++pages >= 2 ? { kind: "refused", status: 500 } : undefined));
  await expect(port.listRecordHeaders("p")).rejects.toThrow("(HTTP 500)");
  // Lifted first, or the stranger would meet the 500 and not the refusal for lack of permission.
  cloud.setMishap(undefined);
  const stranger = new FirebaseRestCloudSyncPort("autor9", async () => "falso", config, line);
  await expect(
    stranger.putRecord("p", { ...record, relPath: "docs/a.json", sha256: "", payload: "" }, null),
  ).rejects.toThrow("Error al subir una escena: permiso denegado");
});

test("a listing whose next page is always the same ends with an error", async () => {
  // One reply serves both kinds of listing, with items for assets and documents for projects. A
  // loop that waited only for the token to disappear would go on forever.
  const sameAgain = async () => Response.json({ items: [], documents: [], nextPageToken: "otra" });
  const port = new FirebaseRestCloudSyncPort("autor1", async () => "", config, openCloudLine({ http: sameAgain }));
  await expect(port.listAssets("p")).rejects.toThrow("la lista no termina");
  await expect(port.listProjects()).rejects.toThrow("la lista no termina");
});

const work: MiradelaPublishInput = {
  workId: "faro",
  title: "El faro",
  authorName: "Ana",
  genre: "Fantasía",
  series: "",
  synopsis: "",
  visibility: "alpha",
  betaCap: 50,
  betaDays: 14,
  betaAutoApprove: false,
  requireNda: true,
  ebookPrice: 0,
  sampleParagraphs: ["Nadie subía."],
  chapters: ["uno", "dos", "tres"].map((id, i) => ({ id, order: i + 1, title: id, paragraphs: ["Nadie subía."] })),
};

test("readers see the chapters that the author shows, and those taken back no longer", async () => {
  const showcase = await showcaseOf(EMAIL, "marea alta");
  expect(await showcase.loadState("faro")).toMatchObject({ published: false, visibility: "beta", authorName: "Ana" });
  expect((await showcase.publish(work)).publishedChapterIds).toEqual(["uno", "dos", "tres"]);

  const place = "works/faro";
  // A count the author's client did not write is planted in the work, to show that publishing
  // again leaves it standing.
  cloud.documents.set(place, { ...cloud.documents.get(place), readsCount: { integerValue: "7" } });
  const shorter = { ...work, chapters: work.chapters.slice(0, 2) };
  expect((await showcase.publish(shorter)).publishedChapterIds).toEqual(["uno", "dos"]);
  expect(cloud.documents.get(place)).toMatchObject({ readsCount: { integerValue: "7" } });
});

test("who opens a work of another account hears that it may be that account's", async () => {
  await (await showcaseOf(EMAIL, "marea alta")).publish(work);
  cloud.accounts.add("luz@example.com", "marea baja");
  const other = await showcaseOf("luz@example.com", "marea baja");
  await expect(other.loadState("faro")).rejects.toThrow("Si la publicaste con otra cuenta, iniciá sesión con ella");
});

/** From nobody to everybody, with what a failure says of them. */
const READERS = new Map([
  ["private", "cerrada para todos"],
  ["alpha", "abierta solo a tus invitados"],
  ["beta", "a los lectores que apruebes"],
  ["public", "abierta a todos"],
] as const);
/**
 * The order of the map's entries is the rank used below, from private at 0 to public at 3, so
 * moving an entry changes what the test demands.
 */
const VISIBILITIES = [...READERS.keys()];
/**
 * Two kinds of break times four states before and four after make 32 cases.
 */
const changes = (["dropped", "cut"] as const).flatMap((kind) =>
  VISIBILITIES.flatMap((from) => VISIBILITIES.map((to) => [from, to, kind] as const)),
);

test.each(changes)(
  "from %s to %s, a line that breaks (%s) opens nothing that was closed and is to stay so",
  async (from, to, kind) => {
    const showcase = await showcaseOf(EMAIL, "marea alta");
    const rank = (visibility: unknown) => (VISIBILITIES as unknown[]).indexOf(visibility);
    const [one, two, three] = work.chapters as readonly [Chapter, Chapter, Chapter];
    let failure: string | null = "";
    // On each pass, `answered` is how many PATCH requests get through before the line breaks: 0
    // breaks the first, 1 the second. The loop ends once publishing succeeds, so a break is tried
    // at each write in turn. The empty string only lets the first pass begin.
    for (let answered = 0; failure !== null; answered++) {
      const workId = `faro${answered}`;
      // A new work per pass starts with "uno" and "tres"; the change then adds "dos" and takes
      // "tres" back.
      await showcase.publish({ ...work, workId, visibility: from, chapters: [one, three] });
      let writes = 0;
      cloud.setMishap(({ method }) => {
        if (method === "PATCH") writes++;
        // The count never falls again, so after the first broken write later requests fail too,
        // reads included, and the client cannot tidy up afterwards.
        return writes > answered ? { kind } : undefined;
      });
      const changed = { ...work, workId, visibility: to, chapters: [one, two] };
      failure = await showcase.publish(changed).then(
        () => null,
        ({ message }) => message,
      );
      cloud.setMishap(undefined);

      const visibility = strVal(cloud.documents.get(`works/${workId}`)?.visibility);
      const { publishedChapterIds } = await showcase.loadState(workId);
      const [showsTwo, showsThree] = ["dos", "tres"].map((id) => publishedChapterIds.includes(id));
      // "tres" was meant for the old readers and "dos" is meant for the new ones. From alpha to
      // public, a work still showing "tres" may be at most alpha; from public to private, one
      // showing "dos" must already be private.
      if (showsThree) expect(rank(visibility)).toBeLessThanOrEqual(rank(from));
      if (showsTwo) expect(rank(visibility)).toBeLessThanOrEqual(rank(to));
      if (failure === null)
        expect({ visibility, publishedChapterIds }).toEqual({ visibility: to, publishedChapterIds: ["uno", "dos"] });
      else expect(failure).toContain(READERS.get(visibility as typeof to));
      // A chapter that was to be taken back but can still be read has to be named in the failure,
      // unless the work is closed to everyone.
      if (failure && showsThree && visibility !== "private") expect(failure).toContain("también «tres»");
    }
  },
);

type Chapter = MiradelaPublishInput["chapters"][number];

test("a reader gets exactly the chosen chapters, and is out everywhere once access is cut", async () => {
  const showcase = await showcaseOf(EMAIL, "marea alta");
  await showcase.publish(work);
  cloud.documents.set("works/faro/access/a1", application);
  await showcase.updateReader("faro", "a1", "application", "active", "all");
  await expect(showcase.inviteReader("faro", "leo@example.com", "", [])).rejects.toThrow("Elegí al menos un capítulo");
  // The address matches the approved application despite its spaces and capitals, so the two show
  // as one reader, whose chapters narrow from all to "uno".
  const { readers } = await showcase.inviteReader("faro", " LEO@example.com ", "", ["uno"]);
  expect(readers).toMatchObject([{ id: "a1", source: "application", status: "active", allowedChapters: ["uno"] }]);
  await showcase.updateReader("faro", "a1", "application", "revoked", ["uno"]);
  // Revoking through the application also revokes the invitation; otherwise the reader could still
  // get in by the other document.
  expect(accessNow()).toEqual(["revoked", "revoked"]);
  // An array value without entries must be read as no chapters, not as all of them.
  cloud.documents.set("works/faro/access/a1", { ...application, allowedChapters: { arrayValue: {} } });
  expect((await showcase.loadState("faro")).readers.map(({ allowedChapters }) => allowedChapters)).toContainEqual([]);
});

test("a stranger who applies under a friend's address is not let in with the friend", async () => {
  const showcase = await showcaseOf(EMAIL, "marea alta");
  await showcase.publish(work);
  cloud.documents.set("works/faro/access/a1", application);
  const { readers } = await showcase.inviteReader("faro", "leo@example.com", "", "all");
  // Here the application is still pending when the invitation is made, unlike in the test above,
  // so the shared address does not join them and approves nothing.
  expect(readers.map(({ source, status }) => `${source} ${status}`)).toEqual(["application pending", "invite active"]);
  await showcase.updateReader("faro", "a1", "application", "revoked", "all"); // turned away, and the friend reads on
  expect(accessNow()).toEqual(["revoked", "active"]);
  // Inviting the friend again must not revive the application that was turned away.
  await showcase.inviteReader("faro", "leo@example.com", "", ["uno"]);
  expect(accessNow()).toEqual(["revoked", "active"]);
});

const application = { readerEmail: { stringValue: "Leo@example.com" }, status: { stringValue: "pending" } };

/** How each application and invitation stands. */
function accessNow(): readonly string[] {
  // In these tests the application comes first and the invitation second.
  const access = Array.from(cloud.documents).filter(([path]) => /faro\/(access|invites)\//.test(path));
  return access.map(([, { status }]) => strVal(status));
}

async function portOf(email: string, password: string): Promise<FirebaseRestCloudSyncPort> {
  const { uid, idToken } = await auth.signInWithEmail(email, password);
  return new FirebaseRestCloudSyncPort(uid, async () => idToken, config, line);
}

async function showcaseOf(email: string, password: string): Promise<DesktopMiradelaRestClient> {
  const session = await auth.signInWithEmail(email, password);
  // A session may have no display name, while the showcase is given a string.
  const getAuth = async () => ({ ...session, displayName: session.displayName ?? "" });
  return new DesktopMiradelaRestClient(getAuth, config, line);
}
