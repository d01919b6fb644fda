/*
 * Finds out whether the app's own push question is due, and asks it. The stage starts at
 * "checking" with the sheet closed and reaches "asking" only if the system's permission is still
 * undetermined. A yes passes through "accepting" to "done"; a no or closing the sheet goes there
 * directly.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { resolveArtFallback } from "../../ui/art-fallback";
import { Button } from "../../ui/kit/Button";
import { Sheet } from "../../ui/sheet/Sheet";
import { nativePush } from "./push";
import { PUSH_SOFT_ASK_COPY } from "./push-copy";
import { acceptSoftAsk, markSoftAskAsked, wasSoftAskAsked } from "./soft-ask";
import "./PushAsk.css";

const PUSH_SOFT_ASK_ART = resolveArtFallback("/states/comeback.webp");

/** The app's own question, once for each account, before the system's only one is spent. */
export function PushSoftAsk({ accessToken, onDone }: { accessToken: string; onDone: () => void }) {
  const [stage, setStage] = useState<"checking" | "asking" | "accepting" | "done">("checking");
  const [hasPicture, setPicture] = useState(true);
  // Lets the effect call the latest onDone without depending on it, so a new function doesn't
  // repeat the check.
  const leave = useEffectEvent(onDone);

  useEffect(() => {
    if (wasSoftAskAsked()) return leave();
    let hasLeft = false;
    void nativePush.pushStatus().then((state) => {
      // The status may arrive after unmounting, when it must neither open the sheet nor call
      // onDone.
      if (hasLeft) return;
      // Leaving here doesn't mark the question as asked, since nobody has seen it.
      if (state?.permission === "undetermined") setStage("asking");
      else leave();
    });
    return () => {
      hasLeft = true;
    };
  }, []);

  function finish() {
    markSoftAskAsked();
    setStage("done");
    onDone();
  }
  async function accept() {
    setStage("accepting");
    // Marked before the wait, so the question counts as asked even if the page ends before an
    // answer.
    markSoftAskAsked();
    // A failure ends like a success: the sheet closes and onDone is called.
    await acceptSoftAsk(accessToken).catch(() => {});
    finish();
  }

  // While accepting, the sheet stays open, but its buttons and closing do nothing.
  const isBusy = stage === "accepting";
  return (
    <Sheet
      open={stage === "asking" || isBusy}
      title={PUSH_SOFT_ASK_COPY.title}
      hideClose
      onClose={() => isBusy || finish()}
    >
      <div className="sv-push-ask">
        {hasPicture && <img src={PUSH_SOFT_ASK_ART} alt="" onError={() => setPicture(false)} />}
        <p>{PUSH_SOFT_ASK_COPY.text}</p>
        <Button full size="lg" disabled={isBusy} onClick={accept}>
          {PUSH_SOFT_ASK_COPY.yes}
        </Button>
        <Button full size="lg" variant="secondary" disabled={isBusy} onClick={finish}>
          {PUSH_SOFT_ASK_COPY.no}
        </Button>
      </div>
    </Sheet>
  );
}
