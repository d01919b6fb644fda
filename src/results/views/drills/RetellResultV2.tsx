import { sendRetellFeedback } from "../../../api/coach/retell-rating";
import { DEFAULT_SPEECH_MARKS_SETTINGS } from "../../../api/trainers/trainer-ui-settings";
import { useAnalysisAsk } from "../../../core/device/analysis-ask";
import { countWithPluralRu } from "../../../core/plural-ru";
import { Icon } from "../../../ui/icons/Icon";
import { useResultsUnified } from "../../../ui/switches/trainer-looks";
import { retellFocusFeedback } from "../../../voice/feedback/trainer-focus";
import {
  resolveSpeechMarks,
  segmentMarkedTranscript,
  type TranscriptSegment,
} from "../../../voice/marks/resolve";
import { ResultV2 } from "../../frame/ResultV2";
import { StatHero } from "../../frame/StatHero";
import { useMotionAtMount } from "../../frame/use-motion-at-mount";
import { ResultLevelSlot } from "../../ResultLevel";
import { AnalysisRating } from "../../rating/AnalysisRating";
import {
  RETELL_EXCELLENT_TO_OPEN,
  RETELL_FACT_COUNT,
  RETELL_VERDICTS,
  retellGateCopy,
  retellVerdictBody,
} from "../../retell-verdict";
import type { RetellResultProps } from "./props";
import "../../../ui/kit/Card.css";
import "../../../ui/patterns/Notice.css";
import "../../../ui/patterns/Transcript.css";
import "./drills.css";
import "./RetellResultV2.css";

const LAST_LEVEL = 3;

/** Which of the text's three thoughts a retelling has conveyed. */
export function RetellResultV2(props: RetellResultProps) {
  const { result, text, nextLevel, onAgain, againLabel = "Ещё один текст", onHarder } = props;
  const { accessToken = null } = props;
  const isUnified = useResultsUnified();
  const animate = useMotionAtMount();
  const asks = useAnalysisAsk() && isUnified;

  const segments = segmentsOf(result);
  const fillers = segments?.filter(({ mark }) => mark?.group === "filler").length ?? 0;
  const { title: verdict } = RETELL_VERDICTS[result.verdict];
  const words = `${countWithPluralRu(result.wordCount, "слово", "слова", "слов")} · ${Math.round(result.durationSec)} с`;
  const facts = <Facts facts={text.facts} conveyed={result.factsConveyed} />;
  const speech = <Speech {...{ result, nextLevel, segments, fillers }} />;
  const { allowed } = result.quota;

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
      focus={retellFocusFeedback(result, text, fillers)}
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
      aside={<LevelProgress {...result} />}
      primary={allowed ? { label: againLabel, onClick: onAgain } : null}
      mainActionContent={!allowed && <Gate />}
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

/** Null when the words weren't kept. */
function segmentsOf({ transcript, marks }: RetellResultProps["result"]) {
  if (transcript === null) return null;
  const { categories } = DEFAULT_SPEECH_MARKS_SETTINGS;
  return segmentMarkedTranscript(transcript, resolveSpeechMarks(transcript, marks, categories));
}

interface FactsProps {
  facts: readonly string[];
  conveyed: readonly boolean[];
}

const Facts = ({ facts, conveyed }: FactsProps) => (
  <ul className="sv-retell-facts" aria-label="Три главные мысли">
    {facts.map((fact, index) => (
      <li key={fact} className={conveyed[index] ? "is-conveyed" : undefined}>
        <i aria-hidden="true">
          <Icon name={conveyed[index] ? "check" : "close"} size={15} />
        </i>
        <span>
          <b>{fact}</b>
          <small>{conveyed[index] ? "Передано" : "Пропущено"}</small>
        </span>
      </li>
    ))}
  </ul>
);

function LevelProgress({
  level,
  levelJustUnlocked,
  excellentAtLevel,
}: RetellResultProps["result"]) {
  if (levelJustUnlocked) {
    return (
      <p className="sv-notice is-success" role="status">
        Уровень {level + 1} открыт после трёх «отлично».
      </p>
    );
  }
  if (level >= LAST_LEVEL) return null;
  const excellent = Math.min(excellentAtLevel, RETELL_EXCELLENT_TO_OPEN);
  return (
    <p className="sv-small">
      {`«Отлично» на уровне ${level}: ${excellent} из ${RETELL_EXCELLENT_TO_OPEN}`}
    </p>
  );
}

function Gate() {
  const { title, note } = retellGateCopy();
  return (
    <div className="sv-notice" role="status">
      <p>
        <b>{title}</b> {note}
      </p>
    </div>
  );
}

interface SpeechProps extends Pick<RetellResultProps, "result" | "nextLevel"> {
  segments: readonly TranscriptSegment[] | null;
  fillers: number;
}

const Speech = ({ result, nextLevel, segments, fillers }: SpeechProps) => (
  <div className="sv-drill-details">
    <p className="rv2__summary">{retellVerdictBody(result.verdict, result.factsCount)}</p>
    {nextLevel && !nextLevel.available && (
      <p className="sv-small">
        {`«Сложнее» откроется после ${RETELL_EXCELLENT_TO_OPEN} «отлично» на этом уровне.`}
      </p>
    )}
    <section>
      <h3 className="sv-heading">Что вы сказали</h3>
      {segments ? (
        <>
          <Transcript segments={segments} />
          <p className="sv-small">
            {fillers > 0
              ? `Подчёркнуто волной — слова-паразиты и запинки: ${fillers}.`
              : "Слов-паразитов не нашли."}
          </p>
        </>
      ) : (
        <p className="sv-small">
          Слова этого пересказа не сохранены: история выключена в настройках.
        </p>
      )}
      {result.extras.length > 0 && (
        <>
          <h4 className="sv-eyebrow">Лишнее</h4>
          <ul className="sv-retell-extras">
            {result.extras.map((extra) => (
              <li key={extra}>{extra}</li>
            ))}
          </ul>
        </>
      )}
    </section>
    <section>
      <h3 className="sv-heading">Образец</h3>
      <p>{result.sample}</p>
    </section>
  </div>
);

const Transcript = ({ segments }: { segments: readonly TranscriptSegment[] }) => (
  <p className="sv-transcript sv-retell-speech">
    {segments.map(({ start, text, mark }) =>
      mark ? (
        <mark key={start} data-kind={mark.group}>
          {text}
        </mark>
      ) : (
        text
      ),
    )}
  </p>
);
