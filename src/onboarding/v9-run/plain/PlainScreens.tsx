/*
 * Draws the greeting, speaking, result, role and path screens of the plain look from the props
 * they are given. The screens dispatch nothing themselves: a press calls a handler from the props,
 * and what is shown follows from the values that come back. Beyond that, the result screen gets
 * its take through useShownTake, and the path screen keeps one switch value as state.
 */
import { useState } from "react";
import { inQuotes } from "../../../core/quotes";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { TakeFrame, TakeRoom } from "../../../ui/frames/TakeFrame";
import { WaitFrame } from "../../../ui/frames/WaitFrame";
import { Icon } from "../../../ui/icons/Icon";
import { Button } from "../../../ui/kit/Button";
import { SkeletonCard } from "../../../ui/skeleton/SkeletonCard";
import { isFirstRunPolish } from "../../../ui/switches/switches";
import { PhraseTask, SpeakLinks } from "../../first-take/PhrasePieces";
import { ListenLink, RESULT_TITLE, TipBand } from "../../first-take/ResultPieces";
import { PHRASE_TASK, type SpeakScreenProps } from "../../first-take/record-status";
import { firstTakeResult, formatTimeToAnalysis } from "../../first-take/result-lines";
import { type ResultScreenProps, useShownTake } from "../../first-take/use-shown-take";
import { findFirstRunRole } from "../../shared/answers";
import { PathStations } from "../../shared/PathStations";
import { baseV9Stations, type PathScreenProps } from "../../shared/path";
import { RunLink } from "../../shared/RunLink";
import { LATER_LABEL } from "../../shared/run-platform";
import { GreetingFoot, WELCOME_MASCOT } from "../../shared/WelcomeStage";
import type { GreetingProps, RoleScreenProps } from "../flow/screen-props";
import { RoleQuestion } from "../RoleQuestion";
import {
  CountdownRing,
  HELLO_COPY,
  PHRASE_ART,
  PHRASE_PROMPT,
  SpeakNote,
  secondsLeft,
} from "../SpeakPieces";
import "../../../ui/patterns/Stats.css";
import "./PlainScreens.css";

/**
 * The button's own haptic is off because useGreeting's onSpeak already gives one, and the press
 * would be felt twice. Everything but onSpeak goes on to GreetingFoot, so a new way out added to
 * GreetingWays reaches it without a change here.
 */
export function V9Hello({ onSpeak, ...ways }: GreetingProps) {
  return (
    <WaitFrame
      className="sv-run-barless sv-plain-hello"
      aria-label={HELLO_COPY.title}
      art={<img src={WELCOME_MASCOT} alt="" width={168} height={168} />}
      title={
        <>
          {HELLO_COPY.title} <span>{HELLO_COPY.gold}</span>
        </>
      }
      text={HELLO_COPY.lead}
      action={
        <>
          <Button full size="lg" icon="mic" haptic={false} onClick={onSpeak}>
            {HELLO_COPY.speak}
          </Button>
          <GreetingFoot {...ways} />
        </>
      }
    />
  );
}

export function V9Speak(props: SpeakScreenProps) {
  const { recording, starting, elapsed, notice, onRecord, onStop } = props;
  // Two flags give three states. Idle shows the record button and the links; starting keeps them
  // but marks the button as loading while permission and the recorder are awaited; recording swaps
  // them all for the stop button, so these links cannot be pressed in the middle of a take.
  const action = recording ? (
    <Button full size="lg" variant="secondary" onClick={onStop}>
      Готово
    </Button>
  ) : (
    <>
      <Button full size="lg" icon="mic" haptic={false} loading={starting} onClick={onRecord}>
        Записать
      </Button>
      <SpeakLinks {...props} />
    </>
  );
  return (
    <TakeFrame
      className="sv-phrase sv-run-barless"
      aria-label={PHRASE_TASK}
      head={
        <PhraseTask art={PHRASE_ART} task={PHRASE_TASK}>
          {PHRASE_PROMPT}
        </PhraseTask>
      }
      clock={<SpeakNote notice={notice} recording={recording} />}
      action={action}
    >
      <TakeRoom>
        <CountdownRing
          size={160}
          radius={70}
          left={secondsLeft(elapsed)}
          isOn={recording}
          caption={recording ? "идёт запись" : "осталось"}
        />
      </TakeRoom>
    </TakeFrame>
  );
}

/**
 * Until useShownTake yields a take, view is falsy: a skeleton stands in the card's place, the
 * continue button is disabled and playback is not offered. After a reload the analysis is no
 * longer in memory, so this state has to hold up as a screen of its own.
 */
export function V9Result(props: ResultScreenProps) {
  const { elapsedMs, localFeatures, canPlay, onPlay, onContinue } = props;
  const take = useShownTake(props);
  const view = take && firstTakeResult({ ...take, localFeatures });
  // sittingMs gives null when the run was not one sitting or has no result time. The lead is then
  // false, a value React renders as nothing.
  const time = elapsedMs !== null && elapsedMs > 0 && (
    <span className="sv-run-clock">
      <Icon name="clock" size={16} />
      {formatTimeToAnalysis(elapsedMs)}
    </span>
  );
  return (
    <DetailFrame
      className="sv-run-barless"
      aria-label={RESULT_TITLE}
      title={RESULT_TITLE}
      lead={time}
      action={
        <Button full size="lg" disabled={!view} onClick={onContinue}>
          Дальше
        </Button>
      }
    >
      {view ? (
        <div className="sv-card sv-card-raised sv-first-result">
          <div className="sv-stats">
            {view.stats.map(({ key, value, label }) => (
              <p key={key}>
                <b>{value}</b> <small>{label}</small>
              </p>
            ))}
          </div>
          {(view.firstWords || view.summary) && (
            <div className="sv-first-result__words">
              {view.firstWords && <p className="sv-eyebrow">Первые слова</p>}
              {view.firstWords && <p className="sv-quote">{inQuotes(view.firstWords)}</p>}
              {view.summary && <p className="sv-small">{view.summary}</p>}
            </div>
          )}
          <TipBand tip={view.tip} />
        </div>
      ) : (
        <SkeletonCard variant="card" />
      )}
      {view && canPlay && <ListenLink onPlay={onPlay} />}
    </DetailFrame>
  );
}

/**
 * The skip handler comes from RoleQuestion through foot, while later comes straight from the props
 * and may be undefined.
 */
export const V9Role = (props: RoleScreenProps) => (
  <RoleQuestion
    {...props}
    className="sv-run-barless"
    lead="Подберём темы для практики."
    foot={(skip) => (
      <div className="sv-run-links">
        <RunLink label="Пропустить" onClick={skip} />
        <RunLink label={LATER_LABEL} onClick={props.onLater} />
      </div>
    )}
  />
);

/**
 * Just these three props are used, although usePath also supplies the quiz answers, the levels
 * flag and a way back.
 */
export function V9Path({ roleKey, phraseDone, onContinue }: PathScreenProps) {
  // isFirstRunPolish is passed and not called: React calls it for the first render and keeps the
  // answer, so the stations do not change if the switch flips while the screen is open.
  const [isPolished] = useState(isFirstRunPolish);
  const role = findFirstRunRole(roleKey);
  return (
    <DetailFrame
      className="sv-run-barless"
      aria-label="Путь готов"
      eyebrow={role ? `${role.title} · ваш путь` : "Ваш путь"}
      title="Путь готов"
      lead={
        phraseDone
          ? "Первая фраза есть. Дальше — короткие тренировки по несколько минут в день."
          : "Начнём с коротких тренировок по несколько минут в день."
      }
      action={
        <Button full size="lg" onClick={onContinue}>
          Дальше
        </Button>
      }
    >
      <PathStations
        stations={baseV9Stations(phraseDone, isPolished)}
        marksCurrent={false}
        lines={({ text, done }) => (
          <>
            <small>{text}</small>
            {done && <span className="is-today">Сегодня</span>}
          </>
        )}
      />
    </DetailFrame>
  );
}
