import { useMemo } from "react";
import { type Proposal, propose, type Wishes } from "./proposals";

export interface ProposalCardProps {
  readonly label: string;
  readonly wishes: Wishes;
  readonly seed: string;
  readonly isChosen: boolean;
  readonly onChoose: (proposal: Proposal) => void;
}

/** Each card draws its own map, so that the window gets a turn between two of them. */
export function ProposalCard({ label, wishes, seed, isChosen, onChoose }: ProposalCardProps) {
  const proposal = useMemo(() => propose(wishes, seed), [wishes, seed]);
  return (
    <li>
      <button type="button" aria-label={label} aria-pressed={isChosen} onClick={() => onChoose(proposal)}>
        {/* biome-ignore lint/security/noDangerouslySetInnerHtml: made of numbers and cleaned colours only */}
        <span className="mlv-creator__thumb" dangerouslySetInnerHTML={{ __html: proposal.thumb }} />
        {proposal.caption}
      </button>
    </li>
  );
}
