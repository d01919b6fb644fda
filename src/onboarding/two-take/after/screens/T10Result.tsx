/*
 * Lays out the analysis of one take from top to bottom: score, praise, transcript with its marks,
 * observations, the point of growth and a promise of what comes next. `view` feeds every part, and
 * a part with no data is left out together with its heading. The small components below are pure
 * pieces of this one page. They share Bar, which leaves the drawing to the stylesheet by way of
 * custom properties.
 */
import type { CSSProperties } from "react";
import { pluralRu } from "../../../../core/plural-ru";
import { inQuotes } from "../../../../core/quotes";
import { classNames } from "../../../../ui/class-names";
import { DetailChapter } from "../../../../ui/frames/DetailFrame";
import { BoundText } from "../../../../ui/kit/BoundText";
import { CountUp } from "../../../shared/CountUp";
import type { FirstRunPlatform } from "../../../shared/run-platform";
import { useMainAction } from "../../../shared/use-main-button";
import { T10Icon, T10Screen } from "../../chrome/T10Screen";
import { t10MarkSegments, t10ObservationRow, t10PraiseView } from "../model/rows";
import {
  isStrong,
  T10_BAND_LABELS,
  T10_TARGET_SCORE,
  type T10GrowthPoint,
  type T10TakeView,
  t10CriterionLabel,
} from "../model/take-view";
import { T10_AFTER_ART } from "./art";
import { T10MarkedText } from "./T10MarkedText";
import "../../../../ui/kit/Card.css";
import "../../../../ui/patterns/Stage.css";
import "./T10Result.css";

const TITLE = "Как вы звучите";
/**
 * Duration of the count in the score card; unlike the outcome screen, it sets no delay.
 */
const T10_RESULT_COUNT_MS = 900;
/**
 * The keys are matched with `view.band` to highlight one caption, so they must be the same as the
 * band names. Their order here is the order of the captions from left to right.
 */
const SCALE = {
  low: "есть куда расти",
  near: "почти у цели",
  in: `хорошо — от ${T10_TARGET_SCORE}`,
};

interface T10ResultProps {
  platform: FirstRunPlatform;
  /**
   * Besides stopping the score from counting, it keeps the marks in the transcript from lighting
   * up one by one.
   */
  still: boolean;
  view: T10TakeView;
  onContinue: () => void;
}

/** How take 1 sounded: its score, what is good already, and the one thing that gives most. */
export function T10Result({ platform, still, view, onContinue }: T10ResultProps) {
  const action = useMainAction(platform, { text: "Сказать сильнее", onClick: onContinue });
  // The legend under the transcript names just the kinds of mark that occur. One filler and one
  // strong word bring both entries, two strong words bring only the second, and no marks leave the
  // legend out, since `every` on an empty list would be true and `some` false.
  const { transcript, marks, observations, growth } = view;
  // Can be empty, and then the chapter goes with its heading. Its title and words are each
  // optional too.
  const praise = t10PraiseView(view);
  // Typed takes have no recording, so the heading of the transcript and the promise at the end
  // speak of writing and seeing instead of saying and hearing.
  const isWritten = view.input === "text";
  const again = isWritten
    ? "Напишете ещё раз и увидите разницу."
    : "Скажете ещё раз и услышите разницу.";

  return (
    <T10Screen
      name="result"
      className="sv-t10-staggered"
      label={TITLE}
      still={still}
      title={TITLE}
      action={action}
    >
      <ScoreCard view={view} still={still} />
      {praise && (
        <DetailChapter title="Что уже хорошо">
          <div className="sv-card sv-t10-beside sv-t10-praise">
            <T10Icon layers={T10_AFTER_ART.praise} />
            <div>
              {praise.title && <b>{praise.title}</b>}
              {praise.words && <p className="sv-small">{praise.words}</p>}
            </div>
          </div>
        </DetailChapter>
      )}
      {transcript && (
        <DetailChapter title={isWritten ? "Ваш текст" : "Ваша запись"}>
          <div className="sv-card">
            <p className="sv-transcript">
              <T10MarkedText segments={t10MarkSegments(transcript, marks)} lit={!still} />
            </p>
            {marks.length > 0 && (
              <p className="sv-legend sv-t10-legend" aria-hidden="true">
                {!marks.every(isStrong) && (
                  <span className="is-filler">
                    <i />
                    лишние слова
                  </span>
                )}
                {marks.some(isStrong) && (
                  <span>
                    <i />
                    сильные слова
                  </span>
                )}
              </p>
            )}
          </div>
        </DetailChapter>
      )}
      {observations.length > 0 && <Observations view={view} />}
      {growth && <Growth growth={growth} />}
      <div className="sv-t10-beside sv-t10-promise">
        <T10Icon layers={T10_AFTER_ART.compare} />
        <p>
          <BoundText text={`Сейчас покажем, как сказать сильнее — вашими словами. ${again}`} />
        </p>
      </div>
    </T10Screen>
  );
}

/**
 * A bare span whose look comes from the stylesheet: a score of 64 becomes `--share: 64%`. The goal
 * is passed every time, but only `has-goal` tells the bars that are meant to show it. `row` is the
 * place in a list, from 0, and lets the styles treat rows one after another. The score isn't
 * clamped here, so it should already lie between 0 and 100.
 */
const Bar = ({ score, row = 0, goal }: { score: number; row?: number; goal?: boolean }) => (
  <span
    className={classNames("sv-t10-bar", goal && "has-goal")}
    style={
      { "--share": `${score}%`, "--goal": `${T10_TARGET_SCORE}%`, "--row": row } as CSSProperties
    }
  />
);

/**
 * Gives the score three times: as a counting number, as a bar with its goal, and split into
 * criteria. The scale is hidden from screen readers because the number and the name of the band
 * above it already say the same. `--share` is set on the scale as well as in Bar, since custom
 * properties pass down to children only and the `i` beside the bar couldn't read it from there.
 */
const ScoreCard = ({ view, still }: Pick<T10ResultProps, "view" | "still">) => (
  <div className="sv-card sv-card-raised sv-t10-score">
    <div className="sv-stage sv-stage-side sv-t10-score__head" data-hue="impromptu">
      <b>
        <CountUp value={view.score} still={still} durationMs={T10_RESULT_COUNT_MS} />
      </b>{" "}
      <p>
        <small>{pluralRu(view.score, "балл", "балла", "баллов")} из 100</small>{" "}
        <strong className={`is-${view.band}`}>{T10_BAND_LABELS[view.band]}</strong>
      </p>
      <img src={T10_AFTER_ART.bridge} alt="" />
    </div>
    <div
      className="sv-t10-score__scale"
      style={{ "--share": `${view.score}%` } as CSSProperties}
      aria-hidden="true"
    >
      <div>
        <Bar score={view.score} goal />
        <i />
      </div>
      <p>
        {Object.entries(SCALE).map(([band, words]) => (
          <span key={band} className={band === view.band ? "is-here" : undefined}>
            {words}
          </span>
        ))}
      </p>
    </div>
    <ul>
      {view.criteria.map(({ key, label, score, weak }, row) => (
        <li key={key} className={classNames("sv-t10-criterion", weak && "is-weak")}>
          {label} <Bar score={score} row={row} /> <b>{score}</b>
        </li>
      ))}
    </ul>
  </div>
);

/**
 * Rendered only when there is something to list, so the chapter never stands empty.
 */
const Observations = ({ view }: { view: T10TakeView }) => (
  <DetailChapter title="Что заметили">
    <ul className="sv-card sv-t10-list sv-t10-noticed">
      {view.observations.map((observation) => {
        // The key does two jobs: it identifies the list item and picks the icon, so each kind of
        // observation needs an entry of the same name in T10_AFTER_ART. The whole view goes along
        // because a row is worked out from more than the observation itself.
        const { key, value, unit, note } = t10ObservationRow(view, observation);
        return (
          <li key={key} className="sv-t10-beside">
            <T10Icon layers={T10_AFTER_ART[key]} />
            <div>
              <b>
                {value} <small>{unit}</small>
              </b>
              {note && (
                <p className="sv-small">
                  <BoundText text={note} />
                </p>
              )}
            </div>
          </li>
        );
      })}
    </ul>
  </DetailChapter>
);

/**
 * The one criterion to work on. The bar shows the goal, and the number is set against that same
 * target rather than against 100. The quote and the insight are optional, while the text, the
 * criterion and the score are always shown.
 */
const Growth = ({ growth }: { growth: T10GrowthPoint }) => (
  <DetailChapter title="Главное, что даст рост">
    <div className="sv-card sv-card-main sv-t10-growth">
      <div>
        <h3>{growth.text}</h3>
        {growth.quote && <blockquote className="sv-quote">{inQuotes(growth.quote)}</blockquote>}
        {growth.insight && <p className="sv-small">{growth.insight}</p>}
      </div>
      <p className="sv-t10-criterion is-weak">
        {t10CriterionLabel(growth.criterion)} <Bar score={growth.score} goal />{" "}
        <b>
          {growth.score} <small>из {T10_TARGET_SCORE}</small>
        </b>
      </p>
    </div>
  </DetailChapter>
);
