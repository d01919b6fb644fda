/*
 * Fills the shared ResultV2 frame with the end of a diction round. The ratings are tallied once,
 * and that tally feeds the hero numbers, the choice of repeat action and the advice card. When v6
 * is given, its first hard card replaces the tally's and its tiles are placed above the advice.
 * The unified switch decides whether the frame gets an empty row list and whether an unrated round
 * asks for ratings.
 */
import { DICTION_ROUND_TEXT } from "../../../api/schemas/diction";
import { Button } from "../../../ui/kit/Button";
import { useResultsUnified } from "../../../ui/switches/trainer-looks";
import { dictionFocusLines, dictionRatingTally } from "../../../voice/feedback/trainer-focus";
import { ResultV2 } from "../../frame/ResultV2";
import { StatHero, type StatHeroProps } from "../../frame/StatHero";
import { useMotionAtMount } from "../../frame/use-motion-at-mount";
import { ResultLevelSlot } from "../../ResultLevel";
import { DictionRoundTiles } from "./DictionRoundTiles";
import type { DictionDoneProps } from "./props";
import "../../../ui/kit/Card.css";
import "./drills.css";

/** The end of a diction round. */
export function DictionDoneV2({
  modeTitle,
  modeDigest,
  ratings = [],
  hardFocus = null,
  onMore,
  moreLabel = `Ещё ${DICTION_ROUND_TEXT}`,
  onRepeat,
  onRepeatHard,
  onOtherExercise,
  accessToken = null,
  v6,
}: DictionDoneProps) {
  const isUnified = useResultsUnified();
  const animate = useMotionAtMount();
  const tally = dictionRatingTally(ratings);
  // The test is on v6 itself, so a null firstHard inside it is kept and does not fall back to the
  // tally.
  const hardIndex = v6 ? v6.firstHard : tally.firstHard;
  // Without a hard card hardFocus is dropped, so no trouble is passed on that the repeat button
  // could not lead to.
  const { trouble, fast } = dictionFocusLines({
    summary: modeDigest,
    trouble: hardIndex === null ? null : hardFocus,
  });
  // A v6 round can bring a hard card while nothing is rated, so the trouble line has to be ruled
  // out as well.
  const asksToRate = isUnified && tally.rated === 0 && !trouble;

  // The comparison is with null because 0 is a valid index: the first card can be the hard one.
  // With no hard card, five ratings give «Ещё раз эти 5», while none or one give the single-card
  // label.
  const repeat =
    hardIndex !== null && onRepeatHard
      ? { label: "Повторить трудную", onClick: () => onRepeatHard(hardIndex) }
      : {
          label: ratings.length >= 2 ? `Ещё раз эти ${ratings.length}` : "Повторить эту карточку",
          onClick: onRepeat,
        };

  // Falsy when there is nothing to advise, so no empty card is drawn.
  const next = (trouble || fast || asksToRate) && (
    <section className="sv-card sv-card-tinted sv-drill-next" aria-label="Что дальше">
      {trouble && <h3>{trouble}</h3>}
      {asksToRate && <p>Оцените карточки по ходу разминки — здесь появится трудное место.</p>}
      {fast && <h3>{fast}</h3>}
    </section>
  );

  // With onMore the frame gets no primary action, since both buttons, repeat included, are then
  // drawn in mainActionContent. Without it, repeat becomes the primary action.
  return (
    <ResultV2
      hue="diction"
      heading="Разминка закончена"
      headingInHero
      hero={
        <StatHero
          {...countOf(tally, v6, modeTitle)}
          verdict="Разминка закончена"
          art="/diction/round/round-summary.webp"
          animate={animate}
        />
      }
      focusNode={
        v6 ? (
          <>
            <DictionRoundTiles tiles={v6.tiles} />
            {next}
          </>
        ) : (
          next
        )
      }
      rows={isUnified ? [] : undefined}
      primary={onMore ? null : repeat}
      mainActionContent={
        onMore && (
          <>
            <Button full size="lg" onClick={onMore}>
              {moreLabel}
            </Button>
            <Button full variant="ghost" onClick={repeat.onClick}>
              {repeat.label}
            </Button>
          </>
        )
      }
      links={[{ label: "Другой режим", onClick: onOtherExercise }]}
      sound
      autoFocus
      animate={animate}
      level={<ResultLevelSlot accessToken={accessToken} trainer="tongue" />}
    />
  );
}

/** The cards that were clear by one's own ear, else those read aloud, else none. */
function countOf(
  { clean, rated }: ReturnType<typeof dictionRatingTally>,
  round: DictionDoneProps["v6"],
  modeTitle: string | null,
): Pick<StatHeroProps, "value" | "of" | "caption" | "meta"> {
  // The total is the rated cards, not the whole round: clean 2 and rated 3 show 2 «из 3», even if
  // the round had five cards.
  if (rated > 0) {
    return { value: clean, of: `из ${rated}`, caption: "чётко · по вашей оценке", meta: modeTitle };
  }
  // Reached when nothing was rated. Reading 4 of 6 tiles shows 4 and «/6»; a read count of 0 falls
  // through, so the hero never shows a zero here.
  if (round && round.read > 0) {
    return {
      value: round.read,
      of: `/${round.tiles.length}`,
      caption: "прочитано вслух",
      meta: modeTitle,
    };
  }
  // With no number to show, the mode title moves from meta to the caption, and «Дикция» covers a
  // null or empty title.
  return { caption: modeTitle || "Дикция" };
}
