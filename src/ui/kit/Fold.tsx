import type { ReactNode } from "react";
import { Chevron } from "../icons/Chevron";
import "./Fold.css";

/** A line that opens to more. */
export const Fold = ({ title, children }: { title: string; children: ReactNode }) => (
  <details className="sv-fold-out">
    <summary>
      {title}
      <Chevron to="down" />
    </summary>
    <div className="sv-fold-out__body">{children}</div>
  </details>
);
