/*
 * Lets a thing on the plan be linked to a node and offers a button that opens it. The parent holds
 * the link: this part only shows value and reports a choice, with null for no node.
 */
import { Button, Links } from "@marlevo/kit";
import { NodeLinkSelect } from "../../../../components/NodeLinkSelect";
import { t } from "../../../../i18n/t";
import { useLinked } from "../../../lore/boards/editor/useBoard";
import { useOpenFicha } from "../../../lore/useOpenFicha";

interface NodeLinkProps {
  readonly value: string | undefined;
  readonly onChange: (nodeId: string | null) => void;
}

/** What happens at a place of the house, or what is written about it. */
export function NodeLink({ value, onChange }: NodeLinkProps) {
  const open = useOpenFicha();
  // The lookup can come back empty, with no link for one, and then there is no button to open
  // anything.
  const node = useLinked()(value);
  return (
    <div>
      <NodeLinkSelect label={t("boards.plan.link")} value={value} onChange={onChange} />
      {node && (
        <Links>
          <Button kind="link" onClick={() => void open(node.id)}>
            {t("boards.plan.openLink")}
          </Button>
        </Links>
      )}
    </div>
  );
}
