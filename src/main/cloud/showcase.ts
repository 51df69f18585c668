import type { MiradelaWorkState } from "@marlevo/core";
import { type CloudAccount, signInFirst } from "./cloudAccount";
import type { DesktopMiradelaRestClient } from "./miradelaRestClient";

type Client = DesktopMiradelaRestClient;

/** The reading showcase, for whoever is signed in. */
export function createShowcase(account: CloudAccount) {
  function client(purpose: string): Client {
    if (account.uid === null) throw new Error(signInFirst(purpose));
    return account.showcase();
  }

  return {
    /** null when nobody is signed in. */
    miradelaLoadState: async (workId: string): Promise<MiradelaWorkState | null> =>
      account.uid === null ? null : account.showcase().loadState(workId),
    miradelaPublish: async (...work: Parameters<Client["publish"]>) =>
      client("antes de publicar en La Miradela").publish(...work),
    miradelaInviteReader: async (...reader: Parameters<Client["inviteReader"]>) =>
      client("para invitar lectores").inviteReader(...reader),
    miradelaUpdateReader: async (...reader: Parameters<Client["updateReader"]>) =>
      client("para gestionar permisos").updateReader(...reader),
  };
}

export type Showcase = ReturnType<typeof createShowcase>;
