/*
 * Turns one trainer's level row into ready-made texts and numbers for the sheet about the next
 * level. levelPathModel rewrites the requirements in local wording, pathTrialModel picks and
 * describes the single trial, and goalOf counts what is left from both. The trial is built first
 * because the goal line and the progress segments depend on whether it counts. Rule versions below
 * 3 get older wording, day counts and times, and that choice is passed down as rules3. Nothing
 * here keeps state, so the same row and options give the same model.
 */
import {
  type ChallengeStatus,
  type LevelTrialState,
  MASTER_LEVEL,
  TOP_LEVEL,
} from "../../../api/trainers/level-keys";
import { daysCountText, pluralRu } from "../../../core/plural-ru";
import type { TrainerKey } from "../../../core/trainer-key";
import type { LevelRequirement, TrainerLevelRow } from "../api";
import { LOCK_AFTER_STEPS, LOCK_SOON } from "../locks";
import { LEVELS_COPY, ladderLevelName, ladderLevels } from "../texts";
import { TRAINER_PATH_TABLE } from "./path-table";
import { requirementCopyFor } from "./requirement-copy";
import { trialCopyFor } from "./trial-copy";

/**
 * The keys locked, open, pending, tomorrow, soon and done double as trial kinds, since
 * pathTrialModel reads the chip text with PATH_V2_COPY[kind]. Renaming one of them breaks that
 * lookup.
 */
export const PATH_V2_COPY = {
  locked: LOCK_AFTER_STEPS,
  open: "Можно сегодня",
  pending: "Начато",
  tomorrow: "Завтра",
  soon: LOCK_SOON,
  done: "Пройдено",
  start: "Пройти испытание",
  how: LEVELS_COPY.how,
  ladder: LEVELS_COPY.ladder,
  top: LEVELS_COPY.top,
  soonLine: "Пока испытания нет, уровень откроется по шагам.",
  onEntry: "Начать можно на первом экране тренажёра.",
  selfAny: "Часть шагов — по вашей оценке",
};

const PATH_V2_RULES = [
  "Шаги растут от занятий в разные дни. День начинается в 05:00 по Москве.",
  "Считаем первый ответ на тему, а повтор — если он на «Хорошо».",
  "Уровень не снижается. Испытание не вышло — попробуйте завтра.",
];
const SPEECH_RULE = "Выступление считаем, если вы дочитали до конца или читали половину таймера.";

/** As they follow "До", from the first level on. */
const LEVEL_NAMES_AFTER_TO = ["Старта", "Уверенно", "Свободно", "Сильно", "Мастера", "Гуру"];
/**
 * Stands in for each trainer's own timeToMaster when the row's rules are older than version 3.
 */
const OLDER_TIME_TO_MASTER = "≈ 2 месяца";

/**
 * A new state in either union needs a chip text of the same name in PATH_V2_COPY.
 */
type TrialKind = LevelTrialState | ChallengeStatus;

export interface PathTrial {
  kind: TrialKind;
  name: string;
  text: string;
  chip: string;
  action: "start" | null;
  /** Unfolded at first. */
  open: boolean;
  /** As a step towards the next level. */
  counts: boolean;
}

/**
 * Only the type drops selfReported: the spread in levelPathModel still copies it. The sheet speaks
 * of self-rating once, through selfLine, not step by step.
 */
export type PathStep = Omit<LevelRequirement, "selfReported">;

interface PathOptions {
  challengesOn: boolean;
  /** The challenge can be started from the sheet. */
  canStart: boolean;
}

export type LevelPathModel = ReturnType<typeof levelPathModel>;

/** All that the sheet says about one trainer's way to its next level. */
export function levelPathModel(row: TrainerLevelRow, options: PathOptions) {
  // next is null when no further level is ahead; goal, opens and trial then all come out null.
  const { trainer, level, next } = row;
  const path = TRAINER_PATH_TABLE[trainer];
  const rules3 = row.rulesVersion >= 3;
  // The copy is spread after the step so that its label and note replace the server's.
  const steps: PathStep[] = row.reqs.map((step) => ({
    ...step,
    ...requirementCopyFor(trainer, step, rules3),
  }));
  // Steps marked soon stay in the list but get no segment and don't add to the steps left, so they
  // can't hold the goal back.
  const counted = steps.filter(({ soon }) => !soon);
  const trial = pathTrialModel(row, options);
  const selected = next?.level ?? level;
  const isSelfRated = row.reqs.some(({ selfReported }) => selfReported);

  // With three requirements, one done, one unfinished and one soon, plus an open trial, there are
  // three segments (two steps and the trial) and the goal counts 2 left. A step with have 7 and
  // need 5 has its fill capped at 1.
  return {
    game: path.levels[level]?.game ?? row.task,
    goal: next && goalOf(next, counted.filter(({ done }) => !done).length, trial),
    segments: [
      ...counted.map(({ id, have, need, done }) => ({
        id,
        fill: Math.min(1, have / need),
        done,
        trial: false,
        open: false,
      })),
      ...(trial?.counts
        ? [{ id: "trial", fill: 0, done: false, trial: true, open: trial.open }]
        : []),
    ],
    steps,
    trial,
    selfLine: isSelfRated ? (path.selfLine ?? PATH_V2_COPY.selfAny) : null,
    opens: next && `«${next.tier}» откроет ${path.levels[next.level]?.opens ?? ""}`.trim(),
    rungs: ladderLevels(options.challengesOn ? { level: TOP_LEVEL, next } : row).map((rung) => ({
      level: rung,
      caption: rungCaption(trainer, rung, rules3),
    })),
    selected,
    firstCaption: rungCaption(trainer, selected, rules3, next !== null),
    how: trainer === "speech" ? [...PATH_V2_RULES, SPEECH_RULE] : PATH_V2_RULES,
  };
}

/**
 * Kinds for which the goal line may name the trial itself. A locked trial still counts as a step
 * but is called just that.
 */
const WITHIN_REACH: readonly TrialKind[] = ["open", "pending", "tomorrow"];

/**
 * For next.level 3 the name is the third one, «Свободно». Two unfinished steps and a counting
 * trial give num "3"; no steps and an open trial give "1" with the word «испытание».
 */
function goalOf(next: { level: number; tier: string }, stepsLeft: number, trial: PathTrial | null) {
  const name = LEVEL_NAMES_AFTER_TO[next.level - 1] ?? next.tier;
  const label = `До «${name}»`;
  const left = stepsLeft + (trial?.counts ? 1 : 0);
  // Also reached when the trial is done, soon or absent, because none of these adds to the count.
  if (left === 0)
    return { label, num: "✓", words: `Всё готово — «${next.tier}» откроется после занятия` };
  // Here left is exactly 1, as only the trial can have added to it, so the singular «испытание»
  // fits.
  const isOnlyTrial = stepsLeft === 0 && trial !== null && WITHIN_REACH.includes(trial.kind);
  const what = isOnlyTrial ? "испытание" : pluralRu(left, "шаг", "шага", "шагов");
  return { label, num: String(left), words: `${what} до «${name}»` };
}

function pathTrialModel(row: TrainerLevelRow, { canStart }: PathOptions): PathTrial | null {
  const last = lastStepOf(row);
  if (!last) return null;
  const { label, note, progress } = last;
  // A passed row trial wins over the status of the challenge, even when the texts come from the
  // challenge.
  const kind = row.trial?.state === "done" ? "done" : last.kind;
  const isOpen = kind === "open";
  // A run is told only once it has begun and takes more than one success: 1 of 3 is shown, 0 of 3
  // and 1 of 1 are not.
  const isUnderWay = progress && kind !== "done" && progress.need > 1 && progress.have > 0;
  const sentences = [
    note,
    kind === "soon" && PATH_V2_COPY.soonLine,
    isUnderWay && `Подряд: ${progress.have} из ${progress.need}.`,
    isOpen && !canStart && PATH_V2_COPY.onEntry,
  ];
  // An open trial that can't be started from the sheet stays unfolded, but has no action and tells
  // where to begin instead.
  return {
    kind,
    name: `Испытание «${label}»`,
    text: sentences.filter(Boolean).join(" "),
    chip: PATH_V2_COPY[kind],
    action: isOpen && canStart ? "start" : null,
    open: isOpen,
    counts: kind !== "soon" && kind !== "done",
  };
}

/** The challenge that leads to the next level, or else the row's trial. */
function lastStepOf({ trainer, next, trial, challenge }: TrainerLevelRow) {
  if (!next) return null;
  // A challenge aimed at another level is passed over, and the row's trial is used if there is
  // one.
  if (challenge?.targetLevel === next.level) {
    const kind: TrialKind = challenge.live ? challenge.status : "soon";
    return {
      kind,
      label: challenge.name,
      note: challenge.task,
      progress: challenge.progress ?? trial,
    };
  }
  if (!trial) return null;
  // An open trial already tried today has to wait, so it moves to tomorrow; other states pass
  // through unchanged.
  const kind: TrialKind = trial.state === "open" && trial.usedToday ? "tomorrow" : trial.state;
  return { kind, ...trialCopyFor(trainer, trial), progress: trial };
}

/**
 * Joins the name, days, way of playing and usual time with dots. Level 2 of "trainer" takes 4 days
 * under version 3 and 3 under the older rules. The short form keeps only name and days, and falls
 * back to the full one when there are no days.
 */
function rungCaption(trainer: TrainerKey, level: number, rules3: boolean, short = false): string {
  const path = TRAINER_PATH_TABLE[trainer];
  const { game, days, olderDays } = path.levels[level] ?? {};
  const name = ladderLevelName(level);
  const daysPart = daysCaption(level, rules3 ? days : olderDays);
  if (short && daysPart) return `${name} · ${daysPart}`;

  // Only the master and top levels have a usual time, and under the older rules only the master
  // level.
  const times: Partial<Record<number, string>> = rules3
    ? { [MASTER_LEVEL]: path.timeToMaster, [TOP_LEVEL]: path.timeToTop }
    : { [MASTER_LEVEL]: OLDER_TIME_TO_MASTER };
  const time = times[level];
  return [name, daysPart, game, time && `обычно ${time}`].filter(Boolean).join(" · ");
}

/**
 * Below the top level, missing days leave the part out. At the top they give way to the text about
 * a trial, since the days there are counted after the master level.
 */
function daysCaption(level: number, days: number | undefined): string | null {
  if (level < TOP_LEVEL) return days ? `${daysCountText(days)} практики` : null;
  return days ? `${daysCountText(days)} после «Мастера»` : "испытание после «Мастера»";
}
