/*
 * Takes one duel through its stages: it is loaded or created, played, sent, and loaded again for
 * the result. Ways into a round pass through `act`, which gets the microphone and asks the server,
 * and then `begin`, which decides between playing and viewing; a duel that was found by the search
 * enters at `begin`. Answers and recordings leave through `send`, which keeps them for another try
 * until they have arrived. Changes of state go through `show`, which drops them once the screen is
 * no longer current, while the microphone is given back regardless.
 */
import type { DuelAttemptBody, DuelDeviceAnswer } from "../../../api/schemas/duels";
import { hapticNotify } from "../../../core/bridge/haptics";
import { serverNow } from "../../../core/server-time";
import { createStore } from "../../../core/store";
import {
  type AnyDuelView,
  acceptDuel,
  createDuel,
  type DuelProtocol,
  duelErrorCode,
  duelRefusalCode,
  getDuel,
  getDuelGames,
  getDuelV2,
  rematchDuel,
  submitDuelAnswers,
  submitDuelAttempt,
} from "./duel-api";
import { DUEL_COPY, duelRefusalText } from "./duel-copy";
import { canStartRound } from "./round-time";
import { prepareDuelClip, type RoundTake } from "./rounds/clip";
import { createStoryTurnRecorder, type StoryTurnRecorder } from "./rounds/story-turn-recorder";

/**
 * With an id the duel exists and is loaded. With a game there is nothing on the server until
 * `create` has been called.
 */
export type DuelTarget = { duelId: string; protocol?: DuelProtocol } | { game: string };

export interface DuelRunState {
  stage: "loading" | "failed" | "intro" | "play" | "sending" | "sendFailed" | "view";
  duel: AnyDuelView | null;
  /** Grows with each start of a round, so that it begins anew. */
  round: number;
  busy: boolean;
  notice: string | null;
  /** Known on the intro alone. */
  day: { used: number; perDay: number } | null;
}

export interface DuelRunServices {
  token: string;
  /** Whether the screen is still there, and belongs to the same person. */
  current(): boolean;
  /** "unsupported" and "denied" have their sentences; "declined" needs none. */
  openMicrophone(): Promise<"open" | "unsupported" | "denied" | "declined">;
  releaseMicrophone(): void;
  onUnavailable(): void;
}

/**
 * A game that isn't listed is played without a microphone: `act` doesn't ask for one and
 * `endRound` has none to release.
 */
const VOICE_GAMES = ["synonyms", "story", "tongue"];
export const isVoiceGame = (game: string) => VOICE_GAMES.includes(game);

/** The server takes no more of this attempt, or has it already. */
const OVER = ["DUEL_ATTEMPT_ALREADY_SUBMITTED", "DUEL_CLOSED", "DUEL_ATTEMPT_NOT_STARTED"];

const MIC_NOTICES = {
  unsupported: DUEL_COPY.micUnsupported,
  denied: DUEL_COPY.micNeeded,
  declined: null,
};

/**
 * One duel on the screen, from the challenge to its result. The microphone is open while a round is
 * played, and at no other time.
 */
export function createDuelRun(target: DuelTarget, services: DuelRunServices) {
  const { token } = services;
  // A duel that is created here speaks v1, and so does an id that comes without a protocol.
  const protocol = "duelId" in target ? (target.protocol ?? "v1") : "v1";
  const state = createStore<DuelRunState>({
    stage: "duelId" in target ? "loading" : "intro",
    duel: null,
    round: 0,
    busy: false,
    notice: null,
    day: null,
  });
  let story: StoryTurnRecorder | null = null;
  // True from the moment the microphone is asked for. It keeps endRound from releasing one that
  // this run didn't take.
  let holdsMicrophone = false;
  /** Kept until it has arrived. */
  let submission: (() => Promise<void>) | null = null;

  const show = (change: Partial<DuelRunState>) => {
    if (services.current()) state.set({ ...state.get(), ...change });
  };
  // The duel on the screen goes before the target, because a created one has no id in its target.
  // Null until then, and load and send do nothing.
  const duelId = () => state.get().duel?.id ?? ("duelId" in target ? target.duelId : null);

  // May be called again at any time: once the recorder and the flag are cleared, a second call has
  // no effect. Sending, leaving and disposing rely on that.
  function endRound() {
    story?.cancel();
    story = null;
    if (holdsMicrophone) services.releaseMicrophone();
    holdsMicrophone = false;
  }

  function fail(error: unknown, change: Partial<DuelRunState>) {
    if (!services.current()) return;
    // When the feature is switched off there is nothing to retry, so the screen is told instead of
    // getting a failed stage.
    if (duelErrorCode(error) === "FEATURE_DISABLED") services.onUnavailable();
    else show(change);
  }

  async function load(): Promise<void> {
    const id = duelId();
    if (!id) return;
    // Only a retry goes back to "loading". After a submission the stage stays "sending" until the
    // result is there, so the screen doesn't flicker.
    if (state.get().stage === "failed") show({ stage: "loading" });
    try {
      const duel = await (protocol === "v2" ? getDuelV2(token, id) : getDuel(token, id));
      show({ duel, stage: "view" });
    } catch (error) {
      // A missing duel won't appear on a second try, so it is treated as unavailable and not as
      // failed.
      const isGone = duelErrorCode(error) === "DUEL_NOT_FOUND";
      if (isGone && services.current()) services.onUnavailable();
      else fail(error, { stage: "failed" });
    }
  }

  async function open(): Promise<void> {
    if ("duelId" in target) return load();
    try {
      const { usedToday: used, perDay } = await getDuelGames(token);
      show({ day: { used, perDay } });
    } catch {
      // Whoever is over the day's limit is told so by the server.
    }
  }

  function begin(duel: AnyDuelView): void {
    // The search opens it before it hands a duel over.
    holdsMicrophone ||= isVoiceGame(duel.game);
    const { round } = duel;
    // The server's clock decides, since the phone's may be wrong. Without time for a round the
    // duel is just shown, and the microphone goes back.
    if (services.current() && round && canStartRound(duel, serverNow())) {
      story?.cancel();
      story = round.game === "story" ? createStoryTurnRecorder() : null;
      // The number grows even when the same duel is resumed, which is how the screen can tell a
      // fresh start from a mere update.
      show({ duel, stage: "play", round: state.get().round + 1 });
    } else {
      endRound();
      show({ duel, stage: "view" });
    }
  }

  /** Leads to a round, or says why there is none. */
  async function act(game: string, ask: () => Promise<AnyDuelView> | AnyDuelView): Promise<void> {
    // A second press while the first is under way is dropped, so that it can't create two duels.
    if (state.get().busy) return;
    show({ busy: true, notice: null });
    try {
      // Set before the wait: whoever leaves while the permission is being asked for still has the
      // microphone released by endRound.
      holdsMicrophone = isVoiceGame(game);
      const microphone = holdsMicrophone ? await services.openMicrophone() : "open";
      if (microphone !== "open") {
        endRound();
        return show({ notice: MIC_NOTICES[microphone] });
      }
      // Asked again after the microphone, because the screen may have closed meanwhile. No duel is
      // created or accepted for somebody who has gone.
      const answer = services.current() ? await ask() : null;
      // Whoever has left may be speaking elsewhere by now.
      if (answer && services.current()) begin(answer);
      else endRound();
    } catch (error) {
      endRound();
      const refusal = duelRefusalCode(error);
      fail(error, { notice: refusal ? duelRefusalText(refusal) : DUEL_COPY.loadFailed });
      if (services.current()) hapticNotify("warning");
    } finally {
      show({ busy: false });
    }
  }

  const actOnDuel = (ask: (duel: AnyDuelView) => Promise<AnyDuelView> | AnyDuelView) => {
    const { duel } = state.get();
    return duel ? act(duel.game, () => ask(duel)) : Promise.resolve();
  };

  async function send(work: (id: string) => Promise<void>): Promise<void> {
    const id = duelId();
    if (!id) return;
    // The id and the contents are fixed now, so each further try sends the same thing to the same
    // duel.
    submission = () => work(id);
    await sendAgain();
  }

  async function sendAgain(): Promise<void> {
    if (!submission) return;
    show({ stage: "sending" });
    try {
      await submission();
      // Cleared before load: if only the loading fails, a later sendAgain doesn't submit a second
      // time.
      submission = null;
      if (!services.current()) return;
      hapticNotify("success");
      await load();
    } catch (error) {
      const code = duelErrorCode(error) ?? "";
      // Trying again would get the same answer, so the submission is dropped and the duel is
      // loaded as it stands. After any other error it is kept, and sendAgain can repeat it.
      if (OVER.includes(code)) {
        submission = null;
        return load();
      }
      fail(error, { stage: "sendFailed" });
      if (services.current()) hapticNotify("error");
    }
  }

  const submitAttempt = (body: DuelAttemptBody) =>
    send((id) => submitDuelAttempt(token, id, body, protocol));

  return {
    state,
    open,
    load,
    begin,
    sendAgain,
    create: (game: string) => act(game, () => createDuel(token, game)),
    accept: () => actOnDuel(({ id }) => acceptDuel(token, id)),
    rematch: () => actOnDuel(({ id }) => rematchDuel(token, id)),
    // No request is needed: the loaded duel goes through act unchanged, which opens the microphone
    // again, and begin checks whether there is still time.
    resume: () => actOnDuel((duel) => duel),

    /** The round is left. The server says what that means. */
    async leaveRound(): Promise<void> {
      endRound();
      if (duelId()) await load();
      else show({ stage: "view" });
    },

    sendAnswers: (answers: DuelDeviceAnswer[]) =>
      send((id) => submitDuelAnswers(token, id, answers, protocol)),

    async sendTake(game: "synonyms" | "tongue", take: RoundTake): Promise<void> {
      show({ stage: "sending" });
      const clip = await prepareDuelClip(take);
      endRound();
      // Without a usable clip nothing is submitted, and the screen returns to the duel.
      if (clip) await submitAttempt({ game, consentVersion: "voice-ai-v1", clip });
      else show({ stage: "view" });
    },

    // Outside a story round there is no recorder, and both calls do nothing.
    beginTurn: (index: number) => story?.begin(index),
    endTurn: (index: number) => story?.end(index),
    async sendStory(count: number): Promise<void> {
      const recorder = story;
      if (!recorder) return;
      // Taken out first, so that a second press finds nothing to send and endRound can't cancel a
      // recorder that is still finishing.
      story = null;
      show({ stage: "sending" });
      const takes = await recorder.finish(count);
      endRound();
      // Promise.all keeps the order, so the clips stay in the order of the turns even if a later
      // one is ready sooner.
      const turns = await Promise.all(takes.map(prepareDuelClip));
      await submitAttempt({ game: "story", consentVersion: "voice-ai-v1", turns });
    },

    dispose: endRound,
  };
}

export type DuelRun = ReturnType<typeof createDuelRun>;
