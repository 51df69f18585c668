import "./FeedbackLine.css";
import type { Feedback } from "./useOperation";

/** For the place under a dialog's title, which is in sight however far the rest is scrolled. */
export function FeedbackLine({ feedback }: { readonly feedback: Feedback | null }) {
  return (
    feedback && (
      <span role={feedback.kind} className="mlv-feedback">
        {feedback.text}
      </span>
    )
  );
}
