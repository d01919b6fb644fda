import type { ReactNode } from "react";
import { Chevron } from "../../ui/icons/Chevron";
import "../../ui/kit/Row.css";
import "./HistoryParts.css";

/** What only some people want to read, one part below the other. */
export const HistoryParts = ({ children }: { children: ReactNode }) => (
  <div className="sv-rows sv-history-parts">{children}</div>
);

export const HistoryPart = ({ title, children }: { title: string; children: ReactNode }) => (
  <details>
    <summary>
      {title}
      <Chevron to="down" />
    </summary>
    <div className="sv-history-parts__body">{children}</div>
  </details>
);
