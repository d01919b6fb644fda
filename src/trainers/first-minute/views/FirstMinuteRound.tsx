/*
 * Draws either attempt inside the common round screen, with the task, the steps, the timer and one
 * main button. It keeps no state of its own: what is shown is worked out from `flow` at each
 * render, and presses go back to `flow`. `Action` chooses the button from the same state, while
 * trouble with the microphone is told by the stage and other notices by a line below it.
 */
import {
  FIRST_MINUTE_MAX_SEC,
  FIRST_MINUTE_MIN_SEC,
} from "../../../api/trainers/trainer-constants";
import { useTelegramBackAvailable } from "../../../core/bridge/back-handlers";
import { AiSampleLink } from "../../../results/AiSample";
import { recorderStatus } from "../../../results/recorder-status";
import { AdviceOrStructureBlock } from "../../../results/SecondAttempt";
import { SectionHelpTrigger } from "../../../ui/help/SectionHelpTrigger";
import { Button } from "../../../ui/kit/Button";
import { FIRST_MINUTE_TOPIC } from "../../../voice/send/self-intro-requests";
import { FinishButton } from "../../framework/round/FinishButton";
import { SelfIntroB10Stage } from "../../framework/self-intro/SelfIntroB10Stage";
import { TrainerRoundScreen } from "../../framework/TrainerRoundScreen";
import { NOTICES } from "../minute";
import type { FirstMinuteScreenProps } from "../use-first-minute";
import { adviceOf, Failure, type MinuteProps, REPEAT_TITLE } from "./pieces";

const FIRST_MINUTE_ROUND_STEPS = [
  { title: "Кто я", hint: "имя и чем занимаетесь" },
  { title: "Чем полезен", hint: "кому и чем помогаете" },
  { title: "Пример", hint: "один случай из жизни" },
];

/** Either attempt, on the stage of self-presentation. */
export function FirstMinuteRound({
  flow,
  screen,
}: MinuteProps & { screen: FirstMinuteScreenProps }) {
  const { minute, repeat, elapsedSec } = flow;
  const { notice } = minute;
  // The screen's own close button is hidden when two things hold together: the parent accepts a
  // back handler and the messenger has a back button. If either is missing, the button stays as
  // the way out.
  const hasMessengerBack = useTelegramBackAvailable();
  const isSecond = minute.attempt === 2;
  const isRecording = minute.phase === "recording";
  // These two notices are passed to the stage as errors. Another one, such as "short", leaves this
  // null and appears as a paragraph with its text from `NOTICES`.
  const error = notice === "denied" || notice === "unsupported" ? notice : null;
  const view = recorderStatus({
    recording: isRecording,
    finishing: minute.isFinishing,
    starting: flow.isStarting,
    secondTake: isSecond,
    error,
  });
  // On a repeat with day 5 the eyebrow reads "Программа · день 5". In a second attempt the title
  // gets a suffix and the eyebrow gives way to a fixed text.
  const title = repeat ? REPEAT_TITLE : "Первая минута";
  const eyebrow = repeat ? `Программа · день ${repeat.day}` : "Задание · Первая минута";

  return (
    <TrainerRoundScreen
      trainer="first_minute"
      hue="speech-analysis"
      title={isSecond ? `${title} · попытка 2` : title}
      onClose={flow.close}
      showClose={!(screen.onRegisterBackHandler && hasMessengerBack)}
      resetScrollKey="first_minute"
      barEnd={
        <SectionHelpTrigger
          accessToken={screen.accessToken}
          sectionKey="diagnosis"
          autoOpenOnFirstVisit={false}
        />
      }
    >
      <SelfIntroB10Stage
        label={title}
        view={view}
        eyebrow={isSecond ? "Попытка 2 · то же задание" : eyebrow}
        task={FIRST_MINUTE_TOPIC}
        extra={isSecond && <AdviceOrStructureBlock advice={adviceOf(minute.first)} />}
        isExtraShort
        steps={FIRST_MINUTE_ROUND_STEPS}
        timerTotal={FIRST_MINUTE_MAX_SEC}
        elapsedSec={elapsedSec}
        speakElapsed={elapsedSec}
        action={<Action flow={flow} />}
      >
        {notice && !error && (
          <p className="sv-notice" role="status">
            {notice === "denied" ? DENIED : NOTICES[notice]}
          </p>
        )}
        {!isRecording && !isSecond && <AiSampleLink className="sv-minute__sample" />}
        <Failure flow={flow} />
      </SelfIntroB10Stage>
    </TrainerRoundScreen>
  );
}

/** Here the button isn't called «Записать». */
const DENIED = "Не удалось включить микрофон. Разрешите доступ и попробуйте ещё раз.";

/**
 * Starting is checked before the phase, so a press on start is answered at once by a disabled
 * finish button, and a second press can't land. After a denied microphone the start button stays
 * usable for another try; with an unsupported one it is disabled.
 */
function Action({ flow }: MinuteProps) {
  const { phase, notice, isFinishing } = flow.minute;
  if (flow.isStarting) return <FinishButton disabled onClick={flow.finish} />;
  if (phase === "recording") {
    // Counts down to the length that the hook accepts. Were the minimum 10, then 4 elapsed seconds
    // would leave 6 and a disabled button, and at 10 the button would open. The constant is the
    // one checked in `onTake`, so the two should change together.
    const missingSec = FIRST_MINUTE_MIN_SEC - flow.elapsedSec;
    return (
      <>
        <FinishButton disabled={isFinishing || missingSec > 0} onClick={flow.finish} />
        {/* Its line stays, so that the button doesn't move as it becomes ready. */}
        <p>{missingSec > 0 ? `Ещё ${missingSec} с — и можно закончить` : "\u00a0"}</p>
      </>
    );
  }
  return (
    <Button full size="lg" haptic={false} disabled={notice === "unsupported"} onClick={flow.start}>
      {notice === "denied" ? "Разрешить микрофон" : "Начать запись"}
    </Button>
  );
}
