/*
 * Puts the delivery side of one analysis into a short list of filler words, pace, pauses and
 * structure, with two folding parts below for advice and for how the figures came about. The
 * component holds no state: small functions below turn the analysis into one sentence for each
 * row. Pace and pauses have sentences of their own for a recording that wasn't measured, so a
 * missing figure is never shown as zero.
 */
import type { CoachAnalysis } from "../../api/schemas/coach-analysis";
import { formatTenthsRu } from "../../core/numbers-ru";
import { maskProfanity } from "../../core/profanity";
import { cleanInsightText } from "../../voice/feedback/focus";
import { HistoryPart, HistoryParts } from "./HistoryParts";
import "./SpeechDeliveryFeedback.css";

/** How somebody spoke, as far as it was measured. */
export function SpeechDeliveryFeedback({ analysis }: { analysis: CoachAnalysis }) {
  // Read once and used twice: for the row in the list and to choose which advice on filler words
  // is given.
  const fillers = fillerPhrases(analysis);
  // Partly measured intervals are still shown, but an extra paragraph on the method then says what
  // they cover.
  const isPartial = analysis.speechMetrics?.audioFeatures?.reliability === "partial";
  return (
    <section className="sv-delivery" aria-labelledby="sv-delivery-title">
      <h3 className="sv-heading" id="sv-delivery-title">
        Речь в деталях
      </h3>
      <dl className="sv-card">
        <dt>Слова-паразиты</dt>
        <dd>{fillerText(fillers)}</dd>
        <dt>Темп</dt>
        <dd>{paceText(analysis)}</dd>
        <dt>Паузы</dt>
        <dd>{pauseText(analysis)}</dd>
        <dt>Структура мысли</dt>
        <dd>{structureText(analysis)}</dd>
      </dl>
      <HistoryParts>
        <HistoryPart title="Что попробовать в следующей записи">
          <ul>
            <li>
              <b>Слова-паразиты.</b>{" "}
              {fillers.length > 0
                ? "Повторите фразу без отмеченных слов; пауза поможет собраться с мыслью."
                : "Сохраняйте прямые формулировки; если ищете слово, сделайте паузу."}
            </li>
            <li>
              <b>Темп.</b> Выделите главную мысль голосом и произнесите её чуть медленнее остальных
              фраз.
            </li>
            <li>
              <b>Паузы.</b> Сделайте паузу после законченной мысли, прежде чем переходить к
              следующей.
            </li>
            <li>
              <b>Структура.</b> Назовите главную мысль, подкрепите её примером и завершите следующим
              шагом.
            </li>
          </ul>
        </HistoryPart>
        <HistoryPart title="Как получены эти данные">
          <p>
            Темп — число слов в расшифровке, делённое на длительность записи. Он включает время
            тишины и не оценивает качество речи.
          </p>
          <p>
            Тихие интервалы находим по громкости звука в микрофоне, знаки препинания не учитываем.
            Тихий голос, шум и отключение микрофона влияют на измерение. Эти интервалы не доказывают
            смысловые паузы.
          </p>
          {isPartial && (
            <p>
              Часть звука не удалось измерить: показанные интервалы относятся только к наблюдаемому
              участку.
            </p>
          )}
          <p>
            Слова-паразиты и структура — оценка AI по расшифровке; проверьте её по тексту своей
            речи.
          </p>
        </HistoryPart>
      </HistoryParts>
    </section>
  );
}

/**
 * Masking comes before the Set, so phrases that look the same once masked are listed once. The
 * comparison is exact: "ну" and "Ну" stay two entries. The order is that of the highlights.
 */
const fillerPhrases = ({ highlights }: CoachAnalysis) => [
  ...new Set(
    highlights.filter(({ kind }) => kind === "filler").map(({ phrase }) => maskProfanity(phrase)),
  ),
];

function fillerText(phrases: readonly string[]): string {
  if (phrases.length === 0) return "В расшифровке не отмечены слова-паразиты.";
  // With five phrases the first three are quoted and the other two are left out without a hint.
  const quoted = phrases.slice(0, 3).map((phrase) => `«${phrase}»`);
  return `В расшифровке: ${quoted.join(", ")}.`;
}

function paceText({ speechMetrics }: CoachAnalysis): string {
  if (!speechMetrics) return "Для этой записи темп не измерен.";
  // Rounded to whole words: 123.6 is shown as 124.
  return `${Math.round(speechMetrics.wordsPerMinute)} слов/мин · включая паузы`;
}

function pauseText({ speechMetrics }: CoachAnalysis): string {
  const features = speechMetrics?.audioFeatures;
  // Covers both a recording without any metrics and one that has its pace but no audio features.
  if (!features) return "В этой записи тихие интервалы не измерены.";
  const { lowVolume, reliability } = features;
  // A signal that was too weak wins over figures that may still be there. A count of 0 is not
  // caught here, because it sits inside lowVolume: it is shown as a real result.
  if (!lowVolume || reliability === "insufficient_signal") {
    return "Не хватило слышимого сигнала для измерения интервалов.";
  }
  const { count, totalDurationSec } = lowVolume;
  const caution = reliability === "partial" ? "Измерено частично. " : "";
  return `${caution}Тихие интервалы от 0,5 с: ${count} · всего ${formatTenthsRu(totalDurationSec)} с`;
}

/**
 * The optional chaining guards only scoreReasons itself; its structure entry has to be there. The
 * reader of saved sessions keeps to this by giving the reasons for all criteria or none.
 */
const structureText = ({ scoreReasons }: CoachAnalysis) =>
  cleanInsightText(scoreReasons?.structure.insight) ??
  "Подробная оценка структуры доступна в разборе содержания.";
