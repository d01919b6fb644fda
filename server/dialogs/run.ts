/*
 * Leads one talk with a character through the graph of its scenario, up to an outcome or a stop. A
 * run is made fresh or as a replay; answerRun then changes that object in place, while describing
 * and analysing only read it. Each answer is judged first, and only one that counts adds a turn,
 * moves the scales and leads to another place. Whatever the character says is appended to one
 * list, and the open place and the audio addresses point into it by index, so lines may be added
 * but not removed or reordered.
 */
import type {
  DialogAnalysis,
  DialogEarlyEnd,
  DialogHybridLine,
  DialogHybridTurn,
  DialogNode,
  DialogOutcome,
  DialogRun,
  DialogRunStatus,
  DialogScales,
  DialogTurnRecord,
  DialogTurnResult,
} from "../../src/api/schemas/dialogs";
import { DIALOG_TURNS } from "../../src/api/trainers/trainer-constants";
import { clamp } from "../../src/core/util/clamp";
import { refuse } from "../answers";
import { quoteOf, sentencesOf } from "../coach/own-words";
import { humSeconds } from "../media/sound";
import { judge, type Verdict } from "./judge";
import type { DialogTexts, GraphNode, Next, NotCounted, Scenario } from "./texts";

/** A talk as the server keeps it. */
export interface Run {
  id: string;
  scenarioId: string;
  day: string;
  /**
   * An answer moves it from "active" to "finished", "abandoned" or "safety_stop".
   */
  status: DialogRunStatus;
  /** All that the character has said, in order; each of them can be heard. */
  lines: string[];
  /** The open place, and which of the lines was said there. It stays when a run is stopped. */
  place: Next & { line: number };
  /**
   * Both stay within 0 and 100. The object is shared with the turn records and at first with the
   * scenario, so it is replaced and not written into.
   */
  scales: DialogScales;
  startScales: DialogScales;
  /**
   * Only answers that counted. Those taken over by a replay are among them and use up the budget
   * too.
   */
  turns: DialogTurnRecord[];
  /** Answers that didn't count, by their reason. */
  uncounted: Record<NotCounted, number>;
  /**
   * How many came in a row; any other answer judged without a safety stop sets it back to 0. The
   * limit goes by the total in `uncounted`, not by this.
   */
  offTopicStreak: number;
  /**
   * Stays true once a secret node was reached, and with it the larger budget of turns.
   */
  isSecretOpen: boolean;
  closed: DialogHybridTurn["closed"];
  /**
   * The scale that reached 100 and ended the talk, if one did.
   */
  earlyEnd: DialogEarlyEnd | null;
  /** Which of the safety rules has stopped it. */
  stoppedBy: string | null;
  /**
   * Holds until the next answer.
   */
  isResumed: boolean;
  replayOf: DialogRun["replayOf"];
  /**
   * Set here only when a counted answer ends the run; a safety stop and the off-topic limit leave
   * it null.
   */
  endedAt: number | null;
  feedback: { score: number; comment: string | null; at: string } | null;
  /** By the id of the turn, for those who ask again. */
  results: Record<string, DialogTurnResult>;
}

export function beginRun(scenario: Scenario, id: string, day: string): Run {
  const { start, startScales } = scenario;
  return {
    id,
    scenarioId: scenario.id,
    day,
    status: "active",
    lines: [nodeOf(scenario, start).line],
    place: { kind: "node", id: start, line: 0 },
    scales: startScales,
    startScales,
    turns: [],
    uncounted: { off_topic: 0, nonsense: 0, by_example: 0 },
    offTopicStreak: 0,
    isSecretOpen: false,
    closed: null,
    earlyEnd: null,
    stoppedBy: null,
    isResumed: false,
    replayOf: null,
    endedAt: null,
    feedback: null,
    results: {},
  };
}

/** A new run that stands where the old one passed by, with all that was said before. */
export function replayRun(scenario: Scenario, old: Run, nodeId: string, id: string, day: string) {
  // If the node was passed more than once, the first time is meant. Where it wasn't passed, the
  // index is -1, the lookup gives undefined and the replay is refused.
  const passed = old.turns.findIndex((one) => one.nodeId === nodeId);
  const record = old.turns[passed] ?? refuse(404, "DIALOG_NODE_NOT_FOUND");
  // Copies, so the mark doesn't get into the old run.
  const turns = old.turns.slice(0, passed).map((turn) => ({ ...turn, replayed: true }));
  // After nodes a, b and c, a replay of b keeps the turn at a, takes the scales as that turn left
  // them and opens with b's line. With nothing before it, the old starting scales apply. The lines
  // start anew, so the place points to index 0.
  const run: Run = {
    ...beginRun(scenario, id, day),
    lines: [record.line],
    place: { kind: "node", id: nodeId, line: 0 },
    scales: turns.at(-1)?.scales ?? old.startScales,
    turns,
    isSecretOpen: [...turns, record].some((turn) => nodeOf(scenario, turn.nodeId).secret),
    replayOf: { runId: old.id, nodeId },
  };
  return run;
}

const nodeOf = (scenario: Scenario, id: string): GraphNode =>
  scenario.nodes.find((node) => node.id === id) ?? refuse(404, "DIALOG_NODE_NOT_FOUND");

/**
 * The ids and the mark for a repeated request are left to the caller.
 */
type Reply = Omit<DialogTurnResult, "runId" | "turnId" | "duplicate">;

/** Moves the run by what somebody has said. `isHybrid`: the character also says what didn't count. */
export function answerRun(
  texts: DialogTexts,
  scenario: Scenario,
  run: Run,
  { said, isRecorded, isHybrid }: { said: string; isRecorded: boolean; isHybrid: boolean },
  now: number,
): Reply {
  const node = nodeOf(scenario, run.place.id);
  // Only a typed example is refused, and only when the character can redirect; one spoken aloud
  // counts as an answer.
  const verdict = judge(texts, scenario, node, said, isHybrid && !isRecorded);
  run.isResumed = false;

  // Neither place, scales nor turns change, so the talk can later go on from the same spot.
  if (verdict.kind === "safety") {
    run.status = "safety_stop";
    run.stoppedBy = verdict.stop.id;
    return replyOf(texts, run, { said });
  }
  if (verdict.kind === "uncounted") {
    // Without the character's redirect there is nothing to show for it.
    if (!isHybrid) refuse(503, "DIALOG_TURN_FAILED", { retryable: false });
    return redirect(texts, scenario, run, verdict.reason, said);
  }

  // Kept to report the real change: tension at 95 with a delta of 10 stops at 100, and the reply
  // says 5.
  const before = run.scales;
  const { delta, next, reply, ...answer } = countedAnswer(texts, scenario, node, verdict);
  const scales = {
    tension: clamp(before.tension + delta.tension, 0, 100),
    trust: clamp(before.trust + delta.trust, 0, 100),
  };
  // The longest sentence is quoted; a text without sentences is quoted as a whole.
  const [longest = said] = sentencesOf(said).sort((a, b) => b.length - a.length);
  // Takes the line as it was said in this run, which may begin with a reply to the answer before.
  // The number is right only before the push.
  const record: DialogTurnRecord = {
    turn: run.turns.length + 1,
    nodeId: node.id,
    line: run.lines[run.place.line] ?? node.line,
    hook: node.hook,
    said,
    answer: { ...answer, quote: quoteOf(longest), comment: null },
    scales,
    replayed: false,
  };
  // The turn and the scales must be stored before moveOn, which reads both to see whether the talk
  // is over.
  run.turns.push(record);
  run.scales = scales;
  run.offTopicStreak = 0;

  // Null means that the turns are used up: no line is added, and the place stays at the node just
  // answered.
  const moved = moveOn(texts, scenario, run, next, isHybrid);
  if (moved) {
    const line =
      moved.kind === "node" ? nodeOf(scenario, moved.id).line : finalLine(scenario, moved);
    // The reply to this answer and the next line are one utterance, with one index and one audio
    // address.
    run.lines.push(reply ? `${reply} ${line}` : line);
    run.place = { ...moved, line: run.lines.length - 1 };
  }
  if (run.status !== "active") run.endedAt = now;
  return replyOf(texts, run, {
    said,
    answer: record.answer,
    delta: {
      tension: scales.tension - before.tension,
      trust: scales.trust - before.trust,
    },
    next: moved && placeOf(texts, scenario, run),
    hybrid: isHybrid
      ? hybridOf(texts, run, { line: moved && spokenLine(run, reply ? "rewritten" : "base") })
      : undefined,
  });
}

const finalLine = ({ outcomes }: Scenario, { id }: Next) =>
  outcomes.find((one) => one.id === id)?.finalLine ?? "";

function countedAnswer(
  { strategies }: DialogTexts,
  scenario: Scenario,
  node: GraphNode,
  verdict: Extract<Verdict, { kind: "exit" | "answer" }>,
) {
  const isExit = verdict.kind === "exit";
  // Leaving the talk is recorded as a firm answer, with that answer's delta; if the node has none,
  // its first answer serves.
  const firm = node.answers.find(({ strategy }) => strategy === "firm") ?? node.answers[0];
  const answer = isExit ? firm : verdict.answer;
  if (!answer) throw new Error(`${scenario.slug} ${node.id} has no answers`);
  const confidence = isExit ? 1 : verdict.confidence;
  return {
    strategy: answer.strategy,
    strategyTitle: strategies.find(({ id }) => id === answer.strategy)?.title ?? "",
    confidence,
    lowConfidence: confidence < 0.5,
    verdict: isExit ? "Вы сами закончили разговор" : verdict.verdict,
    delta: answer.delta,
    reply: isExit ? undefined : answer.reply,
    next:
      isExit && scenario.exit
        ? { kind: "outcome" as const, id: scenario.exit.outcome }
        : answer.next,
  };
}

/** Where an answer leads; null when the turns are used up on the way. */
function moveOn(
  { turns }: DialogTexts,
  scenario: Scenario,
  run: Run,
  next: Next,
  isHybrid: boolean,
): Next | null {
  // An outcome named by the answer goes first, even if a scale has just reached 100.
  if (next.kind === "outcome") {
    run.status = "finished";
    return next;
  }
  const { tension, trust } = run.scales;
  // Equality is enough, since the scales are clamped to 100. If both get there at once, tension
  // decides. The scenario needs outcomes with the ids "conflict" and "agreed", or outcomeOf
  // refuses.
  if (tension === 100 || trust === 100) {
    run.earlyEnd = tension === 100 ? "tension" : "trust";
    run.status = "finished";
    return { kind: "outcome", id: tension === 100 ? "conflict" : "agreed" };
  }
  // Comes before the budget is checked: a secret reached with the last ordinary turn still brings
  // its additional ones.
  if (nodeOf(scenario, next.id).secret) run.isSecretOpen = true;
  // Without a counter on the screen nobody would know why it ends.
  if (isHybrid && run.turns.length >= budgetOf(turns, run)) {
    run.status = "abandoned";
    run.closed = "turn_limit";
    return null;
  }
  return next;
}

const budgetOf = (turns: DialogTexts["turns"], { isSecretOpen }: Run) =>
  isSecretOpen ? turns.secret : DIALOG_TURNS;

function redirect(
  texts: DialogTexts,
  scenario: Scenario,
  run: Run,
  reason: NotCounted,
  said: string,
): Reply {
  const lines = scenario.redirects[reason];
  run.lines.push(lines[run.uncounted[reason] % lines.length] ?? "");
  run.uncounted[reason] += 1;
  run.offTopicStreak = reason === "off_topic" ? run.offTopicStreak + 1 : 0;
  // Counts all off-topic answers of the run, also those with good answers in between.
  if (reason === "off_topic" && run.uncounted.off_topic >= texts.turns.offTopicLimit) {
    run.status = "abandoned";
    run.closed = "off_topic_limit";
  }
  const line = spokenLine(run, "redirect");
  return replyOf(texts, run, { said, hybrid: hybridOf(texts, run, { line, reason }) });
}

/**
 * What a plain reply looks like; the caller's fields are laid over it. Status and scales are read
 * at once, so the run has to be changed before this is called.
 */
const replyOf = (texts: DialogTexts, run: Run, reply: Partial<Reply>): Reply => ({
  status: run.status,
  turn: run.turns.length,
  said: null,
  answer: null,
  scales: run.scales,
  delta: { tension: 0, trust: 0 },
  next: null,
  safety: safetyOf(texts, run),
  ...reply,
});

function hybridOf(
  { turns }: DialogTexts,
  run: Run,
  { line, reason = null }: { line: DialogHybridLine | null; reason?: NotCounted | null },
): DialogHybridTurn {
  // A reason is given only for answers that didn't count, so `counted` follows from its absence.
  return {
    line,
    turnNumber: run.turns.length,
    maxTurns: budgetOf(turns, run),
    baseMaxTurns: DIALOG_TURNS,
    secretTurnsUnlocked: run.isSecretOpen,
    offTopic: reason === "off_topic",
    offTopicCount: run.uncounted.off_topic,
    offTopicStreak: run.offTopicStreak,
    offTopicLimit: turns.offTopicLimit,
    counted: reason === null,
    notCountedReason: reason,
    closed: run.closed,
    earlyEnd: run.earlyEnd,
  };
}

/** A tense character talks faster. */
const TENSE_FROM = 65;

/** What the character has said last. */
function spokenLine(run: Run, source: DialogHybridLine["source"]): DialogHybridLine {
  // Takes the end of the list, so the new line must have been added already.
  const index = run.lines.length - 1;
  const { audio, voiced } = voiceOf(run, index);
  return {
    text: run.lines[index] ?? "",
    source,
    audioUrl: audio.url,
    durationMs: audio.durationMs,
    playbackRate: run.scales.tension >= TENSE_FROM ? 1.15 : 1,
    voiced,
  };
}

function voiceOf({ id, lines }: Run, index: number) {
  // Worked out from the text, so the length is known without making the sound.
  const durationMs = Math.round(humSeconds(lines[index] ?? "") * 1000);
  return { audio: { url: `/media/dialogs/${id}/${index}.wav`, durationMs }, voiced: true };
}

function placeOf(texts: DialogTexts, scenario: Scenario, run: Run): NonNullable<Reply["next"]> {
  return run.place.kind === "node"
    ? { kind: "node", node: openNode(texts, scenario, run) }
    : { kind: "outcome", outcome: outcomeOf(scenario, run) };
}

function openNode({ strategies }: DialogTexts, scenario: Scenario, run: Run): DialogNode {
  // The remark, hook and reveal come from the graph, but the line comes from the run, where a
  // reply may stand before it.
  const { id, remark, hook, reveal, answers } = nodeOf(scenario, run.place.id);
  const titleOf = (strategy: string) => strategies.find((one) => one.id === strategy)?.title ?? "";
  // Delta, reply and next are left out of the answers, so the app isn't told beforehand where each
  // one leads.
  return {
    id,
    line: run.lines[run.place.line] ?? "",
    remark,
    hook,
    reveal,
    ...voiceOf(run, run.place.line),
    answers: answers.map(({ strategy, example }) => ({
      strategy,
      title: titleOf(strategy),
      example,
    })),
  };
}

function outcomeOf(scenario: Scenario, run: Run): DialogOutcome {
  const outcome = scenario.outcomes.find(({ id }) => id === run.place.id);
  // A place of another kind has no outcome by its id, so a talk still under way is refused here.
  if (!outcome) refuse(409, "DIALOG_RUN_NOT_FINISHED");
  return {
    ...outcome,
    finalLine: run.lines[run.place.line] ?? outcome.finalLine,
    ...voiceOf(run, run.place.line),
  };
}

function safetyOf({ safety }: DialogTexts, { status, stoppedBy }: Run): DialogRun["safety"] {
  // A rule that is no longer in the texts gives null, as if there were no stop.
  const stop = status === "safety_stop" && safety.find(({ id }) => id === stoppedBy);
  if (!stop) return null;
  const { message, contacts, resumeLabel } = stop;
  return { message, contacts, resumeLabel };
}

/** Somebody may come back to it. */
export const isOpen = (texts: DialogTexts, run: Run) =>
  run.status === "active" || Boolean(safetyOf(texts, run)?.resumeLabel);

export function describeRun(
  texts: DialogTexts,
  scenario: Scenario,
  run: Run,
  now: number,
): DialogRun {
  const { id, publicationId, trainer, title, context, character } = scenario;
  const isFinished = run.status === "finished";
  // The node is held back while a safety rule has stopped the run and after the turn limit. A run
  // closed for off-topic answers still shows it.
  return {
    runId: run.id,
    scenarioId: id,
    publicationId,
    trainer,
    title,
    context,
    character,
    status: run.status,
    turn: run.turns.length,
    scales: run.scales,
    startScales: run.startScales,
    node:
      run.place.kind === "node" && !run.stoppedBy && run.closed !== "turn_limit"
        ? openNode(texts, scenario, run)
        : null,
    outcome: isFinished ? outcomeOf(scenario, run) : null,
    turns: run.turns,
    replayOf: run.replayOf,
    analysisReady: isFinished && isAnalysed(run, now),
    resumed: run.isResumed,
    safety: safetyOf(texts, run),
  };
}

const ANALYSIS_MS = 1000;
/**
 * Ready from exactly one second after the end; without an end, never.
 */
export const isAnalysed = ({ endedAt }: Run, now: number) =>
  endedAt !== null && endedAt + ANALYSIS_MS <= now;

export function analyseRun(texts: DialogTexts, scenario: Scenario, run: Run): DialogAnalysis {
  const { character, motive, trainer } = scenario;
  // The first answer that wasn't firm is the one to work on. If all were firm, the last one is
  // taken, and a run without turns is refused.
  const weak = run.turns.find(({ answer }) => answer.strategy !== "firm");
  const main = weak ?? run.turns.at(-1) ?? refuse(409, "DIALOG_RUN_NOT_FINISHED");
  const { stronger, why } = nodeOf(scenario, main.nodeId);
  return {
    runId: run.id,
    duplicate: false,
    trainer,
    outcome: outcomeOf(scenario, run),
    motive: { character, ...motive },
    scores: texts.skills.map(({ id, title, by, levels }) => {
      const wanted = skillLevel(scenario, run, by);
      const { level, levelTitle, notes } = levels.find((one) => one.level === wanted) ?? {
        level: wanted,
        levelTitle: "",
        notes: [],
      };
      // A note written for this scenario goes first. Otherwise the number of turns picks one, so
      // the same run gets the same note: five turns and three notes give index 2. An empty list
      // gives no index, and the note stays empty.
      const note = scenario.skillNotes?.[id]?.[level] ?? notes[run.turns.length % notes.length];
      return { id, title, level, levelTitle, note: note ?? "" };
    }),
    mainNow: { turn: main.turn, nodeId: main.nodeId, said: main.said, stronger, why },
    turns: run.turns,
    replayFrom: [...new Set(run.turns.map(({ nodeId }) => nodeId))],
    ...(run.earlyEnd && { earlyEnd: run.earlyEnd }),
  };
}

function skillLevel(scenario: Scenario, run: Run, by: DialogTexts["skills"][number]["by"]) {
  if (by === "outcome") {
    // Any outcome besides these two counts as "grow".
    const levels = { agreed: "good", compromise: "almost" } as const;
    return levels[run.place.id as keyof typeof levels] ?? "grow";
  }
  if (by === "reveal") {
    // Counts turns at nodes that reveal something: none is "grow", a firm answer at one of them
    // "good", anything else "almost".
    const heard = run.turns.filter(({ nodeId }) => nodeOf(scenario, nodeId).reveal);
    if (heard.length === 0) return "grow";
    return heard.some(({ answer }) => answer.strategy === "firm") ? "good" : "almost";
  }
  // Here `by` names a strategy to avoid: not used is "good", once is "almost", twice or more is
  // "grow".
  const count = run.turns.filter(({ answer }) => answer.strategy === by).length;
  return count === 0 ? "good" : count === 1 ? "almost" : "grow";
}
