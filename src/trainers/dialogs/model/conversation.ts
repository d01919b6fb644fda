import type {
  DialogOutcome,
  DialogRun,
  DialogTurnRecord,
  DialogTurnResult,
} from "../../../api/schemas/dialogs";
import { clamp } from "../../../core/util/clamp";
import { pause } from "../../../core/util/pause";
import type { Awaited202 } from "../dialogs-api";

/** One entry of the talk. The key is its own within a run; sounds and notes are attached by it. */
export type ConversationLine = { key: string } & (
  | {
      kind: "character";
      line: string;
      remark: string | null;
      hook: DialogTurnRecord["hook"];
    }
  | {
      kind: "person";
      said: string;
      strategyTitle: string;
      verdict: string;
      lowConfidence: boolean;
    }
  | ({ kind: "outcome" } & Pick<DialogOutcome, "title" | "finalLine" | "remark">)
);

export const characterKey = (turn: number, nodeId: string) => `c-${turn}-${nodeId}`;
export const outcomeKey = (outcomeId: string) => `o-${outcomeId}`;

/** The key of the line that comes after this answer; null when none does. */
export function nextLineKey({ next, turn }: DialogTurnResult): string | null {
  if (!next) return null;
  return next.kind === "node" ? characterKey(turn + 1, next.node.id) : outcomeKey(next.outcome.id);
}

export function conversationLines(run: DialogRun): ConversationLine[] {
  const { turns, node, outcome } = run;
  const lines = turns.flatMap(({ turn, nodeId, line, hook, said, answer }): ConversationLine[] => {
    const asked = { key: characterKey(turn, nodeId), line, remark: null, hook };
    const { strategyTitle, verdict, lowConfidence } = answer;
    const answered = { key: `p-${turn}-${nodeId}`, strategyTitle, verdict, lowConfidence };
    return [
      { kind: "character", ...asked },
      ...(said === null ? [] : [{ kind: "person" as const, said, ...answered }]),
    ];
  });
  if (node && run.status === "active") {
    const { line, remark, hook } = node;
    lines.push({
      kind: "character",
      key: characterKey(run.turn + 1, node.id),
      line,
      remark,
      hook,
    });
  }
  if (outcome) {
    const { title, finalLine, remark } = outcome;
    lines.push({ kind: "outcome", key: outcomeKey(outcome.id), title, finalLine, remark });
  }
  return lines;
}

/** The run as the answer to a turn leaves it. */
export function applyTurn(run: DialogRun, result: DialogTurnResult): DialogRun {
  const { status, turn, scales, said, answer, next, safety } = result;
  if (status === "safety_stop" || !answer || said === null) {
    return { ...run, status, safety, node: null };
  }
  const { node } = run;
  const record = node && {
    turn,
    nodeId: node.id,
    line: node.line,
    hook: node.hook,
    said,
    answer,
    scales,
    replayed: false,
  };
  return {
    ...run,
    status,
    turn,
    scales,
    turns: record ? [...run.turns, record] : run.turns,
    node: next?.kind === "node" ? next.node : null,
    outcome: next?.kind === "outcome" ? next.outcome : run.outcome,
    safety: null,
    resumed: false,
  };
}

export const DIALOG_SCALE_TITLES = { tension: "Напряжение", trust: "Доверие" } as const;

/** How much of its bar a scale fills. */
export const scalePercent = (value: number) => Math.round(clamp(value, 0, 100));

/** Null when a stopped talk can't go on. */
export function resumeLabelOf({ status, safety }: DialogRun): string | null {
  const label = status === "safety_stop" ? safety?.resumeLabel : null;
  return label?.trim() ? label : null;
}

export const telHref = (phone: string) => `tel:${phone.replace(/[^\d+]/g, "")}`;

/** Nothing begins without the consent. */
export async function beginConversation<Value>({
  consent,
  start,
}: {
  consent: () => Promise<boolean>;
  start: () => Promise<Value>;
}): Promise<{ kind: "started"; value: Value } | { kind: "declined" }> {
  return (await consent()) ? { kind: "started", value: await start() } : { kind: "declined" };
}

/** Asks until there is an answer. "slow": there is none yet, and the person decides what to do. */
export async function sendUntilAnswered<Value>({
  send,
  wait = pause,
  maxPending = 12,
  pauseMs = 1500,
}: {
  send: () => Promise<Awaited202<Value>>;
  wait?: (ms: number) => Promise<void>;
  maxPending?: number;
  pauseMs?: number;
}): Promise<Value | "slow"> {
  for (let attempt = 0; ; attempt += 1) {
    const answer = await send();
    if (answer.kind === "done") return answer.value;
    if (attempt === maxPending) return "slow";
    await wait(pauseMs);
  }
}
