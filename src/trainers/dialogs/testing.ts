/*
 * Builds complete dialog records, each with defaults that a test overrides through `change`. The
 * defaults fit together: the run stands at node n1 with tension 40 and trust 30, and the turn
 * result answers it and leads on to n2. `change` is spread last and shallowly, so a nested object
 * or array in it replaces the default whole.
 */
import type {
  DialogAnalysis,
  DialogNode,
  DialogOutcome,
  DialogRun,
  DialogStrategy,
  DialogTurnRecord,
  DialogTurnResult,
} from "../../api/schemas/dialogs";

/* What tests of the talks need. No part of the app imports it. */

const id = (last: number) => `00000000-0000-4000-8000-${String(last).padStart(12, "0")}`;
/**
 * Ends in twelve digits, 000000000001. The run, the turn result and the analysis share it, so by
 * default they belong to one run.
 */
export const RUN_ID = id(1);

/**
 * The name serves as the id and is repeated in the line, so a test can find the node by its text.
 * Passing `answers` replaces all three strategies, not one of them.
 */
export const nodeOf = (name: string, change: Partial<DialogNode> = {}): DialogNode => ({
  id: name,
  line: `Реплика ${name}`,
  remark: null,
  hook: null,
  reveal: false,
  audio: null,
  voiced: false,
  answers: (["firm", "yield", "push"] as const).map((strategy) => ({
    strategy,
    title: strategy,
    example: `Пример ${strategy}`,
  })),
  ...change,
});

/**
 * One shared object, also used by `analysisOf`: change a copy, or other tests see the change.
 */
export const OUTCOME: DialogOutcome = {
  id: "compromise",
  title: "Компромисс",
  finalLine: "На том и решим.",
  remark: null,
  audio: null,
  voiced: false,
};

/**
 * Every strategy but "firm" gets the same title, so tell answers apart by `strategy` or by the
 * verdict.
 */
const answerOf = (strategy: DialogStrategy = "firm"): DialogTurnRecord["answer"] => ({
  strategy,
  strategyTitle: strategy === "firm" ? "Спокойно и твёрдо" : "Уступка",
  confidence: 1,
  lowConfidence: false,
  verdict: `Вердикт ${strategy}`,
  quote: null,
  comment: null,
});

/**
 * The same object is both the current and the starting scales of a run, and the scales of each
 * default turn.
 */
const SCALES = { tension: 40, trust: 30 };

/**
 * Node, line and reply follow from the number: `turnOf(2)` is at n2 and says "Ответ 2". Overriding
 * `nodeId` leaves the line as it was, because `change` comes after the texts are made.
 */
export const turnOf = (
  turn: number,
  strategy: DialogStrategy = "firm",
  change: Partial<DialogTurnRecord> = {},
): DialogTurnRecord => ({
  turn,
  nodeId: `n${turn}`,
  line: `Реплика n${turn}`,
  hook: null,
  said: `Ответ ${turn}`,
  answer: answerOf(strategy),
  scales: SCALES,
  replayed: false,
  ...change,
});

/**
 * An active run before its first answer: turn 0, no past turns, and scales still equal to the
 * starting ones.
 */
export const runOf = (change: Partial<DialogRun> = {}): DialogRun => ({
  runId: RUN_ID,
  scenarioId: id(2),
  publicationId: id(3),
  trainer: "influence",
  title: "Отчёт в пятницу",
  context: "Пятница, вечер.",
  character: { name: "Олег", role: "Руководитель" },
  status: "active",
  turn: 0,
  scales: SCALES,
  startScales: SCALES,
  node: nodeOf("n1"),
  outcome: null,
  turns: [],
  replayOf: null,
  analysisReady: false,
  resumed: false,
  safety: null,
  ...change,
});

/**
 * Scales and delta agree with `runOf`: 40 − 5 = 35 for tension, 30 + 10 = 40 for trust. Nothing
 * recomputes them, so a test that overrides one should pass the other too.
 */
export const resultOf = (change: Partial<DialogTurnResult> = {}): DialogTurnResult => ({
  runId: RUN_ID,
  turnId: id(4),
  duplicate: false,
  status: "active",
  turn: 1,
  said: "Ответ 1",
  answer: answerOf(),
  scales: { tension: 35, trust: 40 },
  delta: { tension: -5, trust: 10 },
  next: { kind: "node", node: nodeOf("n2") },
  safety: null,
  ...change,
});

/** What a turn says of itself in the hybrid mode. */
export const hybridOf = (
  change: Partial<NonNullable<DialogTurnResult["hybrid"]>> = {},
): NonNullable<DialogTurnResult["hybrid"]> => ({
  line: {
    text: "Ну, допустим.",
    source: "rewritten",
    audioUrl: null,
    durationMs: null,
    playbackRate: 1,
    voiced: false,
  },
  turnNumber: 1,
  maxTurns: 10,
  baseMaxTurns: 10,
  secretTurnsUnlocked: false,
  offTopic: false,
  offTopicCount: 0,
  offTopicStreak: 0,
  offTopicLimit: 3,
  counted: true,
  notCountedReason: null,
  closed: null,
  ...change,
});

/** Skills good, good, almost, grow; three firm turns of five; a compromise. */
export const analysisOf = (change: Partial<DialogAnalysis> = {}): DialogAnalysis => ({
  runId: RUN_ID,
  duplicate: false,
  trainer: "influence",
  outcome: OUTCOME,
  motive: {
    character: { name: "Олег", role: "Руководитель" },
    hiddenMotive: "Он боится директора.",
    revealLine: "Я не открыл письмо.",
  },
  scores: (["good", "good", "almost", "grow"] as const).map((level, index) => ({
    id: `skill-${index}`,
    title: `Навык ${index + 1}`,
    level,
    levelTitle: level,
    note: "Заметка",
  })),
  mainNow: { turn: 2, nodeId: "n2", said: "Ответ 2", stronger: "Скажу иначе", why: "Потому что" },
  turns: [
    turnOf(1),
    turnOf(2, "yield"),
    turnOf(3),
    turnOf(4, "push"),
    turnOf(5, "firm", { answer: { ...answerOf(), quote: "Давайте решим" } }),
  ],
  replayFrom: ["n2", "n3"],
  ...change,
});
