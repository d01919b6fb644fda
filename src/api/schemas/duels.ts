/*
 * Defines what a duel looks like on its way to and from the server, and the time limits of its
 * rounds. Lists such as `DUEL_GAMES` feed both the picklists and the types, and small schemas are
 * declared before the larger ones that take them in. A matchmaking ticket names its duel by
 * `duelId` once it is `ready` or `started`; a `DuelView` then holds the round, both attempts and
 * the result. Fields are checked for their shape first, and the rules between fields, such as
 * hiding answers while a duel is open, run after that.
 */
import * as v from "valibot";
import {
  STORY_TURN_SECONDS,
  STORY_TURNS,
  SYNONYMS_MINUTE_SECONDS,
} from "../trainers/trainer-constants";
import { count, uuid as id, positive, timestamp as time, trimmedText, url } from "./atoms";

/*
 * Duels as the server tells of them. A field too many is refused like one that is missing: it could be
 * an answer that nobody may see before they have played.
 */

export const DUEL_GAMES = ["synonyms", "story", "device", "tongue"] as const;
/**
 * A new game makes the compiler ask for its playing time and its grace, since both are records
 * over this type. It doesn't ask for a branch in `round`, which has to be added by hand.
 */
export type DuelGame = (typeof DUEL_GAMES)[number];

export const BOT_LEVELS = ["easy", "medium", "hard", "extreme"] as const;
export type BotLevel = (typeof BOT_LEVELS)[number];

/**
 * A code that isn't listed fails the whole duel view, so it has to be added here before the server
 * may send it.
 */
const DUEL_REFUSALS = [
  "daily_limit",
  "expired",
  "closed",
  "own_duel",
  "taken",
  "blocked",
  "already_played",
  "not_participant",
  "rematch_exists",
  "rematch_window",
] as const;
export type DuelRefusal = (typeof DUEL_REFUSALS)[number];

const DUEL_SCORE_REASONS = [
  "late",
  "unmeasured",
  "inaccurate",
  "implausible",
  "length",
  "not_finished",
  "failed",
] as const;
export type DuelScoreReason = (typeof DUEL_SCORE_REASONS)[number];

/**
 * With the seconds per line this gives a device round of 5 × 20 = 100 seconds; the 15 of grace
 * bring `duelDeadlineMs` to 115,000.
 */
export const DUEL_DEVICE_LINES = 5;
export const DUEL_DEVICE_LINE_SEC = 20;

/** What a round takes, in seconds. */
export const DUEL_PLAY_SEC: Record<DuelGame, number> = {
  synonyms: SYNONYMS_MINUTE_SECONDS,
  story: STORY_TURNS * STORY_TURN_SECONDS,
  device: DUEL_DEVICE_LINES * DUEL_DEVICE_LINE_SEC,
  tongue: 30,
};

/** For starting the round and for sending it. A device round has nothing long to send. */
const GRACE_SEC: Record<DuelGame, number> = { synonyms: 45, story: 45, device: 15, tongue: 45 };

/** How long an opponent is looked for before a bot steps in. The rules in `duels.json` name it too. */
export const DUEL_SEARCH_SEC = 30;

/** For a friend's answer, and then for a rematch. */
export const DUEL_OPEN_HOURS = 48;

/** From the moment that a round is handed out until its answers must be in. The server decides. */
export const duelDeadlineMs = (game: DuelGame): number =>
  (DUEL_PLAY_SEC[game] + GRACE_SEC[game]) * 1000;

const game = v.picklist(DUEL_GAMES);
const source = v.picklist(["friend", "matchmaking"]);
const opponentKind = v.picklist(["human", "bot"]);
const status = v.picklist(["open", "finished", "expired", "cancelled"]);
const side = v.picklist(["challenger", "opponent"]);
const outcome = v.picklist(["challenger", "opponent", "tie"]);
/**
 * Null is already allowed here, so the objects that take it in can say `ok` without a refusal.
 */
const refusal = v.nullable(v.picklist(DUEL_REFUSALS));
const someText = v.pipe(v.string(), v.nonEmpty());

/**
 * The two kinds share no field but `kind`: a bot has a label and no nickname, and one that is sent
 * with a nickname is refused. A bot's texts can't be empty, a person's nickname can.
 */
const opponent = v.variant("kind", [
  v.strictObject({ kind: v.literal("human"), nickname: v.string() }),
  v.strictObject({
    kind: v.literal("bot"),
    level: v.picklist(BOT_LEVELS),
    label: someText,
    modelVersion: someText,
  }),
]);
export type DuelOpponent = v.InferOutput<typeof opponent>;

/**
 * `synonyms` and `answer` are optional because they give the solution away: they must be absent
 * while the duel is open, which `duelViewSchema` checks through `showsAnswers`. A story needs
 * exactly `STORY_TURNS` turns, the same constant that sets its playing time.
 */
const round = v.variant("game", [
  v.strictObject({
    game: v.literal("synonyms"),
    word: v.string(),
    letter: v.string(),
    synonyms: v.optional(v.array(v.string())),
  }),
  v.strictObject({
    game: v.literal("story"),
    turns: v.pipe(
      v.array(v.strictObject({ letter: v.string(), fragment: v.string() })),
      v.length(STORY_TURNS),
    ),
  }),
  v.strictObject({
    game: v.literal("device"),
    items: v.array(
      v.strictObject({
        key: count,
        line: v.string(),
        options: v.array(v.strictObject({ id: v.string(), title: v.string() })),
        answer: v.optional(v.string()),
      }),
    ),
  }),
  v.strictObject({
    game: v.literal("tongue"),
    twisterId: v.string(),
    text: v.string(),
    repetitions: positive,
  }),
]);
export type DuelRound = v.InferOutput<typeof round>;
/**
 * Picks one branch of the union: `DuelRoundOf<"story">` is the one with `turns`. A game without a
 * branch in `round` gives `never`.
 */
export type DuelRoundOf<Game extends DuelGame> = Extract<DuelRound, { game: Game }>;

/**
 * A tongue twister of 12 words said in 5 seconds is 2.4 words a second, so its score is 240. The
 * tiebreak has no lower limit. Values in `detail` are numbers or lists of strings or booleans; a
 * bare string there fails the duel.
 */
const score = v.strictObject({
  counted: v.boolean(),
  /** Words, phrases or right answers; of a tongue twister a hundred times the words in a second. */
  score: count,
  tiebreak: v.nullable(v.pipe(v.number(), v.integer())),
  reason: v.nullable(v.picklist(DUEL_SCORE_REASONS)),
  detail: v.record(v.string(), v.union([v.number(), v.array(v.string()), v.array(v.boolean())])),
});
export type DuelAttemptScore = v.InferOutput<typeof score>;

/** The answers are in the round, or can be told from it. */
const showsAnswers = (shown: DuelRound) =>
  (shown.game === "synonyms" && shown.synonyms !== undefined) ||
  (shown.game === "device" && shown.items.some(({ answer }) => answer !== undefined));

/**
 * A bot must come from matchmaking and must be described, so a null opponent fails. With a human,
 * null passes, as when nobody has joined yet, and just a bot in that place is refused.
 */
const opponentFits = (duel: {
  source: "friend" | "matchmaking";
  opponentKind: "human" | "bot";
  opponent: DuelOpponent | null;
}) =>
  duel.opponentKind === "bot"
    ? duel.source === "matchmaking" && duel.opponent?.kind === "bot"
    : duel.opponent?.kind !== "bot";

/**
 * The checks at the end run once the fields have their types, so they can read them freely. A
 * round may appear only beside one's own attempt. While the status is `open`, neither a solution
 * nor the opponent's score may be there, though `started` and `submitted` may; even an empty
 * `synonyms` list counts as a solution. `v.forward` reports that failure under `round`.
 */
export const duelViewSchema = v.pipe(
  v.strictObject({
    id,
    game,
    gameTitle: v.string(),
    source,
    opponentKind,
    status,
    createdAt: time,
    expiresAt: time,
    closedAt: v.nullable(time),
    startParam: v.pipe(v.string(), v.maxLength(64)),
    link: url,
    you: v.strictObject({ side: v.nullable(side), nickname: v.string() }),
    opponent: v.nullable(opponent),
    round: v.nullable(round),
    attempt: v.nullable(
      v.strictObject({
        issuedAt: time,
        deadline: time,
        submitted: v.boolean(),
        score: v.nullable(score),
      }),
    ),
    opponentAttempt: v.nullable(
      v.strictObject({ started: v.boolean(), submitted: v.boolean(), score: v.nullable(score) }),
    ),
    accept: v.nullable(v.strictObject({ ok: v.boolean(), refusal })),
    rematch: v.nullable(v.strictObject({ ok: v.boolean(), refusal, duelId: v.nullable(id) })),
    result: v.nullable(v.strictObject({ outcome, youWon: v.nullable(v.boolean()) })),
    perDay: count,
    usedToday: count,
  }),
  v.check((duel) => opponentFits(duel), "Opponent kind/source mismatch"),
  v.check((duel) => !duel.round || duel.attempt !== null, "Round requires own started attempt"),
  v.forward(
    v.check(
      (duel) => duel.status !== "open" || !duel.round || !showsAnswers(duel.round),
      "Answer keys are hidden before settlement",
    ),
    ["round"],
  ),
  v.check(
    (duel) => duel.status !== "open" || !duel.opponentAttempt?.score,
    "Opponent score is hidden before settlement",
  ),
);
export type DuelView = v.InferOutput<typeof duelViewSchema>;

/**
 * A bot's row must have a null `opponentNickname`, as its name is in `opponent`. `issuedAt` and
 * `deadline` are both null or both set, so testing one of them is enough.
 */
const duelRowSchema = v.pipe(
  v.strictObject({
    id,
    game,
    gameTitle: v.string(),
    status,
    side,
    opponentNickname: v.nullable(v.string()),
    source,
    opponentKind,
    opponent: v.nullable(opponent),
    issuedAt: v.nullable(time),
    deadline: v.nullable(time),
    createdAt: time,
    expiresAt: time,
    submitted: v.boolean(),
    youWon: v.nullable(v.boolean()),
    outcome: v.nullable(outcome),
  }),
  v.check(
    (row) => opponentFits(row) && (row.opponentKind === "human" || row.opponentNickname === null),
    "Opponent kind/source mismatch",
  ),
  v.check(
    (row) => (row.issuedAt === null) === (row.deadline === null),
    "Attempt timing must be complete",
  ),
);
export type DuelListRow = v.InferOutput<typeof duelRowSchema>;

export const duelListSchema = v.strictObject({
  duels: v.array(duelRowSchema),
  perDay: count,
  usedToday: count,
});
export type DuelList = v.InferOutput<typeof duelListSchema>;

/**
 * Plain entries, not a schema, so that each state of a ticket can spread them into its own strict
 * object.
 */
const search = {
  id,
  game,
  botLevel: v.picklist(BOT_LEVELS),
  createdAt: time,
  serverNow: time,
  deadline: time,
};
/**
 * Why a ticket ended, for `cancelled` and `expired` alike. Apart from "daily_limit", these codes
 * differ from those in `DUEL_REFUSALS`.
 */
const reason = v.picklist([
  "cancelled",
  "presence_expired",
  "ready_expired",
  "opponent_unavailable",
  "daily_limit",
  "account_unavailable",
  "feature_disabled",
]);

/**
 * `state` decides which fields exist: `pollAfterMs` while searching, the two confirmations and
 * `readyDeadline` just in `ready`. Narrow by it before reading `duelId` or `opponent`.
 */
export const matchmakingTicketSchema = v.variant("state", [
  v.strictObject({
    ...search,
    state: v.literal("searching"),
    pollAfterMs: positive,
  }),
  v.strictObject({
    ...search,
    state: v.literal("ready"),
    duelId: id,
    opponent,
    readyDeadline: time,
    ownConfirmed: v.boolean(),
    peerConfirmed: v.boolean(),
  }),
  v.strictObject({ ...search, state: v.literal("started"), duelId: id, opponent }),
  v.strictObject({ ...search, state: v.literal("cancelled"), reason }),
  v.strictObject({ ...search, state: v.literal("expired"), reason }),
]);
export type MatchmakingTicket = v.InferOutput<typeof matchmakingTicketSchema>;

/**
 * Having no ticket is said with `{ ticket: null }`; an empty object is refused.
 */
export const currentTicketSchema = v.strictObject({ ticket: v.nullable(matchmakingTicketSchema) });

export const joinRequestSchema = v.strictObject({
  game,
  botLevel: v.picklist(BOT_LEVELS),
  clientRequestId: id,
});
export type JoinRequest = v.InferOutput<typeof joinRequestSchema>;

export const confirmRequestSchema = v.strictObject({ duelId: id });

/**
 * The version is a literal, so rules under a new version fail to parse until it is changed here.
 */
export const duelRulesSchema = v.strictObject({
  version: v.literal("duel-rules-v1"),
  title: trimmedText(1, 200),
  paragraphs: v.pipe(v.array(trimmedText(1, 4000)), v.minLength(1), v.maxLength(20)),
});
export type DuelRulesDocument = v.InferOutput<typeof duelRulesSchema>;

/** A recording as it is sent. */
export interface DuelClip {
  audioBase64: string;
  audioFormat: string;
}

/**
 * Device rounds aren't part of this type, as they have no clip to send. In a story an entry of
 * `turns` may be null, so test each one before reading its audio.
 */
export type DuelAttemptBody = { consentVersion: "voice-ai-v1" } & (
  | { game: "synonyms" | "tongue"; clip: DuelClip }
  | { game: "story"; turns: (DuelClip | null)[] }
);

export interface DuelDeviceAnswer {
  key: number;
  deviceId: string;
}
