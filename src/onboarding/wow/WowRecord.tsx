/*
 * Records the first phrase: a task above, three hint steps, a dial with the time and level, and
 * one button below. The parent owns the recording and passes in its state; here it is turned into
 * whole seconds for the texts and milliseconds for what moves smoothly. recordStatusView gives the
 * state and the status lines, and useStepFocus picks the hint to show from that state and the
 * time. In the clarity mode the task is plainer and the take cannot be ended from the dial before
 * its least length.
 */
import {
  FIRST_RUN_PHRASE_MIN_SEC,
  FIRST_RUN_PHRASE_MAX_SEC as MAX_SEC,
} from "../../api/trainers/trainer-constants";
import { clamp } from "../../core/util/clamp";
import { useClock } from "../../core/util/use-clock";
import { SelfIntroStepArt } from "../../trainers/framework/SelfIntroStepArt";
import { TrainerRoundScreen } from "../../trainers/framework/TrainerRoundScreen";
import { TakeFrame, TakeRoom } from "../../ui/frames/TakeFrame";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { RecordStatus } from "../../voice/speaking/RecordDial";
import { SpeakingSteps } from "../../voice/speaking/SpeakingSteps";
import { formatStepClock, LAST_STRETCH_SEC, stepSpan } from "../../voice/speaking/step-time";
import { useStepFocus } from "../../voice/speaking/use-step-focus";
import { PhraseTask, SpeakLinks, StopMark } from "../first-take/PhrasePieces";
import {
  PHRASE_TASK,
  PHRASE_TITLE,
  recordStatusView,
  type SpeakScreenProps,
} from "../first-take/record-status";
import type { FirstRunPlatform } from "../shared/run-platform";
import { useNoMainButton } from "../shared/use-main-button";
import { WowGrowDisc } from "./GrowDisc";
import { LiveDial } from "./LiveDial";

export const WOW_RECORD_TASK_CLEAR = "Скажите, кто вы и чем занимаетесь.";
export const WOW_RECORD_EXAMPLE =
  "Например: «Меня зовут Анна, я веду курсы по дизайну. Лучше всего у меня получается объяснять сложное просто.»";
export const WOW_RECORD_LISTENING = {
  status: "Говорите, я слушаю",
  detail: "Если не слышно — проверьте микрофон",
};
/**
 * The number of entries matters: it goes to useStepFocus and stepSpan, which share the time limit
 * out among the steps.
 */
export const WOW_RECORD_STEPS = [
  { id: "who", title: "Имя", hint: "Меня зовут…" },
  { id: "use", title: "Дело", hint: "Я работаю / учусь…" },
  { id: "proof", title: "Сильная сторона", hint: "Лучше всего у меня получается…" },
];

interface WowRecordProps extends SpeakScreenProps {
  platform: FirstRunPlatform;
  still: boolean;
  /** When the recording began. */
  startedAt: number | null;
  /** A plainer task with an example, and no way to stop before the take is long enough. */
  clarity?: boolean;
}

export function WowRecord(props: WowRecordProps) {
  const { platform, still, recording, starting, startedAt, notice, clarity = false } = props;
  useNoMainButton(platform);
  const now = useClock(250, recording);
  // Held between 0 and the limit, and 0 whenever nothing is being recorded, so an old elapsed
  // value does not show before the next take.
  const seconds = recording ? clamp(props.elapsed, 0, MAX_SEC) : 0;
  // Finer time for the dial and the step bar, kept from falling behind the reported seconds. With
  // 4 seconds reported and 4 250 ms since the start it is 4 250; if the device clock was set back
  // and the difference is negative, it is 4 000. The upper bound keeps progress from passing 1.
  const elapsedMs =
    recording && startedAt !== null
      ? clamp(now - startedAt, seconds * 1000, MAX_SEC * 1000)
      : seconds * 1000;
  // Seconds still to go before the take may end. It is above 0 only in the clarity mode and only
  // while recording; two seconds short of the minimum, the button reads "Готово · ещё 2 с".
  const missingSec = recording && clarity ? Math.max(0, FIRST_RUN_PHRASE_MIN_SEC - seconds) : 0;
  const isHolding = missingSec > 0;

  // state is taken apart from the rest because several parts below need it, while the other fields
  // go to RecordStatus together as its lines.
  const { state, ...lines } = recordStatusView({ ...props, host: props.micHost, pressable: true });
  const count = WOW_RECORD_STEPS.length;
  // auto is compared with focus further down: they differ when the step in view is not the one the
  // time has reached.
  const { auto, focus, select } = useStepFocus({ state, elapsedMs, total: MAX_SEC, count });
  const { fromSec, toSec } = stepSpan(focus, MAX_SEC, count);
  // One press on the dial means stop or record, depending on the state. It is withheld while the
  // recording is starting and while the least length is not reached.
  const press = recording ? props.onStop : props.onRecord;

  // While recording there is a single stop button, and it becomes the primary one only in the
  // clarity mode once the take is long enough. Otherwise the other ways to answer stand here,
  // quieter in the clarity mode.
  const action = recording ? (
    <Button
      full
      size="lg"
      variant={clarity && !isHolding ? "primary" : "secondary"}
      haptic={false}
      ariaDisabled={isHolding}
      iconSlot={<StopMark />}
      onClick={props.onStop}
    >
      {isHolding ? `Готово · ещё ${missingSec} с` : "Готово"}
    </Button>
  ) : (
    <SpeakLinks {...props} isQuiet={clarity} />
  );
  // The bar fills only for the step that the time is on; a step opened by hand gets null. For a
  // step from 10 to 20 seconds, 12.5 seconds elapsed give 2.5 / 10 = 0.25.
  const steps = (
    <SpeakingSteps
      layout="focus"
      label="Из чего сложить фразу"
      steps={WOW_RECORD_STEPS}
      spanSec={MAX_SEC}
      selected={focus}
      onSelect={select}
      progress={
        recording && focus === auto ? (elapsedMs / 1000 - fromSec) / (toSec - fromSec) : null
      }
      art={(step) => <SelfIntroStepArt step={step} />}
    />
  );

  // The example yields to a notice and to a denied microphone, which need the attention more. The
  // time shows the whole limit before the take, counts up during it, and is a dash when access is
  // denied. In the clarity mode a silent recording replaces the usual status with the hint to
  // check the microphone. WowGrowDisc comes last, so it is drawn over the screen that it opens.
  return (
    <TrainerRoundScreen
      trainer="first-phrase"
      hue="speech-analysis"
      title={PHRASE_TITLE}
      showClose
      closeLabel="Закрыть"
      onClose={props.onClose}
    >
      <TakeFrame
        className="sv-phrase"
        data-wow-record={state}
        data-wow-clarity={clarity || undefined}
        head={
          <PhraseTask task={clarity ? WOW_RECORD_TASK_CLEAR : PHRASE_TASK}>
            {clarity && !notice && state !== "denied" && WOW_RECORD_EXAMPLE}
          </PhraseTask>
        }
        clock={steps}
        action={action}
      >
        <TakeRoom>
          <LiveDial
            state={state}
            still={still}
            level={props.level}
            live={props.live}
            progress={elapsedMs / 1000 / MAX_SEC}
            lastStretch={MAX_SEC - seconds <= LAST_STRETCH_SEC}
            onPress={starting || isHolding ? undefined : press}
            pressLabel={recording ? "Закончить запись" : "Записать"}
            timerLabel={
              recording
                ? `Записано ${formatStepClock(seconds)} из ${formatStepClock(MAX_SEC)}`
                : undefined
            }
          >
            <RecordStatus
              time={state === "denied" ? "—" : formatStepClock(recording ? seconds : MAX_SEC)}
              {...(clarity && recording && props.silent ? WOW_RECORD_LISTENING : lines)}
            />
          </LiveDial>
        </TakeRoom>
        {notice && (
          <p className="sv-notice" role="status">
            <span>
              <BoundText text={notice} />
            </span>
          </p>
        )}
      </TakeFrame>
      <WowGrowDisc still={still} />
    </TrainerRoundScreen>
  );
}
