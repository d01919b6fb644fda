/*
 * Holds prepared analyses of one spoken answer and makes a sound to go with them. NEAR is the full
 * one; GOOD and LOW spread it and replace some fields, so a change to NEAR reaches them too. BARE
 * borrows just the version and the relevance and leaves out score reasons, semantics and speech
 * metrics. The sound lasts 17 seconds, the same as the duration in the metrics.
 */
import type { CoachAnalysis } from "../../api/schemas/coach-analysis";
import type { CriterionScores } from "../../api/schemas/criteria";
import { detectSpeechMarks } from "../../voice/marks/detect";

/* Prepared analyses of one answer: "Нужно ли уметь отказывать?" */

export const TRANSCRIPT =
  "Ну, я считаю, что умение спокойно говорить «нет» — это навык. Когда я отказываю и объясняю причину, меня лучше понимают. Э-э, этому можно научиться. Раньше я, блядь, соглашался на всё подряд.";

const reason = (quote: string, insight: string) => ({ quote, insight });

/**
 * The order of the numbers matters: they are goal fit, clarity, structure, specificity,
 * vocabulary, so scores(70, 68, 58, 52, 72) gives a structure of 58. The tuple type catches a
 * missing number, but not two that are swapped.
 */
const scores = (...values: [number, number, number, number, number]): CriterionScores => {
  const [goalFit, clarity, structure, specificity, vocabulary] = values;
  return { goalFit, clarity, structure, specificity, vocabulary };
};

/**
 * The quiet intervals must agree with their totals when edited: 2.5 + 2 gives 4.5 seconds, the
 * count is 2 and the longest is 2.5. The marks are computed from TRANSCRIPT, so they follow a
 * change of the text, while the word count and pace are written by hand.
 */
export const NEAR: CoachAnalysis = {
  version: "coach-analysis-v1",
  relevance: { onTopic: true, reason: "" },
  scores: scores(70, 68, 58, 52, 72),
  scoreReasons: {
    goalFit: reason("умение спокойно говорить «нет» — это навык", "Позиция названа сразу."),
    clarity: reason("этому можно научиться", "Мысль ясна, но паузы её дробят."),
    structure: reason("Раньше я соглашался на всё подряд", "Вывода в конце нет."),
    specificity: reason(
      "Когда я отказываю и объясняю причину, меня лучше понимают",
      "40–69: Мысль понятна, не хватает примера",
    ),
    vocabulary: reason("спокойно говорить «нет»", "Слова точные."),
  },
  summary:
    "Вы прямо сказали, что думаете, и назвали причину. Случай из жизни сделает её убедительной.",
  strengths: ["Ясный тезис в первой фразе."],
  growthPoints: [
    "Добавьте пример: что вы сделали и что изменилось после этого.",
    "Закончите выводом: вернитесь к первой фразе.",
  ],
  evidence: [],
  improvedAnswer:
    "Отказывать — это навык. В марте я спокойно отказал коллеге, объяснил причину, и мы вместе нашли другой срок.",
  nextDrill: "Запишите ответ ещё раз, с примером.",
  confidence: 0.8,
  highlights: [],
  semantics: {
    coverage: "partial",
    core: "Отказывать — это навык",
    missing: "Пример из жизни.",
    fragments: [],
    unclear: 0,
    examples: [
      {
        label: "С примером",
        text: "Отказывать — это навык: в марте я объяснил причину, и мы нашли другой срок.",
      },
      { label: "Прямо", text: "Спокойное «нет» бережёт и время, и отношения." },
    ],
  },
  speechMetrics: {
    wordCount: 36,
    durationSec: 17,
    wordsPerMinute: 128,
    paceSource: "transcript_recording_duration",
    marksVersion: "speech-marks-v1",
    marks: detectSpeechMarks(TRANSCRIPT),
    audioFeatures: {
      version: "audio-features-v1",
      source: "local-rms",
      captureDurationSec: 17,
      observedDurationSec: 17,
      audibleDurationSec: 12,
      interrupted: false,
      reliability: "measured",
      thresholdDbfs: -45,
      hysteresisDb: 6,
      minIntervalMs: 500,
      lowVolume: {
        count: 2,
        totalDurationSec: 4.5,
        longestDurationSec: 2.5,
        intervals: [
          { startSec: 4, durationSec: 2.5 },
          { startSec: 12, durationSec: 2 },
        ],
      },
    },
  },
};

/**
 * The spread is shallow, so scoreReasons would be replaced whole; NEAR's reasons are spread inside
 * it to keep the other four. The cast is there because the declared type lets the field be absent.
 * Fields not named here, such as speechMetrics, are the same objects as in NEAR and must not be
 * mutated.
 */
export const GOOD: CoachAnalysis = {
  ...NEAR,
  scores: scores(86, 82, 78, 74, 88),
  summary: "Позиция, причина и случай стоят на своих местах.",
  scoreReasons: {
    ...(NEAR.scoreReasons as NonNullable<CoachAnalysis["scoreReasons"]>),
    specificity: reason(
      "Когда я отказываю и объясняю причину, меня лучше понимают",
      "Пример есть, цифра сделала бы его весомее.",
    ),
  },
  growthPoints: ["Добавьте в пример цифру: сколько времени вы сберегли."],
};

/**
 * The low end, with an empty list of strengths and one long insight that tests how the text wraps.
 */
export const LOW: CoachAnalysis = {
  ...NEAR,
  scores: scores(38, 30, 22, 35, 41),
  summary: "Из ответа пока не видно, что вы думаете об отказах.",
  strengths: [],
  scoreReasons: {
    ...(NEAR.scoreReasons as NonNullable<CoachAnalysis["scoreReasons"]>),
    structure: reason(
      "",
      "Ответ начинается с середины, дважды возвращается к одной и той же мысли и обрывается раньше, чем становится понятно, к чему он вёл.",
    ),
  },
  growthPoints: ["Скажите первой фразой, что вы думаете, и закончите выводом."],
};

/** Only what every analysis has. */
export const BARE: CoachAnalysis = {
  version: NEAR.version,
  relevance: NEAR.relevance,
  scores: scores(60, 60, 60, 60, 60),
  summary: "Мысль понятна.",
  strengths: [],
  growthPoints: ["—"],
  evidence: [],
  improvedAnswer: "Отказывать — это навык.",
  nextDrill: "—",
  confidence: 0.4,
  highlights: [],
};

/** Seventeen seconds of a quiet tone, to be listened to. */
export function recording(): Blob {
  const rate = 8000;
  // One byte per sample, so this is also the size of the data: 8000 * 17 = 136000.
  const samples = rate * 17;
  // 44 bytes is the length of a plain PCM WAV header; the samples start right after it.
  const file = new DataView(new ArrayBuffer(44 + samples));
  // Puts one byte per letter, which is enough because the chunk names are ASCII.
  const write = (at: number, text: string) =>
    [...text].forEach((letter, index) => {
      file.setUint8(at + index, letter.charCodeAt(0));
    });
  write(0, "RIFF");
  // The RIFF size leaves out the first 8 bytes: 44 + 136000 - 8 = 136036. WAV numbers are
  // little-endian, hence the true here and below; DataView would write big-endian without it.
  file.setUint32(4, 36 + samples, true);
  // The space at the end belongs to the four-letter chunk name "fmt ".
  write(8, "WAVEfmt ");
  // The format chunk: 16 bytes long, PCM, one channel, then the rate.
  file.setUint32(16, 16, true);
  file.setUint16(20, 1, true);
  file.setUint16(22, 1, true);
  file.setUint32(24, rate, true);
  // Bytes per second equal the rate, since a sample frame is one byte: one channel of 8 bits. More
  // channels or bits would change this line, the two below and the data size.
  file.setUint32(28, rate, true);
  file.setUint16(32, 1, true);
  file.setUint16(34, 8, true);
  write(36, "data");
  file.setUint32(40, samples, true);
  for (let index = 0; index < samples; index += 1) {
    // 8-bit WAV samples are unsigned with silence at 128, so a swing of 12 keeps the 220 Hz tone
    // between 116 and 140. setUint8 drops the fraction: at index 9 the sum is just under 140 and
    // 139 is stored.
    file.setUint8(44 + index, 128 + 12 * Math.sin((index / rate) * 2 * Math.PI * 220));
  }
  return new Blob([file], { type: "audio/wav" });
}
