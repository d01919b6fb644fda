/*
 * Draws the recording screen for any of the three attempts, from the take and microphone handles
 * it is given. It keeps no recording state: the phase, the level and the start time come from
 * outside, and presses go back through the handlers or take.stop. The elapsed time worked out here
 * feeds the dial, the clock and the steps of the phrase, so they agree. A chosen variant changes
 * the layout: its card fills the middle, and the dial moves below it.
 */
import type { ReactNode } from "react";
import type { T10SituationKey } from "../../../api/onboarding/first-run-vocabulary";
import { FIRST_RUN_PHRASE_MAX_SEC as MAX_SEC } from "../../../api/trainers/trainer-constants";
import { clamp } from "../../../core/util/clamp";
import { SelfIntroStepArt } from "../../../trainers/framework/SelfIntroStepArt";
import { TrainerRoundScreen } from "../../../trainers/framework/TrainerRoundScreen";
import { BrandIcon } from "../../../ui/brand/BrandIcon";
import { TakeFrame, TakeRoom, TakeText } from "../../../ui/frames/TakeFrame";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { RecordStatus } from "../../../voice/speaking/RecordDial";
import { SpeakingSteps } from "../../../voice/speaking/SpeakingSteps";
import { formatStepClock, LAST_STRETCH_SEC, stepSpan } from "../../../voice/speaking/step-time";
import { useStepFocus } from "../../../voice/speaking/use-step-focus";
import { recordStatusView } from "../../first-take/record-status";
import type { FirstTakeHandle } from "../../first-take/use-first-take";
import { RunLink } from "../../shared/RunLink";
import type { FirstRunPlatform } from "../../shared/run-platform";
import { useNoMainButton } from "../../shared/use-main-button";
import { LiveDial } from "../../wow/LiveDial";
import type { PhraseStep, PhrasingVariantCard } from "../after/model/variants";
import { t10Situation } from "../run/options";
import type { T10Mic } from "./use-t10-take";
import { ChosenVariant } from "./VariantText";
import "../../../ui/patterns/Notice.css";
import "./T10Record.css";

/**
 * Typed by PhraseStep, so a new step won't compile until it has its title, hint and art here.
 */
const T10_RECORD_STEPS: Record<PhraseStep, { title: string; hint: string; art: ReactNode }> = {
  who: { title: "Имя", hint: "Меня зовут…", art: <SelfIntroStepArt step={0} /> },
  use: { title: "Дело", hint: "Я работаю / учусь…", art: <SelfIntroStepArt step={1} /> },
  proof: {
    title: "Сильная сторона",
    hint: "Лучше всего у меня получается…",
    art: <SelfIntroStepArt step={2} />,
  },
  result: {
    title: "Результат",
    hint: "Что из этого вышло",
    art: <BrandIcon id="stage-position" size={44} />,
  },
  example: {
    title: "Пример",
    hint: "Например, ваш случай…",
    art: <BrandIcon id="stage-book" size={44} />,
  },
};
/**
 * Used when no variant is given, as a variant brings steps of its own.
 */
const FIRST_STEPS: readonly PhraseStep[] = ["who", "use", "proof"];

interface T10RecordProps {
  platform: FirstRunPlatform;
  still: boolean;
  /**
   * Seen only in the title; the layout depends on the variant and not on the attempt.
   */
  attempt: 1 | 2 | 3;
  situation: T10SituationKey | null;
  /** Takes the place of the task. */
  variant?: PhrasingVariantCard;
  take: FirstTakeHandle;
  mic: T10Mic;
  onRecord: () => void;
  onText: () => void;
  onClose: () => void;
}

/** Twenty seconds about oneself, with the parts of the phrase in view. */
export function T10Record(props: T10RecordProps) {
  const { platform, still, attempt, situation, variant, take, mic } = props;
  useNoMainButton(platform);

  const { starting, refused, host, startedAt } = mic;
  const recording = take.phase === "recording";
  const { silent } = take;
  const view = recordStatusView({ recording, starting, silent, refused, host, pressable: true });

  // The seconds the clock shows, held within the limit and 0 when nothing is recorded.
  const wholeSec = recording ? clamp(take.elapsed, 0, MAX_SEC) : 0;
  // A finer time for smooth progress, taken from the clock at each render. It is 0 until the
  // microphone has started.
  const sinceStart = recording && !starting && startedAt ? (Date.now() - startedAt) / 1000 : 0;
  // Never behind the shown second and never past the limit. With 3.4 since the start and 3 shown
  // it is 3.4; with no start time and 5 shown it is 5.
  const elapsedSec = clamp(sinceStart, wholeSec, MAX_SEC);

  const steps = (variant?.steps ?? FIRST_STEPS).map((id) => ({ id, ...T10_RECORD_STEPS[id] }));
  // auto is the step that the time has reached, and focus is the one in view, which differs once
  // another step is selected by hand.
  const { auto, focus, select } = useStepFocus({
    state: view.state,
    elapsedMs: elapsedSec * 1000,
    total: MAX_SEC,
    count: steps.length,
  });
  // The span belongs to the step in focus, so that its progress can be measured from its own
  // start.
  const { fromSec, toSec } = stepSpan(focus, MAX_SEC, steps.length);

  function pressDial() {
    // While the microphone is starting, a press is ignored: it would ask for a second recording
    // before the first has begun.
    if (starting) return;
    if (recording) take.stop();
    else props.onRecord();
  }

  // Before the recording the clock shows the full length, and during it the seconds already
  // recorded.
  const clock = formatStepClock(recording ? wholeSec : MAX_SEC);
  // Built once and placed in one of two spots: under the card when there is a variant, else in the
  // middle of the frame. A refused microphone puts a dash in place of the time.
  const dial = (
    <LiveDial
      still={still}
      level={take.level}
      live={take.meterLive}
      aside={Boolean(variant)}
      state={view.state}
      progress={elapsedSec / MAX_SEC}
      lastStretch={MAX_SEC - wholeSec <= LAST_STRETCH_SEC}
      pressLabel={recording ? "Закончить запись" : "Записать"}
      timerLabel={recording ? `Записано ${clock} из ${formatStepClock(MAX_SEC)}` : undefined}
      onPress={pressDial}
    >
      <RecordStatus
        time={view.state === "denied" ? "—" : clock}
        status={view.status}
        detail={view.detail}
      />
    </LiveDial>
  );
  // A step fills up only while recording and while the focus is on the step the time has reached.
  // For a span from 5 to 10 seconds, 7 seconds gives (7 - 5) / (10 - 5) = 0.4. A step picked by
  // hand gets null instead, as its share could fall below 0 or above 1.
  const underText = (
    <>
      {variant && dial}
      {take.notice && (
        <p className="sv-notice sv-t10-record__notice" role="status">
          {take.notice}
        </p>
      )}
      <SpeakingSteps
        label="Из чего сложить фразу"
        layout="focus"
        steps={steps}
        spanSec={MAX_SEC}
        selected={focus}
        onSelect={select}
        art={(index) => steps[index]?.art}
        progress={recording && focus === auto ? (elapsedSec - fromSec) / (toSec - fromSec) : null}
      />
    </>
  );
  // Shown only without a variant, whose card takes its place.
  const task = (
    <section className="sv-t10-record__task" aria-label="Задание">
      <p className="sv-eyebrow">{MAX_SEC} секунд</p>
      <h2 className="sv-heading">
        <BoundText text={t10Situation(situation).task} />
      </h2>
    </section>
  );
  // The way over to writing is offered only when nothing is being recorded; during a recording the
  // same spot holds the stop button, which does what a press on the dial does.
  const action = recording ? (
    <Button
      full
      size="lg"
      variant="secondary"
      haptic={false}
      iconSlot={<i className="sv-t10-record__stop" />}
      onClick={take.stop}
    >
      Готово
    </Button>
  ) : (
    <RunLink label="Сейчас не могу говорить" onClick={props.onText} />
  );

  // The variant decides both slots at once: with one, the head is empty and the card fills the
  // body; without one, the task is the head and the dial the body.
  return (
    <TrainerRoundScreen
      trainer="first-run"
      hue="speech-analysis"
      title={`Попытка ${attempt}`}
      closeLabel="Закрыть"
      showClose
      onClose={props.onClose}
    >
      <TakeFrame
        className="sv-t10-record"
        head={!variant && task}
        clock={underText}
        action={action}
      >
        {variant ? (
          <div className="sv-card sv-card-main sv-take__card">
            <TakeText label="Ваш вариант">
              <ChosenVariant card={variant} />
            </TakeText>
          </div>
        ) : (
          <TakeRoom>{dial}</TakeRoom>
        )}
      </TakeFrame>
    </TrainerRoundScreen>
  );
}
