/*
 * Draws the first answer and the second recording when they are shown outside a round. Both end in
 * the same Recorder, which follows the run through idle, recording, question and finished take,
 * and hands each press to the take or the analysis. Nothing is stored here: edits and mode changes
 * go through the coach's steps and come back as a new run.
 */
import { useLayoutEffect } from "react";
import { COACH_ANSWER_MIN_WORDS } from "../../../../api/text-limits";
import { TAKE_MAX_TEXT } from "../../../../api/trainers/trainer-constants";
import { AiSampleLink } from "../../../../results/AiSample";
import { PinnedAction } from "../../../../ui/frames/PinnedAction";
import { Icon } from "../../../../ui/icons/Icon";
import { Button } from "../../../../ui/kit/Button";
import { guardSecondPress } from "../../../../ui/sheet/second-press";
import { formatStepClock, recordedLabel } from "../../../../voice/speaking/step-time";
import { hasSeenAiResult } from "../../../framework/ai-result-seen";
import { secondsUpToRu } from "../../session/clarify";
import { isBlocked } from "../../session/run";
import { FavoriteControl, RewriteField, SecondAttemptAdvice, TextField } from "../pieces";
import { AnswerTrouble, ClarifyNotice, TextOffer } from "../status-lines";
import type { CoachProps } from "../view-props";
import { wordsRu } from "../words";
import { Brief } from "./Brief";
import { HistorySwitch, QuestionSwitch } from "./switches";
import "../../../../ui/patterns/Segments.css";
import "./AnswerForm.css";

/** The first answer, outside a round. */
export function AnswerForm({ coach }: CoachProps) {
  const { run, family, props, reading, steps, analysis } = coach;
  // A blocked run gets no form at all. The disabled state on Recorder's send button therefore
  // matters only for the second take.
  if (isBlocked(run)) return null;
  const isVoice = run.inputMode === "voice";
  // A repeat offers neither the format tabs nor the question switch, so those choices cannot be
  // changed from this form.
  const isRepeat = run.origin?.kind === "repeat";
  // Both recordings are compared in one context.
  const isSettled = run.mic === "recording" || run.take !== null || run.firstSessionId !== null;
  // The same count lights the word counter and enables the button, so both change at the same
  // word.
  const { wordCount } = reading.answerStats;
  // The sample is for someone who has nothing yet: it goes once the microphone is in use or a take
  // exists, and also once an AI result has been seen.
  const offersSample = isVoice && run.mic === "idle" && !run.take;

  // isSettled locks the brief and the question switch from the moment recording runs, and keeps
  // them locked while a take or a first session exists.
  return (
    <>
      <ClarifyNotice coach={coach} />
      {props.allowTextInput && !isRepeat && <FormatTabs coach={coach} />}
      <Brief coach={coach} isSettled={isSettled} />
      {family.kind === "persuasion" && isVoice && !isRepeat && (
        <QuestionSwitch coach={coach} disabled={isSettled} />
      )}
      {!isVoice && (
        <TextField
          label="Ваш первый ответ"
          rows={8}
          placeholder="Если нельзя говорить вслух — напишите так, как сказали бы сейчас."
          revealsAction
          value={run.answer}
          onChange={(answer) => steps.edit({ answer })}
          foot={
            <>
              <AnswerWords count={wordCount} /> · текстовый режим, если нельзя говорить вслух · от{" "}
              {COACH_ANSWER_MIN_WORDS} слов
            </>
          }
        />
      )}
      {offersSample && !hasSeenAiResult(props.accessToken) && <AiSampleLink />}
      <AnswerTrouble coach={coach} />
      <TextOffer coach={coach} />
      <HistorySwitch coach={coach} />
      <PinnedAction>
        {isVoice ? (
          <Recorder coach={coach} />
        ) : (
          <Button
            full
            size="lg"
            disabled={wordCount < COACH_ANSWER_MIN_WORDS}
            onClick={analysis.submitForAnalysis}
          >
            Получить разбор
          </Button>
        )}
      </PinnedAction>
    </>
  );
}

/** Lit once there are enough of them. */
export const AnswerWords = ({ count }: { count: number }) =>
  count < COACH_ANSWER_MIN_WORDS ? wordsRu(count) : <b>{wordsRu(count)}</b>;

/** The second attempt, outside a round. */
export const SecondTake = ({ coach }: CoachProps) => (
  <>
    <ClarifyNotice coach={coach} />
    <div>
      <h2 className="sv-title">Вторая запись</h2>
      <p className="sv-small">Произнесите новую версию. Можно читать текст во время записи.</p>
    </div>
    <RewriteField
      coach={coach}
      label="Подсказка для второй записи"
      rows={8}
      foot="Проверьте факты и заполните пропуски. Можно говорить своими словами."
    />
    <SecondAttemptAdvice coach={coach} hasSteps />
    <FavoriteControl coach={coach} />
    <AnswerTrouble coach={coach} />
    <PinnedAction>
      <Recorder coach={coach} />
    </PinnedAction>
  </>
);

/**
 * "as const" keeps the modes as literal types, so they can be compared with inputMode and passed
 * to chooseMode without a cast.
 */
const FORMATS = [
  { mode: "voice", label: "Голос", icon: "mic" },
  { mode: "text", label: "Текст", icon: "pencil" },
] as const;

/**
 * While the microphone is starting, recording or finishing, the other format is disabled, so the
 * mode cannot change under a take. The selected tab stays enabled.
 */
const FormatTabs = ({ coach: { run, steps, tapFeedback } }: CoachProps) => (
  <div className="sv-segments sv-coach-formats" role="tablist" aria-label="Формат ответа">
    {FORMATS.map(({ mode, label, icon }) => (
      <button
        key={mode}
        type="button"
        role="tab"
        aria-selected={mode === run.inputMode}
        disabled={run.mic !== "idle" && mode !== run.inputMode}
        onClick={() => {
          tapFeedback();
          steps.chooseMode(mode);
        }}
      >
        <Icon name={icon} size={20} />
        {label}
      </button>
    ))}
  </div>
);

function Recorder({ coach }: CoachProps) {
  const { run, family, take, limitSec, analysis } = coach;
  // Tested before mic, because the microphone also records during the answer, and the plain clock
  // would then show the whole take instead of the answer's own time.
  if (run.clarifyPhase) return <Question coach={coach} />;
  if (run.mic === "recording") {
    return (
      <>
        <Clock
          caption="Говорите — как в живом разговоре"
          now={take.elapsedSec}
          of={limitSec}
          isLive
        />
        <FinishAndSend coach={coach} />
      </>
    );
  }
  // Only the caption depends on the family; the figure on the clock is limitSec in either case.
  const limit =
    family.kind === "self" ? "До 1 минуты на самопрезентацию" : `До ${TAKE_MAX_TEXT} на ответ`;
  // Once a take exists, recording again steps back to a secondary button and sending becomes the
  // main one. startRecording is wrapped in an arrow because its first parameter is an options
  // object, and the click event must not land there.
  return (
    <>
      <Clock caption={run.take ? "Запись готова" : limit} now={take.elapsedSec} of={limitSec} />
      <Button
        full
        size={run.take ? "md" : "lg"}
        variant={run.take ? "secondary" : "primary"}
        haptic={false}
        loading={run.mic === "starting"}
        onClick={() => void take.startRecording()}
      >
        {run.take ? "Записать заново" : "Говорить"}
      </Button>
      {run.take && (
        <Button full size="lg" disabled={isBlocked(run)} onClick={analysis.submitForAnalysis}>
          Получить разбор
        </Button>
      )}
    </>
  );
}

/**
 * The label promises an analysis, but finishTake may first pause for a clarifying question. The
 * recorder then stops only after the answer or the skip.
 */
const FinishAndSend = ({ coach }: CoachProps) => (
  <Button full size="lg" haptic={false} onClick={coach.take.finishTake}>
    Готово — разобрать
  </Button>
);

function Question({ coach }: CoachProps) {
  const { run, take } = coach;
  // The take's clock runs on across the question. Asked at second 40, with the clock at 47, the
  // answer has lasted 7 seconds. The lower bound of 0 covers a clock that reads less than the
  // second of the question.
  const answered = Math.max(0, take.elapsedSec - run.askedAtSec);
  // The question stays on screen in both phases. Until the answer begins there are two buttons
  // under it, and from then on a clock with the finish button.
  return (
    <section className="sv-coach__block" aria-label="Уточняющий вопрос">
      <div className="sv-card sv-card-tinted sv-coach-question">
        <p className="sv-eyebrow">Уточняющий вопрос</p>
        <h2>{run.question}</h2>
        {run.clarifyPhase === "asked" && (
          <p className="sv-small">
            Ответьте голосом — до {secondsUpToRu(take.answerSec)}. Разбор будет один на обе части.
          </p>
        )}
      </div>
      {run.clarifyPhase === "asked" ? (
        <QuestionButtons coach={coach} />
      ) : (
        <>
          <Clock caption="Говорите — коротко и по делу" now={answered} of={take.answerSec} isLive />
          <FinishAndSend coach={coach} />
        </>
      )}
    </section>
  );
}

export function QuestionButtons({ coach: { take } }: CoachProps) {
  // They appear under the finger that has just pressed "Готово".
  useLayoutEffect(() => guardSecondPress(), []);
  // Answering resumes the paused recording, so both parts form one take. Skipping stops it and
  // sends what was said before the question.
  return (
    <>
      <Button full size="lg" haptic={false} onClick={take.answerClarifyingQuestion}>
        Ответить
      </Button>
      <Button full variant="ghost" haptic={false} onClick={take.skipClarifyingAnswer}>
        Разобрать без ответа
      </Button>
    </>
  );
}

/**
 * Both times are in seconds: now is the time spent and of the limit it is shown against.
 */
interface ClockProps {
  caption: string;
  now: number;
  of: number;
  isLive?: boolean;
}

/**
 * isLive changes only the class. The clock does not tick by itself; it moves when the parent
 * renders with a new time.
 */
const Clock = ({ caption, now, of, isLive = false }: ClockProps) => (
  <p className={isLive ? "sv-coach-clock is-live" : "sv-coach-clock"}>
    {caption}
    <time role="timer" aria-label={recordedLabel(now, of)}>
      {formatStepClock(now)} <span>/ {formatStepClock(of)}</span>
    </time>
  </p>
);
