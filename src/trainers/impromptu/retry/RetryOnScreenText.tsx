/*
 * Shows one kept text in a block whose label tells where the text came from.
 */
import { TakeText } from "../../../ui/frames/TakeFrame";
import { BoundText } from "../../../ui/kit/BoundText";
import { IMPROMPTU_COPY } from "../copy";
import type { KeptText } from "./kept";

/** What the speaker wanted to keep in sight. */
export function RetryOnScreenText({ kind, text }: KeptText) {
  // Used twice, as the block's name and as its visible heading, so the two can't differ.
  const label = kind === "said" ? IMPROMPTU_COPY.onScreenSaid : IMPROMPTU_COPY.onScreenExample;
  return (
    <TakeText label={label}>
      <h3 className="sv-eyebrow">{label}</h3>
      <p>
        <BoundText text={text} />
      </p>
    </TakeText>
  );
}
