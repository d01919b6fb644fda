/*
 * Converts the score once with `shownScore` and takes the band, the scale and the spoken sentence
 * from that number, so they agree. With `animate` only the large figure counts up from 0;
 * everything else shows the final score from the start. Below come those speech figures that are
 * known.
 */
import { useEffect, useState } from "react";
import { TARGET_SCORE } from "../../api/trainers/trainer-constants";
import { pluralRu, wordsNoun } from "../../core/plural-ru";
import { countUp } from "../../ui/kit/count-up";
import { shownScore } from "../../voice/feedback/criteria";
import { resultBandKey, resultBandLabel } from "../frame/result-band";
import type { resultStats } from "./result-stats";
import "../../ui/patterns/Stats.css";
import "./V3Hero.css";

interface V3HeroProps {
  score: number;
  /** The analysis in one sentence. */
  line: string | null;
  stats: ReturnType<typeof resultStats>;
  meta: string | null;
  animate: boolean;
}

/** The score, large, on its way to "good", and how one spoke in figures. */
export function V3Hero({ score, line, stats, meta, animate }: V3HeroProps) {
  const shown = shownScore(score);
  // Starts at 0 when animated, so the final score doesn't flash before the count begins.
  const [counted, setCounted] = useState(animate ? 0 : shown);
  // What `countUp` returns goes to React as the cleanup, which runs before a new count and on
  // unmounting. A changed score counts from 0 again.
  useEffect(
    () => (animate ? countUp({ from: 0, to: shown, onUpdate: setCounted }) : undefined),
    [animate, shown],
  );
  // An unknown figure is dropped, but a known 0 stays: no fillers reads as "0". The `?? 0` in the
  // captions only serves figures that the filter then removes. Captions are also the keys below,
  // so they must differ.
  const figures = [
    {
      value: stats?.wordsPerMinute ?? null,
      caption: `${wordsNoun(stats?.wordsPerMinute ?? 0)} в минуту`,
    },
    { value: stats?.fillers ?? null, caption: "«э-э», «ну» и похожие" },
    {
      value: stats?.longPauses ?? null,
      caption: `${pluralRu(stats?.longPauses ?? 0, "пауза", "паузы", "пауз")} от 2 с`,
    },
  ].filter(({ value }) => value !== null);

  // Without animation the figure is read from `shown`, because `counted` would keep the first
  // score after a change. The counting figure is hidden from screen readers, which get one
  // sentence with the final score instead.
  return (
    <div className={`sv-v3-hero is-${resultBandKey(shown)}`}>
      <div className="sv-v3-hero__score">
        <p aria-hidden="true">
          <b>{animate ? counted : shown}</b> <small className="sv-v3-hero__of">из 100</small>
        </p>
        <div>
          <p className="sv-v3-hero__band">{resultBandLabel(shown)}</p>
          {line && <p className="sv-v3-hero__line">{line}</p>}
        </div>
      </div>
      <p className="sv-sr-only">
        Общий балл {shown} из 100, хорошо — от {TARGET_SCORE}
      </p>
      <div className="sv-v3-hero__scale" aria-hidden="true">
        <div>
          <i style={{ width: `${shown}%` }} />
          <span style={{ left: `${TARGET_SCORE}%` }} />
        </div>
        <p>
          <small>0</small>
          <small style={{ left: `${TARGET_SCORE}%` }}>хорошо — от {TARGET_SCORE}</small>
          <small>100</small>
        </p>
      </div>
      {figures.length > 0 && (
        <div className="sv-stats">
          {figures.map(({ value, caption }) => (
            <div key={caption}>
              <b>{value}</b>
              <small>{caption}</small>
            </div>
          ))}
        </div>
      )}
      {meta && <p className="sv-v3-hero__meta">{meta}</p>}
    </div>
  );
}
