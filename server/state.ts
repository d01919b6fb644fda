import type { CoachAnalysis } from "../src/api/schemas/coach-analysis";
import type { CriterionScores } from "../src/api/schemas/criteria";
import type { Preset } from "./flags";
import type { TelegramUser } from "./init-data";

/** A person. What a family keeps about them lies in `families`, under the family's name. */
export interface Account {
  id: string;
  createdAt: string;
  status: "onboarding" | "active" | "deleted";
  locale: "ru" | "en";
  /** The client wants a messenger user from everyone, also from those who signed in by e-mail. */
  user: TelegramUser;
  email?: string;
  guest: boolean;
  /** Set once linking has put the account into the archive: the one that is used in its place. */
  linkedTo?: string;
  onboarding: null | {
    quizVersion: string;
    answers: Record<string, string | string[]>;
    completedAt: string | null;
  };
  /** Is past the first run, and is offered it once more. */
  firstRunReoffer?: true;
  /** Switches of this account alone. */
  flags: Record<string, unknown>;
  config: Record<string, unknown>;
  families: Record<string, object>;
}

/** What `POST /local/accounts` takes. */
export interface NewAccount {
  name?: string;
  /** Whether the first run lies behind them; true unless said otherwise. */
  onboarded?: boolean;
  /** Whether it is offered to them once more. */
  firstRunReoffer?: boolean;
  guest?: boolean;
  email?: string;
  telegramId?: number;
}

/**
 * What the coach should make of a coming take; see `POST /local/takes`. It is ready at once, unless
 * it has stages or a queue to go through.
 */
export interface PlannedTake {
  transcript?: string;
  /** From 0 to 100, for some criteria or all. The words of the analysis follow them. */
  scores?: Partial<CriterionScores>;
  /** Sending is answered with "queued", and the take waits this long before its first stage. */
  queuedMs?: number;
  /** Without a queue, sending takes as long as they do. */
  stages?: TakeStage[];
  outcome?: "ok" | "not_heard" | "off_topic" | "failed";
  /** Takes the place of single fields. */
  analysis?: Partial<CoachAnalysis>;
}

export interface TakeStage {
  stage: "transcribing" | "analyzing";
  ms: number;
  /** What people see of it while they wait; the transcript's beginning unless said otherwise. */
  firstHeard?: string;
  wordsPerMinute?: number;
}

export interface Letter {
  to: string;
  subject: string;
  link?: string;
  code?: string;
}

/** All that outlives a run of the server. It is written as JSON, so it holds plain values only. */
export interface ServerState {
  version: 1;
  /** How far the server's clock is ahead of this machine's. */
  clockAheadMs: number;
  preset: Preset;
  flags: Record<string, unknown>;
  config: Record<string, unknown>;
  accounts: Record<string, Account>;
  /** By the hash of the token: the file is no place to find a sign-in. */
  tokens: Record<string, { accountId: string; expiresAt: number; browser?: string }>;
  /** What was answered to calls that carried a key, to answer the same again. */
  answers: Record<string, { status: number; body: string }>;
  takes: PlannedTake[];
  letters: Letter[];
  /** What a family keeps for everybody together. */
  shared: Record<string, object>;
  /** Content that was put in place of a family's own. */
  content: Record<string, object>;
}

export function newState(preset: Preset = "newest"): ServerState {
  return {
    version: 1,
    clockAheadMs: 0,
    preset,
    flags: {},
    config: {},
    accounts: {},
    tokens: {},
    answers: {},
    takes: [],
    letters: [],
    shared: {},
    content: {},
  };
}
