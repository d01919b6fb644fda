/*
 * Lays out a finished retelling in ResultV2: thoughts conveyed in the hero, advice in the focus,
 * and the speech with its sample further down. The thoughts and the speech are each built once and
 * then placed by the unified switch, either as bodies of rows or as the frame's children and
 * details. The quota in the result governs what can be done next, and the next level's
 * availability decides between a link to it and a note on how to open it.
 */
import { sendRetellFeedback } from "../../../api/coach/retell-rating";
import { useAnalysisAsk } from "../../../core/device/analysis-ask";
import { countWithPluralRu } from "../../../core/plural-ru";
import { useResultsUnified } from "../../../ui/switches/trainer-looks";
import { retellFocusFeedback } from "../../../voice/feedback/trainer-focus";
import { ResultV2 } from "../../frame/ResultV2";
import { StatHero } from "../../frame/StatHero";
import { useMotionAtMount } from "../../frame/use-motion-at-mount";
import { ResultLevelSlot } from "../../ResultLevel";
import { AnalysisRating } from "../../rating/AnalysisRating";
import { RETELL_FACT_COUNT, RETELL_VERDICTS, retellVerdictBody } from "../../retell-verdict";
import type { RetellResultProps } from "./props";
import {
  markedRetelling,
  RetellFacts,
  RetellGate,
  RetellHarderNote,
  RetellLevelProgress,
  RetellSpeech,
} from "./RetellPieces";
import "../../../ui/kit/Card.css";
import "./drills.css";

/** Which of the text's three thoughts a retelling has conveyed. */
export function RetellResultV2(props: RetellResultProps) {
  const { result, text, nextLevel, onAgain, againLabel = "Ещё один текст", onHarder } = props;
  // Without a token the rating card is not rendered, while the level slot still is and receives
  // null.
  const { accessToken = null } = props;
  const isUnified = useResultsUnified();
  const animate = useMotionAtMount();
  // The hook stands first in the condition on purpose: after isUnified it would be skipped on some
  // renders, which breaks React's rule that hooks run in the same order.
  const asks = useAnalysisAsk() && isUnified;

  const { title: verdict } = RETELL_VERDICTS[result.verdict];
  // For 21 words in 84.6 seconds this gives «21 слово · 85 с». It serves both as the hero's meta
  // and as the summary of the speech row.
  const words = `${countWithPluralRu(result.wordCount, "слово", "слова", "слов")} · ${Math.round(result.durationSec)} с`;
  // Goes into the «Три мысли» row when unified and into the frame's children otherwise, so it is
  // shown in one place.
  const facts = <RetellFacts facts={text.facts} conveyed={result.factsConveyed} />;
  const speech = <Speech result={result} nextLevel={nextLevel} />;
  // When false, three things change together: the primary action goes, RetellGate takes its place,
  // and the link to a harder level stays visible but disabled.
  const { allowed } = result.quota;

  // The rating card is keyed by roundId, so a new round mounts a fresh one and does not inherit
  // the state of the last. The filler count for the focus comes from markedRetelling, which
  // RetellSpeech runs again for its own text; with no transcript the focus gets 0.
  return (
    <ResultV2
      hue="retell"
      heading={`Пересказ: ${verdict.toLowerCase()}`}
      rows={
        isUnified
          ? [
              {
                slot: "numbers",
                icon: "facts",
                title: "Три мысли",
                summary: `${result.factsCount} из ${RETELL_FACT_COUNT} передано`,
                body: facts,
              },
              { slot: "speech", title: "Что вы сказали и образец", summary: words, body: speech },
            ]
          : undefined
      }
      hero={
        <StatHero
          value={result.factsCount}
          of={`из ${RETELL_FACT_COUNT}`}
          caption="главных мыслей передано"
          verdict={verdict}
          meta={words}
          animate={animate}
        />
      }
      focus={retellFocusFeedback(result, text, markedRetelling(result).fillers)}
      ask={
        asks &&
        accessToken && (
          <AnalysisRating
            key={result.roundId}
            accessToken={accessToken}
            sessionId={result.roundId}
            trainer="retell"
            rated={result.helpful}
            send={sendRetellFeedback}
            look="card"
          />
        )
      }
      aside={<RetellLevelProgress {...result} />}
      primary={allowed ? { label: againLabel, onClick: onAgain } : null}
      mainActionContent={!allowed && <RetellGate />}
      links={[nextLevel?.available && { label: "Сложнее", onClick: onHarder, disabled: !allowed }]}
      detailsLabel="Что вы сказали и образец"
      details={isUnified ? null : speech}
      sound
      autoFocus
      animate={animate}
      level={<ResultLevelSlot accessToken={accessToken} trainer="retell" />}
    >
      {!isUnified && facts}
    </ResultV2>
  );
}

/**
 * The details under the result: the verdict in words, the note on a closed level, then the
 * person's speech next to the sample for comparison. The note renders nothing when there is no
 * next level or it is already open. Being a const, this is not hoisted with a value, but it is set
 * by the time the component above renders.
 */
const Speech = ({ result, nextLevel }: Pick<RetellResultProps, "result" | "nextLevel">) => (
  <div className="sv-drill-details">
    <p className="rv2__summary">{retellVerdictBody(result.verdict, result.factsCount)}</p>
    <RetellHarderNote nextLevel={nextLevel} />
    <section>
      <h3 className="sv-heading">Что вы сказали</h3>
      <RetellSpeech result={result} />
    </section>
    <section>
      <h3 className="sv-heading">Образец</h3>
      <p>{result.sample}</p>
    </section>
  </div>
);
