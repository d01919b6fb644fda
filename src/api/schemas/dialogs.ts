/*
 * Describes the role-play data as schemas and derives the types from them: a catalog of scenarios,
 * a run with its turns, the result of one turn, the closing analysis and the feedback receipt.
 * Small pieces are declared first and reused below, often by shorthand, so the name of a const
 * such as `hook` or `scales` is also the name of a field in the data, and renaming it changes what
 * is accepted. A nullable field must be present even when it is null; just the `v.optional` ones
 * may be missing. Unknown fields are dropped, not refused.
 */
import * as v from "valibot";
import { uuid } from "./atoms";

/* What the role-play dialogs are made of. An answer that lacks any of it is no answer. */

const whole = v.pipe(v.number(), v.integer());
const textOrNull = v.nullable(v.string());

const trainerKey = v.picklist(["influence", "relations"]);
/** Talks at work, and with people close to one. */
export type DialogTrainerKey = v.InferOutput<typeof trainerKey>;

const strategy = v.picklist(["firm", "yield", "push"]);
export type DialogStrategy = v.InferOutput<typeof strategy>;

const status = v.picklist(["active", "finished", "safety_stop", "abandoned"]);
export type DialogRunStatus = v.InferOutput<typeof status>;

const earlyEnd = v.picklist(["tension", "trust"]);
/** The scale that reached its limit. */
export type DialogEarlyEnd = v.InferOutput<typeof earlyEnd>;

/**
 * There is no lower limit, which `delta` in a turn's result relies on: a tension of -2 with a
 * trust of 1 passes, 0.5 doesn't.
 */
const scales = v.object({ tension: whole, trust: whole });
export type DialogScales = v.InferOutput<typeof scales>;

const audio = v.nullable(v.object({ url: v.string(), durationMs: whole }));
const hook = v.nullable(v.object({ code: v.string(), title: v.string() }));
const character = v.object({ name: v.string(), role: v.string() });

/**
 * Two or four answers fail the node, and with it the whole run or turn result that holds it.
 */
const node = v.object({
  id: v.string(),
  line: v.string(),
  remark: textOrNull,
  hook,
  reveal: v.boolean(),
  audio,
  voiced: v.boolean(),
  answers: v.pipe(
    v.array(v.object({ strategy, title: v.string(), example: v.string() })),
    v.length(3),
  ),
});
/** The character's line that waits for an answer. */
export type DialogNode = v.InferOutput<typeof node>;

const outcome = v.object({
  id: v.picklist(["agreed", "compromise", "yielded", "conflict"]),
  title: v.string(),
  finalLine: v.string(),
  remark: textOrNull,
  audio,
  voiced: v.boolean(),
});
export type DialogOutcome = v.InferOutput<typeof outcome>;

const answer = v.object({
  strategy,
  strategyTitle: v.string(),
  confidence: v.number(),
  lowConfidence: v.boolean(),
  verdict: v.string(),
  quote: textOrNull,
  comment: textOrNull,
});

/**
 * Serves both a run and its analysis, so a change here touches both. Unlike in a turn's result,
 * `answer` can't be null: a turn that got no answer doesn't fit into these lists.
 */
const turnRecord = v.object({
  turn: whole,
  nodeId: v.string(),
  line: v.string(),
  hook,
  said: textOrNull,
  answer,
  scales,
  replayed: v.boolean(),
});
export type DialogTurnRecord = v.InferOutput<typeof turnRecord>;

const safety = v.nullable(
  v.object({
    message: v.string(),
    contacts: v.array(v.object({ label: v.string(), phone: v.string() })),
    resumeLabel: textOrNull,
  }),
);

const scenario = v.object({
  id: uuid,
  /** Also names its picture. */
  slug: v.string(),
  title: v.string(),
  mode: v.string(),
  modeTitle: v.string(),
  difficulty: whole,
  context: v.string(),
  character,
  activeRunId: v.nullable(uuid),
  finishedRuns: whole,
});
export type DialogScenario = v.InferOutput<typeof scenario>;

export const dialogCatalogSchema = v.object({
  trainers: v.array(v.object({ id: trainerKey, title: v.string(), scenarios: v.array(scenario) })),
});
export type DialogCatalog = v.InferOutput<typeof dialogCatalogSchema>;

/**
 * Nothing here ties `node` and `outcome` to `status`, so test the one you need for null instead of
 * inferring it. `replayOf` may be set while its own `runId` is null.
 */
export const dialogRunSchema = v.object({
  runId: uuid,
  scenarioId: uuid,
  publicationId: uuid,
  trainer: trainerKey,
  title: v.string(),
  context: v.string(),
  character,
  status,
  /** The last answered one; the open line is the next. */
  turn: whole,
  scales,
  startScales: scales,
  node: v.nullable(node),
  outcome: v.nullable(outcome),
  turns: v.array(turnRecord),
  replayOf: v.nullable(v.object({ runId: v.nullable(uuid), nodeId: v.string() })),
  analysisReady: v.boolean(),
  resumed: v.boolean(),
  safety,
});
export type DialogRun = v.InferOutput<typeof dialogRunSchema>;

/**
 * The address and the length can each be null on their own here, whereas `audio` of a node or an
 * outcome has both or is null as a whole.
 */
const hybridLine = v.object({
  text: v.string(),
  source: v.picklist(["base", "rewritten", "redirect"]),
  audioUrl: textOrNull,
  durationMs: v.nullable(whole),
  playbackRate: v.number(),
  voiced: v.boolean(),
});
/** The character's reply as it is spoken. */
export type DialogHybridLine = v.InferOutput<typeof hybridLine>;

/**
 * `earlyEnd` has three cases: missing, null, or the name of a scale.
 */
const hybridTurn = v.object({
  line: v.nullable(hybridLine),
  /** Counted turns so far. */
  turnNumber: whole,
  maxTurns: whole,
  baseMaxTurns: whole,
  secretTurnsUnlocked: v.boolean(),
  offTopic: v.boolean(),
  offTopicCount: whole,
  offTopicStreak: whole,
  offTopicLimit: whole,
  counted: v.boolean(),
  notCountedReason: v.nullable(v.picklist(["off_topic", "nonsense", "by_example"])),
  /** The run was stopped without an outcome. */
  closed: v.nullable(v.picklist(["turn_limit", "off_topic_limit"])),
  earlyEnd: v.optional(v.nullable(earlyEnd)),
});
export type DialogHybridTurn = v.InferOutput<typeof hybridTurn>;

/**
 * Narrow `next` by `kind` before reading it: "node" comes with `node`, "outcome" with `outcome`,
 * and null with neither. `hybrid` may be left out, but null is refused.
 */
export const dialogTurnResultSchema = v.object({
  runId: uuid,
  turnId: uuid,
  duplicate: v.boolean(),
  status,
  turn: whole,
  /** As the server understood it. */
  said: textOrNull,
  /** Null when the answer wasn't counted, or the run was stopped. */
  answer: v.nullable(answer),
  scales,
  delta: scales,
  next: v.nullable(
    v.variant("kind", [
      v.object({ kind: v.literal("node"), node }),
      v.object({ kind: v.literal("outcome"), outcome }),
    ]),
  ),
  safety,
  hybrid: v.optional(hybridTurn),
});
export type DialogTurnResult = v.InferOutput<typeof dialogTurnResultSchema>;

/**
 * An `outcome` is required, so a run that was stopped without one has no analysis of this shape.
 * `earlyEnd` may be missing but not null, unlike in a hybrid turn, and there must be exactly four
 * scores.
 */
export const dialogAnalysisSchema = v.object({
  runId: uuid,
  duplicate: v.boolean(),
  trainer: trainerKey,
  outcome,
  motive: v.object({ character, hiddenMotive: v.string(), revealLine: v.string() }),
  scores: v.pipe(
    v.array(
      v.object({
        id: v.string(),
        title: v.string(),
        level: v.picklist(["good", "almost", "grow"]),
        levelTitle: v.string(),
        note: v.string(),
      }),
    ),
    v.length(4),
  ),
  /** The turn that is worth saying anew. */
  mainNow: v.object({
    turn: whole,
    nodeId: v.string(),
    said: textOrNull,
    stronger: v.string(),
    why: v.string(),
  }),
  turns: v.array(turnRecord),
  /** Ids of nodes. */
  replayFrom: v.array(v.string()),
  earlyEnd: v.optional(earlyEnd),
});
export type DialogAnalysis = v.InferOutput<typeof dialogAnalysisSchema>;

/**
 * The score goes through `whole` first, so 4.5 is refused as well as 0 and 6.
 */
export const dialogFeedbackSchema = v.object({
  duplicate: v.boolean(),
  feedback: v.object({
    score: v.pipe(whole, v.minValue(1), v.maxValue(5)),
    comment: textOrNull,
    at: v.string(),
  }),
});
export type DialogFeedbackReceipt = v.InferOutput<typeof dialogFeedbackSchema>;
