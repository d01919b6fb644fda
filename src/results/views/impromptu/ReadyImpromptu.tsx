/*
 * Lays out a finished impromptu take in one of three ways: the third look, the unified rows, or
 * the classic aside and details. The analysis is first read into a focus, a praise line, a digest
 * and a score; a comparison, if given, yields the two sides of a second attempt. The props common
 * to the looks are gathered once, and each look then places the panel, the vote, the notes and the
 * links in its own way. The only state held here directly is whether the share sheet is open.
 */
import { type ComponentProps, useState } from "react";
import { InResultDetails } from "../../../ui/kit/result-details";
import { overallScore } from "../../../voice/feedback/analysis";
import {
  bestImprovedCriterion,
  compareFocusRows,
  compareHeadline,
  compareSidesFromRows,
} from "../../../voice/second-attempt/compare";
import { SecondAttemptCompareCard } from "../../../voice/second-attempt/SecondAttemptCompareCard";
import { compareRowsWithSteps } from "../../../voice/second-attempt/step-hints";
import { IMPROMPTU_STEPS } from "../../../voice/speaking/round-steps";
import type { ResultFrameProps } from "../../frame/props";
import { ResultV2 } from "../../frame/ResultV2";
import { ScoreHero } from "../../frame/ScoreHero";
import { ResultLevelSlot } from "../../ResultLevel";
import { AnalysisRating } from "../../rating/AnalysisRating";
import { ANALYSIS_RATING_WORDS } from "../../rating/rating-words";
import { ProgressShareSheet } from "../../share/ProgressShareSheet";
import { readAnalysis, useListenMoment } from "../coach/coach-reading";
import { coachAside } from "../coach/detail-rows";
import { LazyResultV3 } from "../coach/LazyResultV3";
import { nextAttempt, otherActions } from "./actions";
import type { ImpromptuResultProps, ImpromptuTakeResult } from "./props";
import { useResultRowPortals } from "./result-row-portals";
import { unifiedRows } from "./unified-rows";

interface ReadyImpromptuProps extends ImpromptuResultProps {
  /**
   * Narrowed from the wider props: the caller renders this view only once there is a result, and
   * keys it by session, so another session starts with fresh state.
   */
  result: ImpromptuTakeResult;
  animate: boolean;
  isUnified: boolean;
  /** The vote stands right under the main point. */
  asksInCard: boolean;
  isThirdLook: boolean;
  hasMoment: boolean;
  /** The comparison goes by the steps of the speech. */
  comparesSteps: boolean;
}

/** An impromptu take with its analysis; a second attempt beside the first one. */
export function ReadyImpromptu(props: ReadyImpromptuProps) {
  const { accessToken, animate, isUnified, meta, milestone, notes, recording = null } = props;
  const { analysis, transcript, sessionId = null, analysisMs } = props.result;
  const { focus, got, digest } = readAnalysis(analysis);
  const listen = useListenMoment(analysis, { recording, transcript });
  // Called in each look, as hooks must be; outside the unified look its portals are null and the
  // panel keeps its pieces to itself.
  const places = useResultRowPortals(isUnified);
  const [isSharing, setSharing] = useState(false);

  // A first attempt has no rows, so an empty list stands in for null.
  const attempts = props.comparison ?? [];
  const sides = compareSidesFromRows(attempts);
  const score = overallScore(analysis.scores);
  // The overall score of the first attempt, or null without such a row. Zero is a valid score,
  // which is why the checks below compare with null.
  const before = attempts.find(({ key }) => key === "overall")?.before ?? null;
  // A way back is given only when a level challenge opened the view. It silences the sound and, in
  // the unified look, moves the speaking time from the figures row to the hero.
  const isChallenge = Boolean(props.onBack);
  // The moment opens only a plain first take, not a comparison or a challenge. The same flag lets
  // the repeat button name the focus and hands the score to the frame, so the two go together.
  const opensWithMoment = props.hasMoment && !sides && !isChallenge;
  const links = otherActions(props);

  // Tells the panel that it stands in the details, so it can show something other than during the
  // wait.
  const panel = <InResultDetails value={true}>{props.analysis}</InResultDetails>;
  // The vote is tied to a session, so without an id there is nothing to render and the unified row
  // for it drops out.
  const rating = (look: Pick<ComponentProps<typeof AnalysisRating>, "look" | "words"> = {}) =>
    sessionId && (
      <AnalysisRating
        accessToken={accessToken}
        sessionId={sessionId}
        trainer="impromptu"
        {...look}
      />
    );
  // Spread first into either frame, so what a look sets after it wins.
  const common = {
    hue: "impromptu",
    primary: nextAttempt(props, opensWithMoment ? focus : null),
    sound: !isChallenge,
    autoFocus: true,
    animate,
    level: <ResultLevelSlot accessToken={accessToken} trainer="trainer" />,
    analysisMs,
  } satisfies ResultFrameProps;
  // Used by the third and the classic look. The unified one places the panel and the notes in its
  // rows instead.
  const details = (
    <>
      {panel}
      {notes}
    </>
  );

  // The unified look takes precedence, and a second attempt doesn't get the third look, since the
  // comparison card is drawn only further below.
  if (props.isThirdLook && !sides && !isUnified) {
    return (
      <LazyResultV3
        {...common}
        heading="Разбор экспромта"
        trainer="impromptu"
        analysis={analysis}
        sessionId={sessionId}
        transcript={transcript}
        recording={recording}
        meta={meta}
        links={links}
        aside={
          <>
            {coachAside(analysis, null)}
            {milestone}
            {rating()}
          </>
        }
        details={details}
      />
    );
  }

  // In the unified look the vote goes either into the card or into a row, never both. The change
  // in its row reads "58 → 64" for 58.4 before and 64 now: the earlier score is rounded here.
  const layout: Partial<ResultFrameProps> = isUnified
    ? {
        rows: unifiedRows({
          analysis,
          transcript,
          got,
          digest,
          meta: isChallenge ? null : meta,
          change: before === null ? null : `${Math.round(before)} → ${score}`,
          hasComparison: attempts.length > 0,
          milestone,
          notes,
          onShare: props.onShare,
          panel,
          rating: !props.asksInCard && rating({ words: ANALYSIS_RATING_WORDS }),
          places,
        }),
        ask: props.asksInCard && rating({ look: "card" }),
        // Sharing has a row of its own.
        links: otherActions({ ...props, onShare: null }),
      }
    : {
        aside: (
          <>
            {coachAside(analysis, digest)}
            {milestone}
            {rating()}
          </>
        ),
        links,
        details,
      };

  // The comparison card needs both the sides and an earlier overall score. With sides alone the
  // heading still says second attempt, but the hero shows the plain score. The share sheet opens
  // from the card and repeats its condition.
  return (
    <>
      <ResultV2
        {...common}
        {...layout}
        heading={sides ? "Вторая попытка" : "Разбор экспромта"}
        hero={
          sides && before !== null ? (
            <SecondAttemptCompareCard
              before={before}
              after={score}
              headline={compareHeadline(sides.first, sides.second)}
              rows={compareRows(sides, props.comparesSteps)}
              animate={animate}
              onShare={() => setSharing(true)}
            />
          ) : (
            <ScoreHero
              score={score}
              got={got}
              before={before}
              animate={animate}
              meta={isUnified && !isChallenge ? null : meta}
            />
          )
        }
        focus={focus}
        quality
        listen={listen}
        momentScore={opensWithMoment ? score : null}
      />
      {isSharing && sides && before !== null && (
        <ProgressShareSheet
          input={{
            trainer: "impromptu",
            before,
            after: score,
            criterion: bestImprovedCriterion(sides.first, sides.second),
            fillersPer100: fillersOf(sides),
          }}
          onClose={() => setSharing(false)}
        />
      )}
    </>
  );
}

type Sides = NonNullable<ReturnType<typeof compareSidesFromRows>>;

/**
 * The focus rows are the base in both cases; going by steps reworks them with the steps of an
 * impromptu speech.
 */
function compareRows({ first, second }: Sides, bySteps: boolean) {
  const rows = compareFocusRows(first, second);
  return bySteps ? compareRowsWithSteps("impromptu", first, second, rows, IMPROMPTU_STEPS) : rows;
}

/**
 * A pair is given only if both attempts have a figure. No fillers at all, 0, is a figure too: 4
 * and 0 give a pair, null and 0 give null.
 */
function fillersOf({ first, second }: Sides) {
  const [before, after] = [first.fillersPer100, second.fillersPer100];
  return before === null || after === null ? null : { before, after };
}
