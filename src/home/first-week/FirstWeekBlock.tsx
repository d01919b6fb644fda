/*
 * Lays out the first week on home in one of two ways: a large card with the full list in a sheet,
 * or the list and its cards straight on the page. Both layouts get the same week model and the
 * same messenger asks, and share the compare rows, the home screen tip and the reminder tip. The
 * block decides only what stands where; starting a step, opening the practice tab and asking the
 * messenger go back out through callbacks. The one piece of state kept here is whether the sheet
 * is open.
 */
import { type ReactNode, useState } from "react";
import type { PracticeProgress } from "../../api/schemas/progress";
import { Button } from "../../ui/kit/Button";
import { VOICE_COMPARE_COPY, type VoiceCompareHome } from "../moments/voice-compare";
import { FIRST_WEEK_COPY, FIRST_WEEK_D2_COPY } from "./copy";
import { FirstWeekDayCard } from "./FirstWeekDayCard";
import { FirstWeekSheet } from "./FirstWeekSheet";
import { FirstWeekStartButton } from "./FirstWeekStartButton";
import { FirstWeekStepList } from "./FirstWeekStepList";
import { FirstWeekUnlocks, type Unlocks } from "./FirstWeekUnlocks";
import { FirstWeekWowCard } from "./FirstWeekWowCard";
import type { FirstWeekModel, FirstWeekStep } from "./first-week";
import { FirstWeekHomeScreenTip, FirstWeekReminderTip, HomeTipRow } from "./tips";
import type { RemindState } from "./wow-state";
import "./FirstWeekBlock.css";

/** What home asks in the messenger during the first days. */
export interface FirstWeekTelegramAsks {
  /** Home can be put on the phone's own screen. */
  homeScreen: boolean;
  onAddHomeScreen: () => void;
  /**
   * An empty value hides the reminder altogether. "ask" and "busy" can be shown by the large
   * card's button; the other values are left to the tip.
   */
  remind: RemindState;
  /** When the reminder would come, or comes. */
  remindHour?: number;
  onRemind: () => void;
}

export interface FirstWeekBlockProps {
  week: FirstWeekModel;
  unlocks: Unlocks;
  telegram: FirstWeekTelegramAsks;
  /**
   * Gets the whole step, so the caller can tell which practice to open.
   */
  onStart: (step: FirstWeekStep) => void;
  /** The practice tab. */
  onMore: () => void;
  /** Another card that matters today. */
  extra: ReactNode;
  /** Something more can be tried today. */
  tryToday: boolean;
  /**
   * Null draws no compare row and no note. "need_second" and "ready" each draw a row, and "done"
   * becomes a note beside the list.
   */
  compare: VoiceCompareHome | null;
  /** The large card in place of the list. */
  wow: boolean;
  /**
   * Used by the large card only; with null it counts the days of the first week instead.
   */
  goal: Pick<PracticeProgress["week"], "practicedDays" | "goalDays"> | null;
}

/** What to do today, for whoever is in the first seven days of practice. */
export const FirstWeekBlock = ({ wow, ...block }: FirstWeekBlockProps) => (
  <div className="sv-first-week" data-week-day={block.week.day}>
    {wow ? <WowBlock {...block} /> : <ClassicBlock {...block} />}
  </div>
);

/**
 * The layout is already chosen by then, so neither layout sees wow.
 */
type BlockProps = Omit<FirstWeekBlockProps, "wow">;

/**
 * Gives false for null or any other kind. The list relies on that to fall back to its own note,
 * and the sheet to leave the paragraph out.
 */
const compareNote = (compare: VoiceCompareHome | null) =>
  compare?.kind === "done" && <span data-voice-compare="done">{VOICE_COMPARE_COPY.done}</span>;

/**
 * The names taken out here are used by the rows around the card. The rest, which are onStart,
 * onMore, tryToday and goal, travel on to the card through the spread, so a new block prop reaches
 * it too unless it is named here.
 */
function WowBlock({ week, unlocks, telegram, extra, compare, ...card }: BlockProps) {
  const [isOpen, setOpen] = useState(false);
  // Keeps the question from being asked twice. After practice with remind at "ask", the card's own
  // button may ask, so the tip is left out; before practice the same "ask" goes to the tip. "busy"
  // is included so that the tip does not appear while the request from the card is running.
  const cardAsks = week.practicedToday && (telegram.remind === "ask" || telegram.remind === "busy");
  return (
    <>
      <FirstWeekWowCard
        week={week}
        telegram={telegram}
        onOpenWeek={() => setOpen(true)}
        {...card}
      />
      <CompareTip compare={compare} kind="need_second" />
      <CompareTip compare={compare} kind="ready" />
      {extra}
      {telegram.homeScreen && <FirstWeekHomeScreenTip week={week} telegram={telegram} />}
      {telegram.remind && !cardAsks && <FirstWeekReminderTip week={week} telegram={telegram} />}
      <FirstWeekSheet
        open={isOpen}
        week={week}
        unlocks={unlocks}
        note={compareNote(compare)}
        onClose={() => setOpen(false)}
      />
    </>
  );
}

/**
 * Here the reminder is always a tip, since no card in this layout asks for it. The main button
 * depends on the day: before practice it starts today's step in its place on the page, and after
 * practice it offers more.
 */
function ClassicBlock({
  week,
  unlocks,
  telegram,
  onStart,
  onMore,
  extra,
  tryToday,
  compare,
}: BlockProps) {
  return (
    <>
      <CompareTip compare={compare} kind="need_second" />
      <FirstWeekDayCard week={week} />
      <CompareTip compare={compare} kind="ready" />
      {extra}
      <FirstWeekStepList week={week} note={compareNote(compare)} />
      <FirstWeekUnlocks unlocks={unlocks} d2={week.d2} />
      {week.practicedToday ? (
        <MoreButton week={week} tryToday={tryToday} onStart={onStart} onMore={onMore} />
      ) : (
        <FirstWeekStartButton week={week} onStart={onStart} inline />
      )}
      {telegram.homeScreen && <FirstWeekHomeScreenTip week={week} telegram={telegram} />}
      {telegram.remind && <FirstWeekReminderTip week={week} telegram={telegram} />}
    </>
  );
}

/**
 * The button for a day that already counts: one more try at today's step, or the practice tab.
 */
function MoreButton({
  week: { d2, today },
  tryToday,
  onStart,
  onMore,
}: Pick<BlockProps, "week" | "tryToday" | "onStart" | "onMore">) {
  // Both are needed: without d2 the button leads to the practice tab even when tryToday is true.
  const isTry = d2 && tryToday;
  // Worked out every time but shown only when isTry holds. The first minute has a label of its
  // own, as it is a recording and not a trainer to name.
  const tryLabel =
    today.target.kind === "first_minute"
      ? "Записать первую минуту"
      : FIRST_WEEK_D2_COPY.ctaTry(today.title);
  return (
    <Button variant="secondary" size="lg" full onClick={isTry ? () => onStart(today) : onMore}>
      {isTry ? tryLabel : FIRST_WEEK_COPY.ctaMore}
    </Button>
  );
}

/** The first and the latest minute can be compared, or one of them is missing. */
function CompareTip({
  compare,
  kind,
}: {
  compare: VoiceCompareHome | null;
  kind: "ready" | "need_second";
}) {
  // A layout places this row once for each kind, at different spots, and this check lets at most
  // one of them draw. A null compare matches neither kind.
  if (compare?.kind !== kind) return null;
  // Tested on compare.kind and not on the kind prop, so that TypeScript knows which of open and
  // record exists below.
  const isReady = compare.kind === "ready";
  return (
    <HomeTipRow
      art="/achievements/mascot-v1/progress_heard.webp"
      title={isReady ? VOICE_COMPARE_COPY.rowTitle : VOICE_COMPARE_COPY.needTitle}
      sub={isReady ? VOICE_COMPARE_COPY.rowSub : VOICE_COMPARE_COPY.needSub}
      action={
        <span data-voice-compare={isReady ? "open" : undefined}>
          <Button size="sm" variant="secondary" onClick={isReady ? compare.open : compare.record}>
            {isReady ? VOICE_COMPARE_COPY.rowCta : VOICE_COMPARE_COPY.needCta}
          </Button>
        </span>
      }
    />
  );
}
