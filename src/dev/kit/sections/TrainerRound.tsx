/*
 * Shows the round screen twice: once running, with a clock and the microphone, and once still,
 * with fixed values. In the running one, the button acquires or releases the microphone and flips
 * the recording flag; the flag starts or stops a timer, and the elapsed seconds feed the clock,
 * the ring and the list of steps.
 */
import { useEffect, useState } from "react";
import { LiveMicBars } from "../../../trainers/framework/round/LiveMicBars";
import { RoundRecordingLabel } from "../../../trainers/framework/round/RoundRecordingLabel";
import { RoundRing } from "../../../trainers/framework/round/RoundRing";
import { RoundStepsList } from "../../../trainers/framework/round/RoundStepsList";
import { RoundTopic } from "../../../trainers/framework/round/RoundTopic";
import { planTitle } from "../../../trainers/framework/round/step-lines";
import { TrainerRoundScreen } from "../../../trainers/framework/TrainerRoundScreen";
import { Button } from "../../../ui/kit/Button";
import { acquireMicStream, releaseMicSession } from "../../../voice/mic/mic-session";
import { IMPROMPTU_STEPS, SELF_INTRO_STEPS_INLINE } from "../../../voice/speaking/round-steps";
import { formatStepClock } from "../../../voice/speaking/step-time";
import type { KitSection } from "../kit-section";
import { Screen } from "../Screen";

/**
 * The clock, the ring and the steps all measure against this one span, so they reach the end
 * together.
 */
const SPAN_SEC = 60;

/** A minute that runs, with the real microphone once it is asked for. */
function Round() {
  // Stopping leaves this value as it is, so the next start goes on from the same second.
  const [elapsedSec, setElapsed] = useState(0);
  const [recording, setRecording] = useState(false);

  // The timer lives only while recording is true; the cleanup clears it on stop and on unmount, so
  // two timers never run at once.
  useEffect(() => {
    if (!recording) return undefined;
    // Five ticks make a second, and Math.min holds the value at 60, which keeps the remaining time
    // from going below zero. The updater form is needed because the effect doesn't run again on
    // each tick and would otherwise see an old value.
    const timer = setInterval(() => setElapsed((sec) => Math.min(SPAN_SEC, sec + 0.2)), 200);
    return () => clearInterval(timer);
  }, [recording]);

  async function toggle() {
    if (recording) releaseMicSession();
    else await acquireMicStream();
    // Reached only after the microphone has been acquired, so the clock doesn't run while the
    // permission question is open.
    setRecording(!recording);
  }

  // The clock counts down while the steps count up: at 15 elapsed seconds it formats 45, the ring
  // stands at 1 - 15 / 60 = 0.75, and the list gets 15.
  return (
    <TrainerRoundScreen
      trainer="trainer"
      hue="impromptu"
      title="Экспромт"
      resetScrollKey={null}
      action={
        <Button full size="lg" onClick={toggle}>
          {recording ? "Закончить" : "Говорить"}
        </Button>
      }
    >
      <RoundTopic eyebrow="Работа и карьера" title="Как спокойно сказать «нет»" />
      <RoundRing
        value={formatStepClock(SPAN_SEC - elapsedSec)}
        progress={1 - elapsedSec / SPAN_SEC}
        caption="осталось"
        label="Осталось времени"
      />
      <RoundRecordingLabel recording={recording} />
      <RoundStepsList steps={IMPROMPTU_STEPS} elapsedSec={elapsedSec} spanSec={SPAN_SEC} />
    </TrainerRoundScreen>
  );
}

export default {
  group: "Тренажёры",
  title: "Раунд",
  content: (
    <>
      <Screen height={640}>
        <Round />
      </Screen>
      <TrainerRoundScreen
        trainer="situation"
        hue="persuasion"
        title="Просьба о переносе срока, о которой никто не знал"
        showClose={false}
        barEnd={<span className="sv-chip">2 из 3</span>}
        actionPlacement="flow"
        action={
          <Button full variant="secondary">
            Дальше
          </Button>
        }
      >
        <RoundTopic
          eyebrow="Собеседник спешит"
          title="Просьба о сроках"
          lead="До трёх минут"
          art="/trainers/reel/cover-persuasion-deadline-request.webp"
          hint="Начните с нового срока."
        />
        <RoundRing small value="2:30" progress={0.83} caption="минуты" label="Осталось" />
        <RoundRecordingLabel recording mic label="слушаем" />
        <LiveMicBars live={false} />
        <RoundStepsList
          steps={SELF_INTRO_STEPS_INLINE}
          elapsedSec={0}
          spanSec={120}
          label={planTitle(120)}
        />
      </TrainerRoundScreen>
    </>
  ),
} satisfies KitSection;
