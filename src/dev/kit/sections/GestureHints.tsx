/*
 * Replays the gesture hint on demand in its swipe and tap variants, giving it a new id on each
 * press.
 */
import { useState } from "react";
import { Button } from "../../../ui/kit/Button";
import { GestureHint } from "../../../ui/kit/GestureHint";
import type { KitSection } from "../kit-section";

/**
 * Makes ids differ between page loads: the count starts over after a reload, and without this part
 * the same ids would come back.
 */
const OPENED_AT = Date.now();

/** On this page again and again; anywhere else one id shows once. */
function Hints() {
  // Zero means nothing was asked for yet, so no hint shows; presses then put 1, 2, 3 at the end of
  // the id.
  const [round, setRound] = useState({ count: 0, variant: "swipe" as "swipe" | "tap" });
  const show = (variant: "swipe" | "tap") => setRound({ count: round.count + 1, variant });
  return (
    <>
      <div className="sv-card sv-card-tinted" style={{ position: "relative", height: 160 }}>
        {round.count > 0 && (
          <GestureHint id={`kit-${OPENED_AT}-${round.count}`} variant={round.variant} />
        )}
      </div>
      <div className="kit-line">
        <Button variant="quiet" size="sm" onClick={() => show("swipe")}>
          Листать
        </Button>
        <Button variant="quiet" size="sm" onClick={() => show("tap")}>
          Нажать
        </Button>
      </div>
    </>
  );
}

export default {
  group: "Сообщения",
  title: "Подсказка жестом",
  content: <Hints />,
} satisfies KitSection;
