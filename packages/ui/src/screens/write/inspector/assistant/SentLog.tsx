import { type AssistantLogEntry, type AssistantReply, formatCount } from "@marlevo/core";
import { Disclosure } from "@marlevo/kit";
import { useEffect, useEffectEvent, useState } from "react";
import { formatWhen } from "../../../../i18n/formatWhen";
import { t } from "../../../../i18n/t";
import { useController } from "../../../../state/useProject";

/** What left the computer, read anew whenever it is opened and after each answer. */
export function SentLog({ latest }: { readonly latest: AssistantReply | undefined }) {
  const { host } = useController();
  const [entries, setEntries] = useState<readonly AssistantLogEntry[] | null>(null);
  const read = () => void host.assistantLog().then(setEntries, () => {}); // what was read before still holds
  const readAgain = useEffectEvent(() => entries && read());
  useEffect(() => {
    if (latest) readAgain();
  }, [latest]);

  return (
    <Disclosure title={t("assistant.log")} onOpen={read}>
      {entries?.length === 0 && <p className="mlv-small">{t("assistant.logEmpty")}</p>}
      {entries?.map((entry) => (
        <p key={entry.at} className="mlv-small">
          {lineOf(entry)}
        </p>
      ))}
    </Disclosure>
  );
}

function lineOf({ at, task, chars, contextChars, ok, preview }: AssistantLogEntry): string {
  const ofWorld = contextChars > 0 ? ` + ${t("assistant.logLore", { count: formatCount(contextChars) })}` : "";
  const facts = [
    formatWhen(at),
    t(`assistant.tasks.${task}`),
    t("assistant.logChars", { count: formatCount(chars) }) + ofWorld,
    !ok && t("assistant.logFailed"),
  ];
  return `${facts.filter(Boolean).join(" · ")} — «${preview}»`;
}
