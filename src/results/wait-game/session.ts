import { readStoredText, sessionStorageOrNull, writeStoredText } from "../../core/storage";
import { createStore, useStore } from "../../core/store";
import { track } from "../../core/telemetry/queue";
import type { WaitTrainer } from "../../voice/poll/wait-model";
import type { WaitGameEngine } from "./engine";

/*
 * The page's one game. It outlives the wait, so that whoever plays when the result comes can go on
 * for a moment above it.
 */

export type WaitGameTrainer = WaitTrainer | "first_phrase";

/**
 * "waiting": not yet, or not any more. "ready": the result is there, and the game goes on above it.
 * "paused": that took long enough.
 */
export type WaitGamePhase = "waiting" | "playing" | "ready" | "paused";

export interface WaitGameSession {
  /** From 1. */
  id: number;
  trainer: WaitGameTrainer;
  /** All times are in milliseconds. This one is the wait's. */
  startedAt: number;
  phase: WaitGamePhase;
  engine: WaitGameEngine | null;
  /** The game began at least once. */
  started: boolean;
  /** The score of a game that was put away. */
  pops: number;
  touched: boolean;
  /** When the wait screen went. */
  detachedAt: number | null;
  /** When the result took the game over. */
  readyAt: number | null;
  playedAfterReady: boolean;
  /** The hand-off that shows the game. */
  host: string | null;
}

type SessionId = Pick<WaitGameSession, "id">;

/** How the result came into sight: by its button, without a game in its way, by itself, or not at all. */
export type WaitGameEnd = "button" | "auto" | "idle" | "none";

/** How long a game without a screen waits for the result, or for its wait screen to come back. */
const DETACHED_MS = 2000;
const HANDOFF_IDLE_MS = 4000;
const PLAY_WINDOW_MS = 30_000;
const HIDDEN_KEY = "sanvel.wait-game.hidden.v1";

const current = createStore<WaitGameSession | null>(null);
let lastId = 0;
let isHidden = readStoredText(HIDDEN_KEY, sessionStorageOrNull()) === "1";
let detachTimer: ReturnType<typeof setTimeout> | undefined;
/** Ends the hand-off, or the play in it. */
let handoffTimer: ReturnType<typeof setTimeout> | undefined;

export const useWaitGameSession = () => useStore(current);

/** The session as it is now; null once it has ended. */
function latest(session: SessionId): WaitGameSession | null {
  const now = current.get();
  return now?.id === session.id ? now : null;
}

const isInWait = ({ phase }: WaitGameSession) => phase === "waiting" || phase === "playing";

const wasJustDetached = ({ detachedAt }: WaitGameSession) =>
  detachedAt !== null && Date.now() - detachedAt <= DETACHED_MS;

/** For a wait screen that appears. */
export function attachWaitGame(trainer: WaitGameTrainer, startedAt: number): WaitGameSession {
  const last = current.get();
  let session: WaitGameSession;
  if (last && last.trainer === trainer && isInWait(last) && wasJustDetached(last)) {
    clearTimeout(detachTimer);
    session = { ...last, detachedAt: null };
  } else {
    if (last) endWaitGame(last, "none");
    lastId += 1;
    session = {
      id: lastId,
      trainer,
      startedAt,
      phase: "waiting",
      engine: null,
      started: false,
      pops: 0,
      touched: false,
      detachedAt: null,
      readyAt: null,
      playedAfterReady: false,
      host: null,
    };
  }
  current.set(session);
  return session;
}

/** For a wait screen that goes. */
export function detachWaitGame({ id }: SessionId): void {
  const session = latest({ id });
  if (!session || !isInWait(session)) return;
  current.set({ ...session, detachedAt: Date.now() });
  clearTimeout(detachTimer);
  detachTimer = setTimeout(() => {
    const left = latest({ id });
    if (left && left.detachedAt !== null && left.host === null) endWaitGame(left, "none");
  }, DETACHED_MS);
}

export function startWaitGame({ id }: SessionId, engine: WaitGameEngine): void {
  const session = latest({ id });
  if (session?.phase !== "waiting" || isHidden) return;
  current.set({ ...session, phase: "playing", engine, started: true });
}

/** Until the browser is closed. */
export function hideWaitGame(): void {
  isHidden = true;
  writeStoredText(HIDDEN_KEY, "1", sessionStorageOrNull());
  const session = current.get();
  if (session?.phase !== "playing") return;
  current.set({ ...session, phase: "waiting", engine: null, pops: popsOf(session) });
}

/** For every press on the field. */
export function touchWaitGame({ id }: SessionId): void {
  const session = latest({ id });
  if (!session) return;
  const { phase, readyAt, playedAfterReady } = session;
  const playsOn = phase === "ready" && readyAt !== null && !playedAfterReady;
  if (playsOn) {
    clearTimeout(handoffTimer);
    const leftMs = readyAt + PLAY_WINDOW_MS - Date.now();
    handoffTimer = setTimeout(() => pauseWaitGame({ id }), leftMs);
  }
  if (playsOn || !session.touched) {
    current.set({ ...session, touched: true, playedAfterReady: playedAfterReady || playsOn });
  }
}

function pauseWaitGame({ id }: SessionId): void {
  const session = latest({ id });
  if (session?.phase !== "ready") return;
  if (session.engine) session.engine.paused = true;
  current.set({ ...session, phase: "paused" });
}

/** For a result that is there. True when somebody plays on above it. */
export function claimWaitGameHandoff(host: string, trainers: readonly WaitGameTrainer[]): boolean {
  const session = current.get();
  if (!session || !trainers.includes(session.trainer)) return false;
  if (!isInWait(session)) {
    if (session.host === null) current.set({ ...session, host });
    return latest(session)?.host === host;
  }
  if (!wasJustDetached(session)) return false;

  clearTimeout(detachTimer);
  if (session.phase !== "playing" || !session.touched) {
    endWaitGame(session, "auto");
    return false;
  }
  current.set({ ...session, phase: "ready", readyAt: Date.now(), host });
  const { id } = session;
  handoffTimer = setTimeout(() => endWaitGame({ id }, "idle"), HANDOFF_IDLE_MS);
  return true;
}

/** For a result that goes, or isn't there any more. */
export function releaseWaitGameHandoff(host: string): void {
  const session = current.get();
  if (session?.host !== host) return;
  current.set({ ...session, host: null });
  // Another result may take it over in the same moment.
  setTimeout(() => {
    if (latest(session)?.host === null) endWaitGame(session, "none");
  });
}

export const openWaitGameResult = (session: SessionId) => endWaitGame(session, "button");

export function endWaitGame({ id }: SessionId, via: WaitGameEnd): void {
  const session = latest({ id });
  if (!session) return;
  clearTimeout(detachTimer);
  clearTimeout(handoffTimer);
  current.set(null);

  const { trainer, started, readyAt, playedAfterReady } = session;
  track("wait_game", {
    trainer,
    started,
    pops: popsOf(session),
    played_after_ready_ms:
      playedAfterReady && readyAt !== null ? Math.round(Date.now() - readyAt) : 0,
    opened_result_via: via,
  });
}

const popsOf = ({ engine, pops }: WaitGameSession) => engine?.pops ?? pops;
