import type { ReactNode } from "react";
import "./Failure.css";

/** Why what the author asked for wasn't done. It stands beside the button that was pressed. */
export function Failure({ children }: { readonly children: ReactNode }) {
  return (
    <p role="alert" className="mlv-failure">
      {children}
    </p>
  );
}
