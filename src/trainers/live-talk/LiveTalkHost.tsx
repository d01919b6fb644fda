/*
 * Follows the shared store of the opened talk: loaded code is drawn as the full screen, a failed
 * load as a sheet with a retry button, and null leaves the sheet closed.
 */
import { Button } from "../../ui/kit/Button";
import { FailureText } from "../../ui/kit/FailureText";
import { Sheet } from "../../ui/sheet/Sheet";
import { useLiveSpeechSwitches } from "../../ui/switches/switches";
import { closeLiveTalk, openLiveTalk, useOpenLiveTalk } from "./live-talk-chunk";
import { LIVE_TALK_TITLE } from "./live-talk-model";

/** Draws the talk that is open, over whatever screen there is. */
export function LiveTalkHost({ token }: { token: string }) {
  const code = useOpenLiveTalk();
  const { talk } = useLiveSpeechSwitches();
  // "failed" is a truthy string, so it has to be ruled out before the value is used as code. A
  // retry sets the store to null first, which closes the sheet while the code loads.
  if (code && code !== "failed") {
    return <code.LiveTalkScreen accessToken={token} talkEnabled={talk} onClose={closeLiveTalk} />;
  }
  return (
    <Sheet
      open={code === "failed"}
      title={LIVE_TALK_TITLE}
      onClose={closeLiveTalk}
      footer={
        <Button full size="lg" onClick={() => void openLiveTalk()}>
          Повторить
        </Button>
      }
    >
      <p>
        <FailureText text="Не получилось открыть. Проверьте сеть и попробуйте ещё раз." />
      </p>
    </Sheet>
  );
}
