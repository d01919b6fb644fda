import { useId } from "react";
import { IMPROMPTU_COPY } from "../copy";
import type { KeptText } from "./kept";
import "../../../ui/kit/Card.css";
import "./Retry.css";

/** What the speaker wanted to keep in sight. */
export function RetryOnScreenText({ kind, text }: KeptText) {
  const id = useId();
  return (
    <section className="sv-card sv-card-tinted sv-retry-text" aria-labelledby={id}>
      <h3 id={id} className="sv-eyebrow">
        {kind === "said" ? IMPROMPTU_COPY.onScreenSaid : IMPROMPTU_COPY.onScreenExample}
      </h3>
      <p>{text}</p>
    </section>
  );
}
