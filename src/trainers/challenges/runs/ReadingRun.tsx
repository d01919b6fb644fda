/*
 * Records one long take of a text that is read aloud or retold from key words. The view of the
 * speech take picks the hint, the text's styling and the wording of the score. Recording, sending
 * and retries come from the run-take hook, and the footer changes with its stage until the button
 * for the result closes the last take.
 */
import { hapticNotify, hapticSelection } from "../../../core/bridge/haptics";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import type { ChallengeSpeechTake } from "../../../ui/state/levels/challenge";
import { formatDuration } from "../../../voice/mic/audio";
import { challengeEyebrow } from "../challenge-copy";
import { sendChallengeTake } from "../challenges-api";
import { readingTakeLine } from "../take-words";
import { CloseRun, RecordButton, type RunProps, RunSheet, RunTrouble } from "./RunSheet";
import { useLastTake } from "./use-last-take";
import { useRunTake } from "./use-run-take";

const MAX_SEC = 240;

/**
 * Keyed by the view, so a new view needs a hint here before it can be shown.
 */
const HINTS = {
  full: "Прочитайте вслух до конца, в своём обычном темпе.",
  keywords: "На экране только главные слова. Расскажите текст своими словами до конца.",
};

/** A role's text, read or told to its end. */
export function ReadingRun({
  launch,
  accessToken,
  take: reading,
}: RunProps & { take: ChallengeSpeechTake }) {
  const { view, role, topic, lines, takeId } = reading;
  const lastTake = useLastTake(launch.attemptId);
  const take = useRunTake({
    token: accessToken,
    maxSec: MAX_SEC,
    send: (recorded) => sendChallengeTake(accessToken, "speech", takeId, recorded),
    // There is one take, so it is reported as the last whether or not it could be measured; that
    // changes the haptic and the look of the score.
    onSent({ measured }) {
      hapticNotify(measured ? "success" : "warning");
      lastTake.arrive();
    },
  });
  const { stage, recorder } = take;

  return (
    <RunSheet
      launch={launch}
      take={take}
      title={challengeEyebrow(launch.name)}
      hasName
      step={stage.step}
      onClose={() => {
        // Leaving in the middle must let go of the recording as well; the result button closes the
        // last take alone, since by then the recording is sent.
        take.leave();
        lastTake.close();
      }}
      footer={
        stage.step === "gone" ? (
          <CloseRun launch={launch} />
        ) : stage.step === "done" ? (
          <Button
            variant="gold"
            full
            size="lg"
            haptic={false}
            onClick={() => {
              // The button's own haptic is off, so the tap is given here.
              hapticSelection();
              lastTake.close();
            }}
          >
            Итог
          </Button>
        ) : (
          <RecordButton
            take={take}
            record="Начать запись"
            stop={`Готово · ${formatDuration(recorder.elapsed)}`}
            sending="Слушаем запись"
          />
        )
      }
    >
      <p className="sv-small">{[role, topic].filter(Boolean).join(" · ")}</p>
      <p>
        <BoundText text={HINTS[view]} />
      </p>
      <RunTrouble take={take} busy="Ещё слушаем эту запись. Отправьте её снова через минуту." />
      {stage.step === "done" && (
        <p
          role="status"
          className={stage.answer.measured ? "sv-run__score is-measured" : "sv-run__score"}
        >
          {readingTakeLine(stage.answer, view)}
        </p>
      )}
      <div className={`sv-run__text is-${view}`} data-run-view={view}>
        {lines.map((line) => (
          <p key={line}>{line}</p>
        ))}
      </div>
    </RunSheet>
  );
}
