/*
 * Lays out a finished round from top to bottom: the verdict card with its facts, the level
 * progress, what was said, a sample, and the buttons for what comes next. It keeps no state:
 * everything is derived from the result and the text, and both buttons only call back to the owner
 * of the round.
 */
import { countWithPluralRu } from "../../core/plural-ru";
import {
  RETELL_FACT_COUNT,
  RETELL_VERDICTS,
  retellVerdictBody,
} from "../../results/retell-verdict";
import type { RetellResultProps } from "../../results/views/drills/props";
import {
  RetellFacts,
  RetellGate,
  RetellHarderNote,
  RetellLevelProgress,
  RetellSpeech,
} from "../../results/views/drills/RetellPieces";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { Card } from "../../ui/kit/Card";
import "./retell.css";

/** The retelling's own result, where trainers have no shared one. */
export function RetellResultView({
  result,
  text,
  nextLevel,
  onAgain,
  againLabel = "Ещё один текст",
  onHarder,
}: RetellResultProps) {
  // This quota came with the result. Once it allows no more rounds, the gate takes the place of
  // the "again" button, and the "harder" button stays visible but disabled.
  const { verdict, factsCount, quota } = result;
  // The three forms follow the Russian plural rule: 1 слово, 3 слова, 5 слов.
  const words = countWithPluralRu(result.wordCount, "слово", "слова", "слов");
  return (
    <div className="sv-retell-result">
      <Card tone="raised" className={`is-${verdict}`}>
        <h2 className="sv-title">{RETELL_VERDICTS[verdict].title}</h2>
        <p>
          <BoundText text={retellVerdictBody(verdict, factsCount)} />
        </p>
        <p className="sv-small">
          {`Суть передана: ${factsCount} из ${RETELL_FACT_COUNT} · ${words} · ${Math.round(result.durationSec)} с`}
        </p>
        <RetellFacts facts={text.facts} conveyed={result.factsConveyed} />
      </Card>
      <RetellLevelProgress {...result} />
      <Card>
        <h3 className="sv-heading">Что вы сказали</h3>
        <RetellSpeech result={result} />
      </Card>
      <Card>
        <h3 className="sv-heading">Образец</h3>
        <p>{result.sample}</p>
      </Card>
      <div className="sv-retell-result__actions">
        {quota.allowed ? (
          <Button full size="lg" onClick={onAgain}>
            {againLabel}
          </Button>
        ) : (
          <RetellGate />
        )}
        {nextLevel?.available && (
          <Button full variant="secondary" disabled={!quota.allowed} onClick={onHarder}>
            Сложнее
          </Button>
        )}
        <RetellHarderNote nextLevel={nextLevel} />
      </div>
    </div>
  );
}
