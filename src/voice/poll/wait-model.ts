import type { AudioFeatures } from "../../api/schemas/speech-metrics";
import { LONG_PAUSE_SEC } from "../../api/trainers/trainer-constants";
import { upperFirst } from "../../core/first-letter";
import { pluralRu, wordsNoun } from "../../core/plural-ru";
import { longPauseCount } from "../feedback/delivery-line";
import { formatDuration } from "../mic/audio";
import type { AnalysisWaitStage } from "./coach-attempt";

/* What is shown while a take is analysed. The screen owns the timers. */

export type WaitTrainer = "impromptu" | "diagnosis" | "persuasion" | "retell" | "erudition";
export type WaitKind = "voice" | "text";
export type WaitStepStatus = "todo" | "now" | "done";

export interface AnalysisWaitInfo {
  kind: WaitKind;
  trainer: WaitTrainer;
  durationSec?: number;
  /** Only for a text answer. */
  textWords?: number;
  /** When the other side asked its question, in a persuasion. */
  questionAtSec?: number;
  features?: AudioFeatures;
  wordsPerMinute?: number;
  withPace?: boolean;
  /** The server has the take in its queue now, or had it there during this wait. */
  queued?: boolean;
  wasQueued?: boolean;
  /** It takes longer than it should. */
  long?: boolean;
  isUnkept?: boolean;
}

export const ANALYSIS_WAIT_COPY = {
  title: "Разбираем запись",
  titleOfText: "Разбираем ответ",
  firstHeard: "Первое, что услышали",
  usually: "обычно около полуминуты",
  usuallyUnmeasured: "обычно около 10 секунд",
  usuallyErudition: "обычно до полуминуты",
  leave: "Можно выйти — пришлём уведомление.",
  queued: "запись в очереди",
  queuedText: "ответ в очереди",
  connectionLost: "Связь прервалась. Проверим ещё раз, когда появится интернет.",
  serverSilent: "Сервер пока не отвечает. Проверяем ещё раз.",
  long: "Разбор идёт дольше обычного.",
  art: "/states/analysis-wait.webp",
} as const;

/** Where a browser can't tell, it counts as online. */
export const isBrowserOnline = () => globalThis.navigator?.onLine !== false;

export const analysisSilenceText = (online = isBrowserOnline()) =>
  online ? ANALYSIS_WAIT_COPY.serverSilent : ANALYSIS_WAIT_COPY.connectionLost;

type Steps<Step> = readonly [Step, Step, Step];

const RETELL_STEPS: Steps<string> = [
  "Слушаем пересказ",
  "Сверяем с тремя мыслями текста",
  "Готовим итог",
];
const ERUDITION_STEPS: Steps<string> = [
  "Слушаем запись",
  "Считаем слова по списку",
  "Готовим итог",
];
const TEXT_STEPS: Steps<string> = ["Читаем ответ", "Сверяем с целью разговора", "Выбираем главное"];
const VOICE_STEPS: Steps<string> = [
  "Слушаем запись",
  "Считаем слова-паразиты и темп",
  "Выбираем главное",
];

export function analysisWaitStepLabels(
  trainer: WaitTrainer,
  kind: WaitKind,
  stage?: AnalysisWaitStage | null,
): Steps<string> {
  const [first, second, third] = stepsOf(trainer, kind);
  if (stage !== "uploading") return [first, second, third];
  return [kind === "text" ? "Отправляем ответ" : "Отправляем запись", second, third];
}

function stepsOf(trainer: WaitTrainer, kind: WaitKind) {
  if (trainer === "retell") return RETELL_STEPS;
  if (trainer === "erudition") return ERUDITION_STEPS;
  return kind === "text" ? TEXT_STEPS : VOICE_STEPS;
}

/** The small figure that moves while a step is under way. */
export function analysisWaitStepArt(_trainer: WaitTrainer, kind: WaitKind, index: number) {
  if (index === 0) return kind === "text" ? "sheet" : "wave";
  return index === 1 ? "sheet" : "lamp";
}

/** The trainer's hue. */
export const analysisWaitStyleKey = (trainer: WaitTrainer) =>
  trainer === "diagnosis" ? "speech-analysis" : trainer;

/** Takes whose pace and pauses count, so that their analysis takes longer. */
const isMeasuredVoiceTake = (trainer: WaitTrainer, kind: WaitKind = "voice") =>
  kind === "voice" && trainer !== "retell" && trainer !== "erudition";

/** From here on a wait counts as long. */
export function analysisWaitLimitMs(trainer: WaitTrainer, kind?: WaitKind): number {
  if (trainer === "erudition") return 45_000;
  return isMeasuredVoiceTake(trainer, kind) ? 60_000 : 25_000;
}

/** When the next step begins as long as the server says nothing of its own. */
export const WAIT_STEP_TIMES = [4000, 14_000] as const;

const WAITING: Steps<WaitStepStatus> = ["now", "todo", "todo"];

export function analysisWaitStepStatuses(elapsedMs: number): Steps<WaitStepStatus> {
  if (elapsedMs >= WAIT_STEP_TIMES[1]) return ["done", "done", "now"];
  return elapsedMs >= WAIT_STEP_TIMES[0] ? ["done", "now", "todo"] : WAITING;
}

export const analysisWaitStageStatuses = (
  stage: AnalysisWaitStage | undefined,
): Steps<WaitStepStatus> => (stage === "analyzing" ? ["done", "now", "now"] : WAITING);

const formatWaitClock = (seconds: number) => formatDuration(Math.round(seconds));

/** Null unless the device is sure of them. */
function longPausesForWait(features: AudioFeatures | undefined): number | null {
  const quiet = features?.lowVolume;
  if (!quiet || features.reliability === "insufficient_signal") return null;
  if (quiet.count === 0 || quiet.longestDurationSec < 2) return 0;
  const hasAll = (quiet.intervals?.length ?? 0) >= quiet.count;
  return hasAll ? longPauseCount(features) : null;
}

export interface WaitStat {
  value: string;
  caption: string;
}

const ANSWER_CAPTION = "ваш ответ";

/** What is known of a take before anybody has listened to it. */
export function analysisWaitStats(info: AnalysisWaitInfo): WaitStat[] {
  const { kind, trainer, durationSec = 0, textWords = 0, questionAtSec = 0 } = info;
  if (kind === "text") {
    const words = `${wordsNoun(textWords)} в ответе`;
    return textWords > 0 ? [{ value: String(textWords), caption: words }] : [];
  }

  const duration = (caption: string): WaitStat[] =>
    durationSec > 0 ? [{ value: formatWaitClock(durationSec), caption }] : [];
  if (trainer === "retell") {
    return [...duration("пересказ"), { value: "3", caption: "мысли в тексте" }];
  }
  if (trainer === "erudition") return duration("длительность");

  const answerSec = durationSec - questionAtSec;
  if (trainer === "persuasion" && questionAtSec > 0 && answerSec >= 1) {
    return [
      { value: formatWaitClock(questionAtSec), caption: ANSWER_CAPTION },
      { value: formatWaitClock(answerSec), caption: "ответ на вопрос" },
    ];
  }
  return [...duration("длительность"), ...pauses(info), ...pace(info)];
}

function pauses({ features }: AnalysisWaitInfo): WaitStat[] {
  const count = longPausesForWait(features);
  if (count === null) return [];
  const word = pluralRu(count, "пауза", "паузы", "пауз");
  return [{ value: String(count), caption: `${word} дольше ${LONG_PAUSE_SEC} секунд` }];
}

function pace({ withPace, wordsPerMinute = 0 }: AnalysisWaitInfo): WaitStat[] {
  const isKnown = withPace && Number.isInteger(wordsPerMinute) && wordsPerMinute > 0;
  return isKnown
    ? [{ value: String(wordsPerMinute), caption: `${wordsNoun(wordsPerMinute)} в минуту` }]
    : [];
}

/** The tiles stand three in a row, with room for a pace that may still come. */
export const analysisWaitShowsPace = (
  { withPace, trainer, kind }: AnalysisWaitInfo,
  tiles: readonly WaitStat[],
) =>
  Boolean(withPace) &&
  isMeasuredVoiceTake(trainer, kind) &&
  !tiles.some(({ caption }) => caption === ANSWER_CAPTION);

/** Whether the result finds its way without this screen. */
const mayLeaveWait = (trainer: WaitTrainer, queued: boolean) =>
  trainer === "impromptu" || (queued && (trainer === "diagnosis" || trainer === "persuasion"));

/** How long it usually takes, and whether one may leave. */
export function analysisWaitNote({
  kind,
  trainer,
  queued = false,
  wasQueued = false,
  long = false,
  isUnkept = false,
}: AnalysisWaitInfo): string {
  const copy = ANALYSIS_WAIT_COPY;
  const isMeasured = isMeasuredVoiceTake(trainer, kind);
  const hasQueued = queued || wasQueued;

  if (!isUnkept && mayLeaveWait(trainer, hasQueued)) {
    if (!isMeasured || hasQueued) return copy.leave;
    return `${long ? copy.long : `${upperFirst(copy.usually)}.`} ${copy.leave}`;
  }
  if (queued) return kind === "text" ? copy.queuedText : copy.queued;
  if (long) return copy.long;
  if (trainer === "erudition") return copy.usuallyErudition;
  return isMeasured ? copy.usually : copy.usuallyUnmeasured;
}
