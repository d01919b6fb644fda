/*
 * Celebrates a practice that made the day count, in a dialog with a flame, the streak, the week
 * and the ways on. `momentFrom` decides its form: a first-week moment brings the card for
 * tomorrow, the reminder and the reports, and without one the week's goal is shown. The reminder's
 * state then picks the main button, the line about the hour and whether the soft question is open.
 * Motion is decided once on entry, and the flame's timer and the delays of the art follow from it.
 */
import { useEffect, useId, useState } from "react";
import { hapticNotify } from "../core/bridge/haptics";
import { motionAllowed } from "../core/device/motion";
import { track } from "../core/telemetry/queue";
import { PUSH_SOFT_ASK_COPY } from "../shell/push/push-copy";
import { resolveArtFallback } from "../ui/art-fallback";
import { BrandIcon } from "../ui/brand/BrandIcon";
import { DayStampArt, ReminderBellArt } from "../ui/brand/MomentArt";
import { RewardBurst } from "../ui/brand/RewardBurst";
import { classNames } from "../ui/class-names";
import { Icon } from "../ui/icons/Icon";
import { BoundText } from "../ui/kit/BoundText";
import { Button } from "../ui/kit/Button";
import { ScrollEdge } from "../ui/scroll/ScrollEdge";
import { Sheet } from "../ui/sheet/Sheet";
import { useModal } from "../ui/sheet/use-modal";
import { playGoodSound } from "../ui/sound/cues";
import { readTrainerPrefs } from "../ui/state/trainers/trainer-prefs";
import { useBrandIcons } from "../ui/switches/switches";
import type { DayCountedMoment } from "./day-counted";
import { DAY_SCREEN_COPY } from "./moments/day-screen-copy";
import {
  type FirstWeekMomentInput,
  firstWeekMoment,
  HOME_WEEK,
  type TomorrowTrainer,
} from "./moments/first-week-moment";
import {
  type DayAction,
  type DayReminderState,
  trackDayAction,
  useDayReminderAsk,
} from "./moments/use-day-reminder-ask";
import "../ui/patterns/Ceremony.css";
import "../ui/patterns/Days.css";
import "./DayScreen.css";

/** The flame is seen dark for a moment before it lights. */
const LIGHT_MS = 450;
/** Who leaves earlier hasn't seen the scene. */
const SCENE_MS = 2800;
/** The bell rings once the rest has come to a stand. */
const BELL_DELAY_MS = 2600;

export interface DayScreenProps {
  model: DayCountedMoment;
  token: string | null;
  /** Null while the first week has no moment of its own. */
  momentFrom: FirstWeekMomentInput | null;
  onHome: () => void;
  onMore: () => void;
  /** Back to where the person was. */
  onClose: () => void;
}

/** A practice has made the day count: the streak grows, and tomorrow has a name. */
export function DayScreen({ model, token, momentFrom, onHome, onMore, onClose }: DayScreenProps) {
  // No input gives null at once. The schedule stands before the spread, so an input with a
  // schedule of its own would win.
  const moment = momentFrom && firstWeekMoment({ schedule: HOME_WEEK, ...momentFrom });
  // Passed as a function, so it is asked at mount and then kept. Were the answer to change midway,
  // the effect in `useLight` would run again and repeat the sound.
  const [animates] = useState(motionAllowed);
  const isLit = useLight(animates);
  // Hooks have to be called on every render, so the absence of a moment is passed as a flag
  // instead of skipping the call.
  const reminder = useDayReminderAsk(token, moment !== null);
  // The heading takes the focus on opening, so it is read out first. Its `tabIndex` of -1 lets it
  // be focused by code without becoming a stop for the Tab key.
  const panel = useModal(onClose, "h2");
  const titleId = useId();
  useSceneReport(moment !== null);

  // Reports before going, since `go` may take the screen away, and reports nothing outside the
  // first week's moment. `onClose` doesn't pass through here, so closing isn't counted as one of
  // these actions.
  function leave(action: DayAction, go: () => void) {
    if (moment) trackDayAction(action);
    go();
  }

  const reminderLine = reminderText(reminder.state);
  // In these three states the gold button asks for the reminder; in any other it leads home.
  // "soft" is among them so that the button doesn't change behind the open sheet, where the person
  // may still say no.
  const isAsking = ["ask", "busy", "soft"].includes(reminder.state.kind);
  const tomorrow = moment?.tomorrow;
  return (
    <section
      ref={panel}
      className={classNames(
        "sv-ceremony sv-day-screen",
        animates && "is-animated",
        isLit && "is-lit",
      )}
      role="dialog"
      aria-modal="true"
      aria-labelledby={titleId}
      data-edge-swipe="layer"
    >
      <div className="sv-day-screen__scene">
        <ScrollEdge layer />
        <div className="sv-ceremony-light">
          <Flame delay={animates ? LIGHT_MS : 0} />
          {isLit && animates && <RewardBurst seed={model.to} />}
        </div>
        <h2 id={titleId} tabIndex={-1}>
          <span className="sv-day-screen__number" data-from={model.from}>
            <span>{model.to}</span>
          </span>{" "}
          {DAY_SCREEN_COPY.streak(model.to)}
        </h2>
        <p>
          <BoundText text={DAY_SCREEN_COPY.counted(model.nextDay)} />
        </p>
        <Week days={model.week} hasStamp={moment !== null} />
        {tomorrow && (
          <Tomorrow
            trainer={tomorrow}
            reminder={reminderLine}
            onClick={() => leave("tomorrow", onHome)}
          />
        )}
        {!tomorrow && reminderLine && <ReminderNote text={reminderLine} />}
        {!tomorrow && <Goal model={model} />}
      </div>

      <div className="sv-day-screen__actions">
        {isAsking ? (
          <Button
            variant="gold"
            size="lg"
            full
            loading={reminder.state.kind === "busy"}
            iconSlot={<ReminderBellArt size={26} delay={animates ? BELL_DELAY_MS : 0} />}
            onClick={reminder.remind}
          >
            {DAY_SCREEN_COPY.remind}
          </Button>
        ) : (
          <Button variant="gold" size="lg" full onClick={() => leave("home", onHome)}>
            {DAY_SCREEN_COPY.home}
          </Button>
        )}
        <Button variant="ghost" size="lg" full onClick={() => leave("more", onMore)}>
          {DAY_SCREEN_COPY.more}
        </Button>
      </div>

      <Sheet
        open={reminder.state.kind === "soft"}
        title={PUSH_SOFT_ASK_COPY.title}
        onClose={reminder.cancelSoft}
        footer={
          <div className="sv-day-screen__answers">
            <Button size="lg" full onClick={reminder.confirmSoft}>
              {PUSH_SOFT_ASK_COPY.yes}
            </Button>
            <Button variant="ghost" size="lg" full onClick={reminder.cancelSoft}>
              {PUSH_SOFT_ASK_COPY.no}
            </Button>
          </div>
        }
      >
        <p>{PUSH_SOFT_ASK_COPY.text}</p>
      </Sheet>
    </section>
  );
}

function Flame({ delay }: { delay: number }) {
  // The delay matters to the brand icon alone; the picture used without brand icons has no
  // lighting of its own.
  if (useBrandIcons()) return <BrandIcon id="streak-halo" size={96} delay={delay} />;
  const src = resolveArtFallback("/trainers/v5/streak-flame.webp");
  return <img className="sv-day-screen__flame" src={src} width={84} height={84} alt="" />;
}

function Week({ days, hasStamp }: { days: DayCountedMoment["week"]; hasStamp: boolean }) {
  // The mark is hidden from screen readers, and a visually hidden text says the same in words,
  // also for days that don't count. The stamp goes to today in a first-week moment; other
  // practised days get a plain tick. Labels serve as keys, so they must not repeat within the
  // week.
  return (
    <ul className="sv-days" aria-label={DAY_SCREEN_COPY.week}>
      {days.map(({ label, practiced, today }) => (
        <li
          key={label}
          className={classNames(practiced && "is-done", today && "is-today") || undefined}
        >
          {label}
          <b aria-hidden="true">
            {practiced && (today && hasStamp ? <DayStampArt /> : <Icon name="check" />)}
          </b>
          <span className="sv-sr-only">
            {practiced ? DAY_SCREEN_COPY.dayCounted : DAY_SCREEN_COPY.dayNotCounted}
          </span>
        </li>
      ))}
    </ul>
  );
}

interface TomorrowProps {
  trainer: TomorrowTrainer;
  /**
   * Null while there is no hour to speak of; the card then leaves the line out.
   */
  reminder: string | null;
  onClick: () => void;
}

function Tomorrow({ trainer, reminder, onClick }: TomorrowProps) {
  const { key, title, sub, hue } = trainer;
  const art = resolveArtFallback(`/trainers/mascot-v1/${hue}.webp`);
  return (
    <button
      type="button"
      className="sv-day-screen__card"
      data-trainer={key}
      data-hue={hue}
      onClick={onClick}
    >
      <img src={art} width={64} height={64} alt="" />
      <span>
        <b>{DAY_SCREEN_COPY.tomorrow(title)}</b>
        <small>{sub}</small>
        {reminder && <ReminderNote text={reminder} />}
      </span>
    </button>
  );
}

/**
 * Made of a span because it also sits inside the button of `Tomorrow`, where a `div` would not be
 * valid HTML.
 */
const ReminderNote = ({ text }: { text: string }) => (
  <span className="sv-day-screen__reminder">
    <ReminderBellArt size={20} />
    {text}
  </span>
);

/**
 * `goalMet` picks the card's style here, while both texts are chosen by the copy from the whole
 * model.
 */
const Goal = ({ model }: { model: DayCountedMoment }) => (
  <div className={`sv-day-screen__card is-${model.goalMet ? "met" : "open"}`}>
    <img
      src={resolveArtFallback("/communications/mascot-v2/streak_week.jpg")}
      width={64}
      height={48}
      alt=""
    />
    <span>
      <b>{DAY_SCREEN_COPY.goal(model)}</b>
      <small>{DAY_SCREEN_COPY.goalNote(model)}</small>
    </span>
  </div>
);

/**
 * Two states have an hour to name: "set" is a reminder just switched on ("Напомню завтра в
 * 18:00"), "on" one that was there before ("Напомню в 20:00"). The rest give null, and no line is
 * drawn.
 */
function reminderText(state: DayReminderState): string | null {
  if (state.kind === "set") return DAY_SCREEN_COPY.reminderSet(state.hour);
  return state.kind === "on" ? DAY_SCREEN_COPY.reminderOn(state.hour) : null;
}

/** Whether the flame burns. Its lighting is heard and felt. */
function useLight(animates: boolean): boolean {
  // Without motion the flame burns from the first render, so no dark frame is seen.
  const [isLit, setLit] = useState(!animates);
  useEffect(() => {
    const light = () => {
      setLit(true);
      hapticNotify("success");
      playGoodSound(readTrainerPrefs().soundEnabled);
    };
    // The flame is lit already, but the touch and the sound still have to come, so `light` runs at
    // once and there is no timer to clear.
    if (!animates) {
      light();
      return undefined;
    }
    const timer = setTimeout(light, LIGHT_MS);
    // Whoever leaves within the 450 ms gets neither the touch nor the sound from a screen that is
    // gone.
    return () => clearTimeout(timer);
  }, [animates]);
  return isLit;
}

/** How long the scene was looked at. */
function useSceneReport(isWanted: boolean) {
  useEffect(() => {
    if (!isWanted) return undefined;
    // `performance.now` only moves forward, so a change of the device's clock can't spoil the
    // length.
    const openedAt = performance.now();
    // The cleanup does the reporting, so one event is sent as the screen goes, whichever way it
    // was left. The time is rounded before it is compared: 1500 ms counts as skipped, 2800 ms does
    // not.
    return () => {
      const ms = Math.round(performance.now() - openedAt);
      track("moment_view", { moment: "day_counted", skipped: ms < SCENE_MS, ms });
    };
  }, [isWanted]);
}
