/*
 * Keeps the privacy centre out of the page until it is asked for, and shows a sheet with a failure
 * text if it can't be rendered. The stage decides whether anything is mounted, and the boundary
 * turns an error into the move to "failed".
 */
import { type ComponentProps, useState } from "react";
import { FailureText } from "../../ui/kit/FailureText";
import { FallbackBoundary } from "../../ui/lazy/FallbackBoundary";
import { lateScreen } from "../../ui/lazy/late-screen";
import { Sheet } from "../../ui/sheet/Sheet";

export const PRIVACY_ROW_COPY = {
  title: "Приватность и данные",
  subtitle: "Что храним, согласия, выгрузка",
  failed: "Не получилось открыть. Проверьте интернет и попробуйте ещё раз.",
};

const PrivacyCentre = lateScreen(
  () => import("../../support/account/PrivacyCentre"),
  "PrivacyCentre",
);

/** Fetches the privacy centre when it is first opened. After a failure the next opening tries again. */
export function PrivacyCentreHost(props: ComponentProps<typeof PrivacyCentre>) {
  const [stage, setStage] = useState<"unwanted" | "wanted" | "failed">("unwanted");
  // Nothing sets the stage back on an ordinary close, so the centre stays mounted and gets `open`
  // as false.
  if (props.open && stage === "unwanted") setStage("wanted");
  // Closing after a failure unmounts the boundary too, which drops the error it caught; the next
  // opening mounts a fresh one.
  if (!props.open && stage === "failed") setStage("unwanted");
  if (stage === "unwanted") return null;

  function noteFailure() {
    // Called at the moment of failure, so the late screen has been reset by the time the next
    // opening renders it.
    PrivacyCentre.retry();
    setStage("failed");
  }
  return (
    <FallbackBoundary
      onError={noteFailure}
      fallback={
        <Sheet open={props.open} title={PRIVACY_ROW_COPY.title} onClose={props.onClose}>
          <p role="alert">
            <FailureText text={PRIVACY_ROW_COPY.failed} />
          </p>
        </Sheet>
      }
    >
      <PrivacyCentre {...props} />
    </FallbackBoundary>
  );
}
