import type {
  DialogEarlyEnd,
  DialogHybridLine,
  DialogHybridTurn,
  DialogRun,
  DialogTurnResult,
} from "../../../api/schemas/dialogs";
import { DIALOG_TURNS } from "../../../api/trainers/trainer-constants";
import { onAccountChange } from "../../../core/store";
import { applyTurn, characterKey, nextLineKey } from "./conversation";
import type { VoiceAnswerMetrics } from "./score";

/** What the hybrid mode knows of a run beyond the run itself. */
export interface DialogMemory {
  /** As the server last said it. */
  counter: { turnNumber: number; maxTurns: number; baseMaxTurns: number; secret: boolean } | null;
  /** By the key of a line: how the character really said it. */
  lines: Record<string, DialogHybridLine>;
  holds: DialogHold[];
  /** The turns for which a hint was opened. */
  hintTurns: number[];
  voice: VoiceAnswerMetrics[];
  /** The key of the line after which the hidden part began. */
  secretAt: string | null;
  closed: DialogHybridTurn["closed"];
  earlyEnd: DialogEarlyEnd | null;
  /** The person's own score for the talk. */
  feedback: number | null;
}

/** An answer that didn't count. */
export interface DialogHold {
  /** Two in a row have the same. */
  key: string;
  /** The key of the line that it was said to. */
  afterKey: string;
  said: string;
  reason: "nonsense" | "off_topic";
  /** With which the character comes back to the matter. */
  redirect: DialogHybridLine | null;
}

export const INITIAL_DIALOG_MEMORY: DialogMemory = {
  counter: null,
  lines: {},
  holds: [],
  hintTurns: [],
  voice: [],
  secretAt: null,
  closed: null,
  earlyEnd: null,
  feedback: null,
};

/** By run; lost with a reload. */
const memories = new Map<string, DialogMemory>();
onAccountChange(() => memories.clear());

export const readDialogMemory = (runId: string) => memories.get(runId) ?? INITIAL_DIALOG_MEMORY;

/** Answers that didn't count are shown once, while the run is open. */
export const storeDialogMemory = (runId: string, memory: DialogMemory) =>
  void memories.set(runId, { ...memory, holds: [] });

export const currentLineKey = ({ node, turn }: DialogRun): string | null =>
  node && characterKey(turn + 1, node.id);

export function turnCounterOf(run: DialogRun, { counter }: DialogMemory) {
  const answered = counter?.turnNumber ?? run.turn;
  const max = counter?.maxTurns ?? DIALOG_TURNS;
  return {
    turn: Math.min(answered + 1, max),
    max,
    secret: counter?.secret ?? false,
    last: answered + 1 >= max,
  };
}

export const HINTS_PER_RUN = 3;
export const hintsLeft = ({ hintTurns }: DialogMemory) =>
  Math.max(0, HINTS_PER_RUN - hintTurns.length);

/** The memory with a hint opened for this turn; null when there is none left. */
export function takeHint(memory: DialogMemory, turn: number): DialogMemory | null {
  if (memory.hintTurns.includes(turn)) return memory;
  return hintsLeft(memory) > 0 ? { ...memory, hintTurns: [...memory.hintTurns, turn] } : null;
}

/** What the answer to a turn makes of both. */
export function applyHybridTurn(
  run: DialogRun,
  result: DialogTurnResult,
  memory: DialogMemory,
  metrics: VoiceAnswerMetrics | null,
): { run: DialogRun; memory: DialogMemory } {
  const { hybrid, status, answer } = result;
  if (!hybrid || status === "safety_stop") return { run: applyTurn(run, result), memory };
  const { turnNumber, maxTurns, baseMaxTurns, secretTurnsUnlocked: secret, line } = hybrid;
  const counted: DialogMemory = {
    ...memory,
    counter: { turnNumber, maxTurns, baseMaxTurns, secret },
    closed: hybrid.closed,
    earlyEnd: hybrid.earlyEnd ?? null,
  };
  if (!answer) {
    const hold = holdOf(run, result, hybrid);
    return {
      run: { ...run, status },
      memory: hold ? { ...counted, holds: [...memory.holds, hold] } : counted,
    };
  }

  const nextKey = nextLineKey(result);
  const hasJustOpened = secret && memory.counter?.secret === false;
  return {
    run: applyTurn(run, result),
    memory: {
      ...counted,
      lines: nextKey && line ? { ...memory.lines, [nextKey]: line } : memory.lines,
      voice: metrics ? [...memory.voice, metrics] : memory.voice,
      secretAt: hasJustOpened && nextKey ? nextKey : memory.secretAt,
    },
  };
}

export const holdKey = (turnNumber: number) => `h-${turnNumber}`;

function holdOf(
  run: DialogRun,
  { said }: DialogTurnResult,
  { turnNumber, notCountedReason, line }: DialogHybridTurn,
): DialogHold | null {
  const afterKey = currentLineKey(run);
  if (!afterKey || said === null) return null;
  const reason = notCountedReason === "nonsense" ? "nonsense" : "off_topic";
  return { key: holdKey(turnNumber), afterKey, said, reason, redirect: line };
}
