import type { ChallengeOp } from "../../src/api/trainers/challenges/definition";
import type { TrainerKey } from "../../src/core/trainer-key";

/* What is kept of an attempt at a level challenge. The app reads most of it as it is. */

export interface ChallengeCheckResult {
  checkId: string;
  label: string;
  take: number;
  /** Null when nothing was measured. */
  value: number | boolean | null;
  op: ChallengeOp;
  need: number;
  max: number | null;
  passed: boolean;
  skipped: boolean;
  hidden: boolean;
}

export interface StoryCue {
  letter: string;
  fragment: string;
  /** When it was shown, and how long its answer took; null when it was missed. */
  shownAt?: number;
  spentSec?: number | null;
}

export interface ChallengeAttempt {
  id: string;
  trainer: TrainerKey;
  targetLevel: number;
  challengeId: string;
  takeIds: string[];
  issued: (string | null)[];
  cards?: { takeId: string; cardId: string; text: string; repetitions: number }[];
  speech?: {
    takeId: string;
    lines: string[];
    sceneId: string;
    role: string;
    topic: string;
    view: "full" | "keywords";
  }[];
  story?: { count: number; turnSec: number };
  prompt?: string;
  outcome: "pending" | "passed" | "failed" | "void";
  result?: {
    reason: "decided" | "expired" | "unmeasured" | "recording_failed";
    results: ChallengeCheckResult[];
    firstMiss: ChallengeCheckResult | null;
  };
}

/** With what only the server knows. */
export interface KeptAttempt extends ChallengeAttempt {
  requestId: string;
  day: string;
  startedAt: number;
  decidedAt?: string;
  cues?: StoryCue[];
  /** The levels before and after the verdict. */
  transition?: { from: number; to: number; raised: boolean };
}
