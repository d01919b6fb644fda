/*
 * Gives the tab a row for the live talk and the overlay that the row opens. A press marks the
 * stage as open and loads the screen's code, and the screen appears once both are there. A failed
 * load shows a sheet whose button runs the same opening again.
 */
import { useState } from "react";
import { noteIssueAction } from "../../../core/telemetry/issue-context";
import { liveTalkChunk } from "../../../trainers/live-talk/live-talk-chunk";
import { Button } from "../../../ui/kit/Button";
import { Sheet } from "../../../ui/sheet/Sheet";
import { useLiveSpeechSwitches } from "../../../ui/switches/switches";

const TITLE = "Живая речь";

/** The row that opens a live talk, and the talk itself, which lies over the tab. */
export function useLiveTalkEntry(accessToken: string) {
  const { liveSpeech, talk } = useLiveSpeechSwitches();
  const [stage, setStage] = useState<"closed" | "open" | "failed">("closed");
  const [code, setCode] = useState(liveTalkChunk.loaded);
  // This exit stands after the hooks, because React needs them called in the same order when the
  // switch changes.
  if (!liveSpeech) return { row: null, overlay: null };

  function open() {
    setStage("open");
    noteIssueAction("open:live_talk");
    // The code stays in state after closing, so a later press can show the screen at once.
    liveTalkChunk.load().then(setCode, () => setStage("failed"));
  }
  const close = () => setStage("closed");

  const overlay = (
    <>
      {stage === "open" && code && (
        <code.LiveTalkScreen accessToken={accessToken} talkEnabled={talk} onClose={close} />
      )}
      <Sheet open={stage === "failed"} title={TITLE} onClose={close}>
        <div className="sv-hub-stack">
          <p>Не получилось открыть. Проверьте сеть и попробуйте ещё раз.</p>
          <Button full size="lg" onClick={open}>
            Повторить
          </Button>
        </div>
      </Sheet>
    </>
  );
  return {
    row: { key: "live_talk", label: TITLE, meta: "Разбор выступления", open } as const,
    overlay,
  };
}
