/*
 * Sums up a tall tale told against the clock: how many phrases came in time, how fast, and what
 * each one was. The summary supplies the totals for the hero, the focus and the row texts, while
 * the results supply the strip of turns and the phrase list. Both of these are built once, then go
 * into rows when unified or into the frame's children and details when not.
 */
import { formatSecondsRu } from "../../../core/numbers-ru";
import { useResultsUnified } from "../../../ui/switches/trainer-looks";
import { storyFocusFeedback } from "../../../voice/feedback/trainer-focus";
import { ResultV2 } from "../../frame/ResultV2";
import { StatHero } from "../../frame/StatHero";
import { useMotionAtMount } from "../../frame/use-motion-at-mount";
import { ResultLevelSlot } from "../../ResultLevel";
import type { StoryResultProps } from "./props";
import "./drills.css";
import "./StoryResultV2.css";

/** The end of a tall tale, told phrase by phrase. */
export function StoryResultV2({
  summary,
  verdict,
  results,
  onAgain,
  onBack,
  accessToken = null,
}: StoryResultProps) {
  const isUnified = useResultsUnified();
  const animate = useMotionAtMount();
  const { said, total, averageSec } = summary;
  // Compared with null, so an average of 0 would still be formatted. Null leaves out both the
  // hero's meta and the « · » part of the row summary.
  const average = averageSec === null ? null : `в среднем ${formatSecondsRu(averageSec)}`;
  // The strip is hidden from screen readers, which is why the row body repeats the count as a
  // sentence after it.
  const turns = <Turns results={results} />;
  // Also carries the verdict's note; the hero shows just its title.
  const details = <Phrases {...{ summary, verdict, results }} />;

  // With said 7 and total 10, the hero reads 7 «из 10» and the row «7 из 10 вовремя», followed by
  // the average if there is one.
  return (
    <ResultV2
      hue="erudition"
      heading="Итог небылицы"
      rows={
        isUnified
          ? [
              {
                slot: "numbers",
                title: "Фразы",
                summary: `${said} из ${total} вовремя${average ? ` · ${average}` : ""}`,
                body: (
                  <>
                    {turns}
                    <p>{`${said} из ${total} фраз вовремя`}</p>
                  </>
                ),
              },
              {
                slot: "details",
                title: "Подробнее",
                summary: "Время каждой фразы",
                body: details,
              },
            ]
          : undefined
      }
      hero={
        <StatHero
          value={said}
          of={`из ${total}`}
          caption="фраз вы произнесли вовремя"
          verdict={verdict.title}
          meta={average && `${average} на фразу`}
          animate={animate}
        />
      }
      focus={storyFocusFeedback(summary)}
      primary={{ label: "Ещё раз", icon: "again", onClick: onAgain }}
      links={[{ label: "К режимам", onClick: onBack }]}
      detailsLabel="Подробнее"
      details={isUnified ? null : details}
      animate={animate}
      level={<ResultLevelSlot accessToken={accessToken} trainer="erudition" />}
    >
      {!isUnified && turns}
    </ResultV2>
  );
}

/**
 * A null spentSec marks a phrase that was not told in time and leaves its mark unlit; a time of 0
 * would still light it. The key is the phrase's own index field, not its position in the array.
 */
const Turns = ({ results }: Pick<StoryResultProps, "results">) => (
  <div className="sv-story-turns" aria-hidden="true">
    {results.map(({ index, spentSec }) => (
      <i key={index} className={spentSec === null ? undefined : "is-lit"} />
    ))}
  </div>
);

/**
 * The sentence on times needs both the average and the best, so one missing value drops it whole.
 * Missed phrases stay in the list with «не успел» in place of a time, which keeps the tale
 * readable in order and the numbering unbroken.
 */
const Phrases = ({
  summary: { averageSec, bestSec },
  verdict,
  results,
}: Pick<StoryResultProps, "summary" | "verdict" | "results">) => (
  <div className="sv-drill-details">
    <p className="rv2__summary">{verdict.note}</p>
    {averageSec !== null && bestSec !== null && (
      <p>
        {`Среднее время — ${formatSecondsRu(averageSec)}, самая быстрая фраза — ${formatSecondsRu(bestSec)}.`}
      </p>
    )}
    <ol className="sv-story-phrases">
      {results.map(({ index, letter, fragment, spentSec }) => (
        <li key={index} className={spentSec === null ? "is-missed" : undefined}>
          <b>{letter}</b>
          <span>{fragment}</span>
          <small>{spentSec === null ? "не успел" : formatSecondsRu(spentSec)}</small>
        </li>
      ))}
    </ol>
  </div>
);
