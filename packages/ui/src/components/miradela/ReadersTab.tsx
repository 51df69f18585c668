/*
 * Lets the author invite readers by email and switch the access of those already there. Every
 * change goes through the parent's `operation`, and the work that the cloud returns is handed up
 * through `onWork`, from where it comes back as a prop. The tab thus holds no copy of the readers;
 * only the invitation form has state of its own.
 */
import type { CloudHost, MiradelaReader, MiradelaWorkState } from "@marlevo/core";
import { Button, Field, Links, Select, TextInput } from "@marlevo/kit";
import { type FormEvent, useState } from "react";
import { t } from "../../i18n/t";
import { done, type Operation } from "../cloud/useOperation";

export interface ReadersTabProps {
  readonly cloud: CloudHost;
  readonly workId: string;
  /**
   * Null while there is no work yet, which shows the empty text and blocks the invitation.
   */
  readonly work: MiradelaWorkState | null;
  /** The chapters ticked on the first tab. */
  readonly chosenIds: readonly string[];
  /**
   * Shared with the publishing, so a run started on another tab disables the buttons here as well.
   */
  readonly operation: Operation;
  readonly onWork: (work: MiradelaWorkState) => void;
}

/** Who may read, and what. */
export function ReadersTab(props: ReadersTabProps) {
  const { cloud, workId, work, operation, onWork } = props;

  // A reader is told by `id` and `source` together, here and in the list's key. The allowed
  // chapters are passed back as they were, so revoking and approving again does not change them.
  async function setStatus({ id, source, allowedChapters }: MiradelaReader, status: "active" | "revoked") {
    // If the call fails, `onWork` is not reached and the list keeps showing the old status.
    onWork(await cloud.miradelaUpdateReader(workId, id, source, status, allowedChapters));
    return done(t(status === "active" ? "miradela.approved" : "miradela.revoked"));
  }

  return (
    <div className="mlv-showcase">
      <Invitation {...props} />
      <section aria-label={t("miradela.readers")}>
        <h3 className="mlv-heading mlv-showcase__head">{t("miradela.readers")}</h3>
        {!work || work.readers.length === 0 ? (
          <p className="mlv-to-come">{t("miradela.noReaders")}</p>
        ) : (
          <ul className="mlv-readers">
            {work.readers.map((reader) => (
              <Reader
                key={`${reader.source}${reader.id}`}
                reader={reader}
                isBusy={operation.isBusy}
                onStatus={(status) => void operation.run(() => setStatus(reader, status), t("miradela.accessFailed"))}
              />
            ))}
          </ul>
        )}
      </section>
    </div>
  );
}

function Invitation({ cloud, workId, work, chosenIds, operation: { isBusy, run }, onWork }: ReadersTabProps) {
  const [email, setEmail] = useState("");
  const [name, setName] = useState("");
  // "all" is sent as that word, while "selected" stands for whatever is ticked on the first tab at
  // the moment of sending.
  const [scope, setScope] = useState<"all" | "selected">("all");

  async function invite() {
    // Trimmed and put in lower case, so that one address typed in two ways is sent the same.
    const address = email.trim().toLowerCase();
    // A blank name falls back to the part before the @: an address that begins with "ana@" gives
    // "ana". The general name serves if that part is empty too.
    const readerName = name.trim() || address.split("@")[0] || t("miradela.defaultReader");
    onWork(await cloud.miradelaInviteReader(workId, address, readerName, scope === "all" ? scope : chosenIds));
    // Cleared only after success, so a failed invitation can be sent again without retyping. The
    // scope stays as chosen.
    setEmail("");
    setName("");
    return done(t("miradela.allowed", { email: address }));
  }

  function submit(event: FormEvent): void {
    // Without this the browser would send the form itself and load the page anew.
    event.preventDefault();
    void run(invite, t("miradela.allowFailed"));
  }

  return (
    <form className="mlv-showcase" onSubmit={submit}>
      <div>
        <h3 className="mlv-heading">{t("miradela.invite")}</h3>
        <p className="mlv-muted">{t("miradela.inviteHint")}</p>
      </div>
      <div className="mlv-showcase__pair">
        <Field label={t("miradela.email")}>
          <TextInput
            type="email"
            required
            placeholder={t("miradela.emailPlaceholder")}
            value={email}
            onChange={(event) => setEmail(event.target.value)}
          />
        </Field>
        <Field label={t("miradela.name")}>
          <TextInput
            own
            placeholder={t("miradela.namePlaceholder")}
            value={name}
            onChange={(event) => setName(event.target.value)}
          />
        </Field>
      </div>
      <div className="mlv-showcase__allow">
        <Select
          label={t("miradela.scope")}
          value={scope}
          options={[
            { value: "all", text: t("miradela.scopeAll") },
            { value: "selected", text: t("miradela.scopeSelected", { count: chosenIds.length }) },
          ]}
          onChange={setScope}
        />
        <Button type="submit" kind="primary" disabled={isBusy || !work?.published}>
          {t("miradela.allow")}
        </Button>
      </div>
      {!work?.published && <p className="mlv-muted">{t("miradela.publishFirst")}</p>}
    </form>
  );
}

interface ReaderProps {
  readonly reader: MiradelaReader;
  readonly isBusy: boolean;
  /**
   * Reports only the wanted status; the parent knows the reader and makes the call.
   */
  readonly onStatus: (status: "active" | "revoked") => void;
}

/**
 * Offers the moves that would change something: an active reader can be revoked and a revoked one
 * approved. With any other status both buttons appear.
 */
function Reader({ reader: { name, email, status }, isBusy, onStatus }: ReaderProps) {
  // Serves as the visible line and as its tooltip, since the line may be cut short.
  const facts = t("miradela.reader", { email, status: t(`miradela.status.${status}`) });
  return (
    <li>
      <div>
        <b className="mlv-own mlv-cut" title={name}>
          {name}
        </b>
        <p className="mlv-small mlv-cut" title={facts}>
          {facts}
        </p>
      </div>
      <Links>
        {status !== "active" && (
          <Button
            kind="link"
            className="mlv-readers__approve"
            aria-label={t("miradela.approveNamed", { name })}
            disabled={isBusy}
            onClick={() => onStatus("active")}
          >
            {t("miradela.approve")}
          </Button>
        )}
        {status !== "revoked" && (
          <Button
            kind="link"
            aria-label={t("miradela.revokeNamed", { name })}
            disabled={isBusy}
            onClick={() => onStatus("revoked")}
          >
            {t("miradela.revoke")}
          </Button>
        )}
      </Links>
    </li>
  );
}
