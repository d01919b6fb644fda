/*
 * Draws one labelled section with the criteria card, an optional trend and a history preview, plus
 * two sheets: the explanation and the whole history. The shared hook supplies the view, the
 * skeleton flag and the row handler, and two inner functions pick what stands in each place. The
 * criteria list keeps a state of its own, which adds a class once enough of the list is on screen.
 */
import { memo, useEffect, useId, useRef, useState } from "react";
import { motionAllowed } from "../../../core/device/motion";
import { signedDeltaText } from "../../../core/numbers-ru";
import { classNames } from "../../../ui/class-names";
import { Chapter } from "../../../ui/kit/Chapter";
import { Sheet } from "../../../ui/sheet/Sheet";
import { FillBar } from "../../FillBar";
import type { CriteriaProfile } from "../../history/criteria-profile";
import { PracticeHistoryList } from "../../history/PracticeHistoryList";
import { HubErrorRow } from "../../loading/HubErrorRow";
import { HUB_HISTORY_PREVIEW, type LowerBlockProps } from "./lower-block";
import {
  BlockSkeleton,
  EmptyHistory,
  HowLink,
  HowSheet,
  StaleHistoryRow,
  useLowerBlock,
} from "./lower-parts";
import { PracticeDynamicsTrend } from "./PracticeDynamicsTrend";
import { deltaClass } from "./skills";
import "./PracticeVoice.css";

/** How the classic practice tab ends: the five criteria, their trend, and the history. */
export const PracticeVoice = memo(function PracticeVoice(props: LowerBlockProps) {
  const { accessToken, profile, rows, showTrend, onRetry } = props;
  const block = useLowerBlock(props);
  const [isHowOpen, setHowOpen] = useState(false);
  const titleId = useId();
  // An error view replaces the whole section, sheets included, while staleError keeps the section
  // and adds a row above the history.
  if (block.view === "error") {
    return <HubErrorRow text="Не удалось загрузить «Ваш голос»" onRetry={onRetry} />;
  }

  // The skeleton is asked about first, so a profile that is already here still waits for it, and
  // both halves swap at the same moment.
  function criteria() {
    if (block.showsSkeleton) return <BlockSkeleton shape="chart" onStart={block.onSkeletonStart} />;
    if (profile) return <PracticeVoiceCriteria profile={profile} />;
    return <p className="sv-small">Критерии появятся после первого разбора с AI.</p>;
  }

  function history() {
    if (block.showsSkeleton) return <BlockSkeleton shape="list" onStart={block.onSkeletonStart} />;
    if (block.view === "empty") return <EmptyHistory />;
    // With 12 rows the page shows the first 5, the link's label counts 12, and the sheet lists all
    // 12. With 5 or fewer the link is left out, as the sheet would add nothing.
    const first = rows.slice(0, HUB_HISTORY_PREVIEW);
    return <PracticeHistoryList rows={first} motion onOpen={block.openRow} />;
  }

  const showAll = {
    label: `Вся история · ${rows.length}`,
    onPress: () => block.setWholeOpen(true),
  };
  return (
    <section className={classNames("sv-hub-chapters", block.reveal)} aria-labelledby={titleId}>
      <div className="sv-hub-stack">
        <div className="sv-card sv-practice-voice">
          <h2 id={titleId} className="sv-heading">
            Ваш голос
          </h2>
          {criteria()}
          <HowLink onPress={() => setHowOpen(true)} />
        </div>
        {showTrend && (
          <PracticeDynamicsTrend accessToken={accessToken} scope="all" showScope={false} />
        )}
      </div>
      <Chapter title="История" action={rows.length > HUB_HISTORY_PREVIEW ? showAll : undefined}>
        <div className="sv-hub-stack">
          {block.staleError && <StaleHistoryRow onRetry={onRetry} />}
          {history()}
        </div>
      </Chapter>
      <HowSheet open={isHowOpen} onClose={() => setHowOpen(false)} />
      <Sheet open={block.isWholeOpen} title="Вся история" onClose={() => block.setWholeOpen(false)}>
        <PracticeHistoryList rows={rows} motion={false} onOpen={block.openRow} />
      </Sheet>
    </section>
  );
});

function PracticeVoiceCriteria({ profile }: { profile: CriteriaProfile }) {
  const [list, isFilled] = useFilledInView();
  return (
    <ul
      ref={list}
      className={classNames("sv-skills sv-practice-voice__criteria", isFilled && "is-filled")}
      aria-label={profile.period === "30d" ? "Критерии за 30 дней" : "Критерии по всем разборам"}
    >
      {profile.criteria.map(({ key, label, score, delta, weakest }) => (
        <li key={key} className={classNames("sv-skill", weakest && "is-weak")}>
          {label}
          <FillBar share={score / 100} scored still />
          <b>{score}</b>
          {delta !== null && (
            <small className={deltaClass(delta)}>
              <span className="sv-sr-only">изменение за 30 дней </span>
              {signedDeltaText(delta)}
            </small>
          )}
        </li>
      ))}
    </ul>
  );
}

/**
 * A list 200 pixels high counts as seen when 60 of them are in view.
 */
const SEEN_SHARE = 0.3;

/** Bars wait with growing until somebody can see it. */
function useFilledInView() {
  const list = useRef<HTMLUListElement>(null);
  // Where motion is not allowed the list starts filled, and the effect below then returns before
  // it makes an observer.
  const [isFilled, setFilled] = useState(() => !motionAllowed());
  useEffect(() => {
    if (isFilled || !list.current) return undefined;
    let frame = 0;
    const watcher = new IntersectionObserver(
      (entries) => {
        // The observer also reports once right after observe, whatever the position, so a list
        // still below the screen must be turned away here.
        if (!entries.some(({ intersectionRatio }) => intersectionRatio >= SEEN_SHARE)) return;
        // Once is enough: scrolling away and back does not empty the bars or grow them again.
        watcher.disconnect();
        frame = requestAnimationFrame(() => setFilled(true));
      },
      { threshold: SEEN_SHARE },
    );
    watcher.observe(list.current);
    // Without this, a frame asked for just before an unmount would still try to set state.
    // Cancelling frame 0, when none was asked for, does nothing.
    return () => {
      watcher.disconnect();
      cancelAnimationFrame(frame);
    };
  }, [isFilled]);
  // As const keeps the pair a tuple, so that the caller's two names get their own types.
  return [list, isFilled] as const;
}
