/*
 * Shows what the day's warm-up gave, provided the summary has a day to show. One set of nodes and
 * actions is prepared, then either rowsOf turns them into rows or the frame takes them as
 * children, aside, details and links. actionsOf picks the main button by whether the voice was
 * measured, and the share state sets both the share label and the failure notice.
 */
import type { ReactNode } from "react";
import { BoundText } from "../../../ui/kit/BoundText";
import { useResultsUnified } from "../../../ui/switches/trainer-looks";
import { warmupFocusFeedback } from "../../../voice/feedback/trainer-focus";
import type { ResultAction, ResultFrameProps } from "../../frame/props";
import { ResultV2 } from "../../frame/ResultV2";
import { StatHero } from "../../frame/StatHero";
import { useMotionAtMount } from "../../frame/use-motion-at-mount";
import { ResultLevelSlot } from "../../ResultLevel";
import { DayStats, WarmupCourse, WarmupHistory } from "../../VoiceWarmupDay";
import {
  breathCyclesLine,
  firstBreathHint,
  formatDecimal,
  formatPercent,
  isUnmeasured,
  semitoneWord,
  streakLine,
  VOICE_SHARE_LABELS,
} from "../../voice-warmup-words";
import type { ShownWarmupDay, VoiceResultProps } from "./props";
import "../../../ui/kit/Card.css";
import "../../../ui/patterns/Notice.css";
import "./drills.css";

/** What today's warm-up did for the voice. */
export function VoiceResultV2(props: VoiceResultProps) {
  // With no day the falsy value is returned and nothing is drawn. The check lives here, apart from
  // WarmupResult, so that the hooks there run without a condition before them.
  const { today } = props.summary;
  return today && <WarmupResult {...props} today={today} />;
}

/**
 * Adds today as a value that is surely present, so the helpers below read its fields without
 * checking.
 */
interface WarmupResultProps extends VoiceResultProps {
  today: ShownWarmupDay;
}

function WarmupResult(props: WarmupResultProps) {
  const { summary, today, reflection, shareState, onShare, accessToken = null } = props;
  const isUnified = useResultsUnified();
  const animate = useMotionAtMount();
  const stats = <DayStats today={today} yesterday={summary.yesterday} />;
  const course = <CourseAndHistory {...props} />;
  // One object for both looks: rowsOf makes a row of it, actionsOf a link. The label follows
  // shareState, so it changes in either place.
  const share: ResultAction = {
    label: VOICE_SHARE_LABELS[shareState],
    onClick: onShare,
  };
  const breathHint = firstBreathHint(today.breathingCycles);
  // Feeds the alert in the footer, which can stand beside the breathing hint or alone.
  const hasFailed = shareState === "failed";

  // When unified, actionsOf gets false for the share, since the share row already offers it. The
  // hero's verdict falls back to «Разминка засчитана» when streakLine gives null or undefined.
  return (
    <ResultV2
      hue="voice-warmup"
      heading="Итог разминки"
      rows={isUnified ? rowsOf(props, { stats, course, share }) : undefined}
      hero={
        <StatHero
          caption={isUnmeasured(today) ? "Разминка без измерений голоса" : "Разминка готова"}
          verdict={streakLine(summary.streakDays) ?? "Разминка засчитана"}
          animate={animate}
        />
      }
      focus={warmupFocusFeedback(summary)}
      aside={!isUnified && reflection}
      {...actionsOf(props, !isUnified && share)}
      footer={
        (breathHint || hasFailed) && (
          <>
            {breathHint && (
              <p className="rv2__hint">
                <BoundText text={breathHint} />
              </p>
            )}
            {hasFailed && (
              <p className="sv-notice is-error" role="alert">
                Не удалось поделиться. Попробуйте ещё раз.
              </p>
            )}
          </>
        )
      }
      detailsLabel="Курс и история"
      details={!isUnified && course}
      sound
      autoFocus
      animate={animate}
      level={<ResultLevelSlot accessToken={accessToken} trainer="voice_warmup" />}
    >
      {!isUnified && stats}
    </ResultV2>
  );
}

/** Without measures, the warm-up is worth repeating at once. */
function actionsOf(
  { today, onDone, onRepeat, onChangeMode }: WarmupResultProps,
  share: ResultAction | false,
): Pick<ResultFrameProps, "primary" | "links"> {
  // Present in both outcomes, as the main button or as the first link, so the person can finish
  // either way.
  const done = { label: "Готово", onClick: onDone };
  // Entries may be undefined or false here, when the mode cannot be changed or the share is
  // already a row.
  const more = [onChangeMode && { label: "Сменить формат", onClick: onChangeMode }, share];
  // Both conditions are needed: an unmeasured day without onRepeat falls through and keeps
  // «Готово» as the main button.
  if (onRepeat && isUnmeasured(today)) {
    return {
      primary: { label: "Повторить с микрофоном", onClick: onRepeat },
      links: [done, ...more],
    };
  }
  const repeat = onRepeat && { label: "Повторить разминку", onClick: onRepeat };
  // A measured day with both callbacks, outside the unified look, gives «Готово» as primary and
  // then repeat, change of format and share as links.
  return { primary: done, links: [repeat, ...more] };
}

/**
 * Called for the unified look alone, with the nodes its caller has already built, so the content
 * matches what the other look shows.
 */
function rowsOf(
  { today, summary, reflection }: WarmupResultProps,
  { stats, course, share }: { stats: ReactNode; course: ReactNode; share: ResultAction },
): ResultFrameProps["rows"] {
  const { rangeSemitones, steadinessPercent, breathingCycles } = today;
  // The first two are template strings with fixed text in them and so are never empty; the filter
  // below can drop just the line on breathing.
  const figures = [
    `${formatDecimal(rangeSemitones)} ${semitoneWord(rangeSemitones)}`,
    `${formatPercent(steadinessPercent)} ровность`,
    breathCyclesLine(breathingCycles),
  ];
  // Boolean() turns an empty reflection, such as null or an empty string, into a plain false
  // entry, so no row without a body is described. The share row has an action in place of a body.
  return [
    {
      slot: "numbers",
      title: "Итог дня",
      summary: figures.filter(Boolean).join(" · "),
      body: stats,
    },
    Boolean(reflection) && {
      slot: "feel",
      title: "Как ощущается голос?",
      summary: "Личное наблюдение",
      body: reflection,
    },
    {
      slot: "details",
      title: "Курс и история",
      summary: summary.history ? "«Ларимонт» · история за 30 дней" : "«Ларимонт»",
      body: course,
    },
    {
      slot: "share",
      title: share.label,
      summary: "Карточка с цифрами дня",
      onAction: share.onClick,
    },
  ];
}

/**
 * Tests the same history field as the row's summary in rowsOf, so «история за 30 дней» is promised
 * just when the history is drawn. The course is shown either way.
 */
const CourseAndHistory = ({ summary: { history }, onOpenCourses }: VoiceResultProps) => (
  <div className="sv-drill-details">
    <WarmupCourse onOpenCourses={onOpenCourses} />
    {history && <WarmupHistory history={history} />}
  </div>
);
