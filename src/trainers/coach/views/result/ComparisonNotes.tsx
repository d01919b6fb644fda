/*
 * Sets the second recording's analysis beside the first one. The second comes in as a prop, while
 * the first is read from `run.firstAnalysis` and may be absent. With both, the score changes and
 * both readings go into one fold; without the first, the second reading stands open with a notice.
 * Priorities, delivery and the material for a next recording are shown in either case.
 */
import type { CoachAnalysis } from "../../../../api/schemas/coach-analysis";
import { inQuotes } from "../../../../core/quotes";
import { SpeechDeliveryFeedback } from "../../../../results/history/SpeechDeliveryFeedback";
import { TARGET_CRITERIA } from "../../../../voice/feedback/criteria";
import { FoldSection } from "../pieces";
import type { CoachProps } from "../view-props";
import { Block, Evidence, Points, Scores, Strengths, Transcript } from "./blocks";

/**
 * Scores 6 and 8 give "6 → 8 (+2; рост)", 8 and 6 give "8 → 6 (-2; снижение)", and equal ones end
 * in "(0; без изменений)". A negative gain prints its own minus, so just the plus is added by
 * hand.
 */
function scoreChangeLine(label: string, first: number, second: number): string {
  const gain = second - first;
  const fall = gain < 0 ? `${gain}; снижение` : "0; без изменений";
  return `${label}: ${first} → ${second} (${gain > 0 ? `+${gain}; рост` : fall})`;
}

/** All that is known of the second recording, beside the first one. */
export function ComparisonNotes({ coach, second }: CoachProps & { second: CoachAnalysis }) {
  const { firstAnalysis: first, answer, secondTranscript, question } = coach.run;
  // Built once and placed in one of two spots below: inside the comparison fold, or in the open
  // when there is nothing to compare with. Its notice about the first analysis can therefore
  // appear only in the second spot.
  const secondReading = (
    <Block title="Разбор второй записи">
      {!first && (
        <p>
          Первый разбор сейчас недоступен. Его можно проверить в истории сохранённых тренировок.
        </p>
      )}
      <p>{second.summary}</p>
      <Transcript text={secondTranscript} highlights={second.highlights} />
      <Scores analysis={second} />
    </Block>
  );
  return (
    <>
      <Block title="Что улучшить сейчас">
        <Points lines={coach.reading.priorities} />
      </Block>
      <SpeechDeliveryFeedback analysis={second} />
      {first ? (
        <FoldSection summary="Сравнить первую и вторую запись">
          <p className="sv-small">Изменения оценок: рост, снижение или без изменений.</p>
          <Block title="Первая → вторая попытка">
            <Points
              lines={TARGET_CRITERIA.map(({ key, label }) =>
                scoreChangeLine(label, first.scores[key], second.scores[key]),
              )}
            />
          </Block>
          {question && (
            <p>
              <b>Уточняющий вопрос:</b> {inQuotes(question)} — в обеих записях ответ на него во
              второй части.
            </p>
          )}
          <FoldSection summary="Объяснения баллов первой записи">
            <Transcript text={answer} highlights={first.highlights} />
            <p>{first.summary}</p>
            <Scores analysis={first} />
          </FoldSection>
          {secondReading}
          <Strengths analysis={second} />
          <Block title="Что улучшить сейчас">
            <Points lines={second.growthPoints} />
          </Block>
        </FoldSection>
      ) : (
        secondReading
      )}
      <FoldSection summary="Примеры из речи и вариант для следующей записи">
        <Evidence analysis={second} />
        <Block title="Вариант для следующей репетиции">
          <p className="sv-coach__own">{second.improvedAnswer}</p>
        </Block>
        <p>
          <b>Следующий шаг:</b> {second.nextDrill}
        </p>
      </FoldSection>
    </>
  );
}
