/*
 * Runs duels from the challenge to the result, with all of them in one shared record. openDuel
 * draws the round, issue starts a side's clock, submit scores the answer, and settle closes the
 * duel. Nothing happens by timer: duelById and duelsOf settle what they return, so a reader sees
 * the status that fits the present time. Matchmaking opens and issues its duels through the same
 * functions, and the league reads its results from playedDuels.
 */
import { randomUUID } from "node:crypto";
import {
  type BotLevel,
  DUEL_GAMES,
  DUEL_OPEN_HOURS,
  DUEL_PLAY_SEC,
  type DuelAttemptScore,
  type DuelGame,
  type DuelListRow,
  type DuelOpponent,
  type DuelRefusal,
  type DuelRound,
  type DuelView,
  duelDeadlineMs,
} from "../../src/api/schemas/duels";
import { LEAGUE_DUELS_PER_DAY } from "../../src/api/trainers/league-rules";
import { HOUR_MS } from "../../src/core/app-day";
import { type Call, isRecord, readBody, refuse } from "../answers";
import content from "../content/duels.json" with { type: "json" };
import { compareScores, judge, playAsBot, uncounted } from "../duels/judge";
import { drawRound, withoutAnswers } from "../duels/rounds";
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { areApart, nicknameOf } from "./league-members";
import { notePractice } from "./progress";

type Side = "challenger" | "opponent";

/**
 * One side's run at the round. It exists from the moment the round is issued, so null means that
 * this side has not started.
 */
interface Attempt {
  issuedAt: number;
  deadline: number;
  submittedAt: number | null;
  score: DuelAttemptScore | null;
}

/** Times are in ms. The opponent is missing until a friend accepts, and for good where a bot plays. */
export interface Duel {
  id: string;
  game: DuelGame;
  source: "friend" | "matchmaking";
  bot: BotLevel | null;
  status: DuelView["status"];
  createdAt: number;
  closedAt: number | null;
  /**
   * Account ids. A rematch or a match names the opponent from the start, before that side has an
   * attempt.
   */
  people: Record<Side, string | null>;
  attempts: Record<Side, Attempt | null>;
  /** With its answers. */
  round: DuelRound;
  outcome: Side | "tie" | null;
  /**
   * Set once a rematch has been opened from this duel, which blocks a second one.
   */
  rematchId: string | null;
}

const TITLES: Record<DuelGame, string> = {
  synonyms: "Синонимы за минуту",
  story: "Небылица",
  device: "Распознай приём",
  tongue: "Темп скороговорки",
};

const BOT_NAMES: Record<BotLevel, string> = {
  easy: "Бот · лёгкий",
  medium: "Бот · средний",
  hard: "Бот · сложный",
  extreme: "Бот · экстремальный",
};

const MINI_APP = "https://t.me/sanvel_bot/app";
const PER_DAY = LEAGUE_DUELS_PER_DAY;
/** To answer a challenge, and to ask for a rematch. */
const OPEN_MS = DUEL_OPEN_HOURS * HOUR_MS;
const KEPT_DUELS = 1000;
const SHOWN_DUELS = 50;

const iso = (ms: number) => new Date(ms).toISOString();
const otherSide = (side: Side): Side => (side === "challenger" ? "opponent" : "challenger");

/** One short round that two play apart. Both get the same task, and see its answers when both are done. */
export const duels = defineFamily({
  name: "duels",
  shared: () => ({ duels: {} as Record<string, Duel> }),
  content,
  routes(app, service) {
    const caller = (c: Call) => {
      const account = service.account(c);
      if (!service.isOn(account, "duels_v1")) refuse(403, "FEATURE_DISABLED");
      return account;
    };

    // The history of the search needs it, also where friends' duels are off.
    app.get("/v1/duels/games", (c) => {
      const account = service.account(c);
      const games = DUEL_GAMES.map((id) => ({ id, title: TITLES[id] }));
      return c.json({ games, ...allowance(service, account) });
    });

    app.get("/v1/duels", (c) => {
      const account = caller(c);
      // The filter runs after the cut to 50 duels, so matchmaking duels among those 50 make this
      // list shorter.
      const rows = shownDuels(service, account).filter(({ source }) => source === "friend");
      const list = rows.map((duel) => {
        // Drops the two times, which only the second version of the list carries.
        const { issuedAt: _, deadline: __, ...row } = rowOf(service, duel, account);
        return row;
      });
      return c.json({ duels: list });
    });

    app.get("/v2/duels", (c) => {
      const account = caller(c);
      const rows = shownDuels(service, account).map((duel) => rowOf(service, duel, account));
      return c.json({ duels: rows, ...allowance(service, account) });
    });

    for (const path of ["/v1/duels/:id", "/v2/duels/:id"] as const) {
      app.get(path, (c) => {
        const account = caller(c);
        return c.json(viewOf(service, findDuel(service, account, c.req.param("id")), account));
      });

      app.post(`${path}/answers`, async (c) => {
        const account = caller(c);
        const { answers } = await readBody(c);
        if (!Array.isArray(answers)) refuse(400, "ANSWERS_REQUIRED");
        // Odd entries are not refused. One without a key becomes NaN, and if a key comes twice,
        // the Map keeps the later answer.
        const given = answers.map((answer) => {
          const { key, deviceId } = isRecord(answer) ? answer : {};
          return [Number(key), String(deviceId)] as const;
        });
        const duel = findDuel(service, account, c.req.param("id"));
        const score = submit(service, account, duel, ["device"], { answers: new Map(given) });
        return c.json({ score });
      });

      app.post(`${path}/attempt`, async (c) => {
        const account = caller(c);
        const { game, clip, turns, consentVersion } = await readBody(c);
        if (consentVersion !== "voice-ai-v1") refuse(400, "CONSENT_REQUIRED");
        // A story may come as several turns, and everything else counts as one clip. Only a yes or
        // no per clip goes on to the scoring, not the audio.
        const recorded = (game === "story" && Array.isArray(turns) ? turns : [clip]).map(isClip);
        const duel = findDuel(service, account, c.req.param("id"));
        // Holds the named game if it is a voice game, and is empty otherwise. An empty list makes
        // submit refuse with GAME_MISMATCH.
        const voiceGames = DUEL_GAMES.filter((one) => one !== "device" && one === game);
        const planned = service.nextPlannedTake();
        const { transcript, outcome } = planned ?? {};
        // With no planned take the outcome is undefined, and the recording counts as heard.
        const isHeard = outcome === undefined || outcome === "ok";
        const said = isHeard ? { recorded, transcript } : "failed";
        return c.json({ score: submit(service, account, duel, voiceGames, said) });
      });
    }

    app.post("/v1/duels", async (c) => {
      const account = caller(c);
      const { game } = await readBody(c);
      const known = DUEL_GAMES.find((one) => one === game) ?? refuse(400, "GAME_UNKNOWN");
      // The limit is checked before the duel is opened, so a refused request leaves nothing
      // behind.
      refuseIf(limitOf(service, account));
      const duel = openDuel(service, { game: known, challenger: account });
      issue(service, duel, "challenger");
      return c.json(viewOf(service, duel, account));
    });

    app.post("/v1/duels/:id/accept", (c) => {
      const account = caller(c);
      const duel = findDuel(service, account, c.req.param("id"));
      refuseIf(acceptRefusal(service, duel, account));
      // The opponent is entered in the same step as the check, with no await between, so two
      // people cannot both take one challenge.
      duel.people.opponent = account.id;
      issue(service, duel, "opponent");
      return c.json(viewOf(service, duel, account));
    });

    app.post("/v1/duels/:id/rematch", (c) => {
      const account = caller(c);
      const duel = findDuel(service, account, c.req.param("id"));
      const side = sideOf(duel, account);
      refuseIf(side ? rematchRefusal(service, duel, account) : "not_participant");
      const friend = side && personIn(service, duel, otherSide(side));
      // Naming the friend reserves the rematch: acceptRefusal answers "taken" to anybody else.
      const rematch = openDuel(service, {
        game: duel.game,
        challenger: account,
        opponent: friend ?? undefined,
      });
      duel.rematchId = rematch.id;
      issue(service, rematch, "challenger");
      return c.json(viewOf(service, rematch, account));
    });
  },
});

/**
 * Checks only that some audio text is there, at least 16 characters long. It does not decode it.
 */
const isClip = (value: unknown): boolean =>
  isRecord(value) && typeof value.audioBase64 === "string" && value.audioBase64.length >= 16;

function refuseIf(refusal: DuelRefusal | null): void {
  if (refusal) refuse(409, "DUEL_REFUSED", { refusal });
}

/**
 * Stores a new open duel and drops the oldest one when there are more than KEPT_DUELS. No attempt
 * is issued here: the caller does that, at once for a challenge or after confirmation for a match.
 * Without a source it counts as a friend's duel.
 */
export function openDuel(
  service: Service,
  plan: {
    game: DuelGame;
    challenger: Account;
    opponent?: Account;
    source?: Duel["source"];
    bot?: BotLevel;
  },
): Duel {
  const { game, challenger, opponent, source = "friend", bot = null } = plan;
  const duel: Duel = {
    id: randomUUID(),
    game,
    source,
    bot,
    status: "open",
    createdAt: service.now(),
    closedAt: null,
    people: { challenger: challenger.id, opponent: opponent?.id ?? null },
    attempts: { challenger: null, opponent: null },
    round: drawRound(game, duels.content(service)),
    outcome: null,
    rematchId: null,
  };
  const all = duels.shared(service).duels;
  all[duel.id] = duel;
  // String keys keep their order of insertion, and ids of this form are no integer keys, so the
  // first key is the oldest duel.
  const [oldest] = Object.keys(all);
  if (oldest && Object.keys(all).length > KEPT_DUELS) delete all[oldest];
  return duel;
}

/** From now on the round runs for this side. */
export function issue(service: Service, duel: Duel, side: Side): void {
  // Calling this again for the same side would replace its attempt, with the score and the
  // deadline.
  const issuedAt = service.now();
  const deadline = issuedAt + duelDeadlineMs(duel.game);
  duel.attempts[side] = { issuedAt, deadline, submittedAt: null, score: null };
}

export const sideOf = ({ people }: Duel, { id }: Account): Side | null =>
  people.challenger === id ? "challenger" : people.opponent === id ? "opponent" : null;

/** Strangers see a challenge that is still open, and nothing of one that others have played. */
function findDuel(service: Service, account: Account, id: string): Duel {
  // The ids are made in lower case, so an id typed in capitals still matches. duelById also
  // settles the duel, which means that an expired challenge no longer counts as open to all.
  const duel = duelById(service, id.toLowerCase());
  const isOpenToAll = duel?.status === "open" && duel.source === "friend";
  return duel && (isOpenToAll || sideOf(duel, account)) ? duel : refuse(404, "DUEL_NOT_FOUND");
}

export function duelById(service: Service, id: string): Duel | undefined {
  const all = duels.shared(service).duels;
  // Looks at own keys only, so an id such as "constructor" does not reach the prototype of the
  // record.
  const duel = Object.hasOwn(all, id) ? all[id] : undefined;
  if (duel) settle(service, duel);
  return duel;
}

const personIn = (service: Service, { people }: Duel, side: Side) =>
  service.accounts().find(({ id }) => id === people[side]);

const shownDuels = (service: Service, account: Account) =>
  duelsOf(service, account).slice(0, SHOWN_DUELS);

export const duelViewsOf = (service: Service, account: Account) =>
  duelsOf(service, account).map((duel) => viewOf(service, duel, account));

/** Newest first. */
function duelsOf(service: Service, account: Account): Duel[] {
  // The filter makes a new array, so the reverse below leaves the shared record's order alone.
  const own = Object.values(duels.shared(service).duels).filter((duel) => sideOf(duel, account));
  for (const duel of own) settle(service, duel);
  return own.reverse();
}

/** Closes a duel when both are done, or when time is up. */
function settle(service: Service, duel: Duel): void {
  if (duel.status !== "open") return;
  const now = service.now();
  const { challenger, opponent } = duel.attempts;
  // A side is done when it submits, or else at its deadline.
  const endOf = (attempt: Attempt) => attempt.submittedAt ?? attempt.deadline;
  const isOver = (attempt: Attempt | null) => attempt !== null && endOf(attempt) <= now;

  // Suppose one side submits at 40 s and the other, due at 100 s, never does. The duel stays open
  // until 100 s, then becomes finished with closedAt at 100 s, however late it is read.
  if (challenger && opponent && isOver(challenger) && isOver(opponent)) {
    // Fills in a score only where none was given, so a submitted one stays as it is.
    for (const attempt of [challenger, opponent]) attempt.score ??= uncounted("not_finished");
    const wasPlayed = challenger.submittedAt !== null || opponent.submittedAt !== null;
    // One submission is enough for finished. If both missed their deadline, the duel expires and
    // has no outcome.
    duel.status = wasPlayed ? "finished" : "expired";
    duel.closedAt = Math.max(endOf(challenger), endOf(opponent));
    if (wasPlayed) duel.outcome = outcomeOf(challenger.score, opponent.score);
    return;
  }
  // A bot plays only after the person: once they have missed their round, nobody is waited for.
  const expiresAt = duel.bot && challenger ? challenger.deadline : duel.createdAt + OPEN_MS;
  // A friend who accepts shortly before the challenge runs out may still play to the end of the
  // round.
  const isRunning = [challenger, opponent].some((attempt) => attempt && !isOver(attempt));
  if (now >= expiresAt && !isRunning) {
    duel.status = "expired";
    duel.closedAt = expiresAt;
    if (challenger) challenger.score ??= uncounted("not_finished");
  }
}

function outcomeOf(one: DuelAttemptScore | null, other: DuelAttemptScore | null) {
  // A positive difference means that the first score is better. A missing score on either side
  // makes it a tie.
  const difference = one && other ? compareScores(one, other) : 0;
  if (difference === 0) return "tie";
  return difference > 0 ? "challenger" : "opponent";
}

/**
 * Checks first and changes afterwards, so a refused answer leaves the attempt as it was. The
 * caller must pass a duel that has just been settled, as findDuel does, and names the games that
 * its route can score.
 */
function submit(
  service: Service,
  account: Account,
  duel: Duel,
  games: DuelGame[],
  given: "failed" | { recorded?: boolean[]; answers?: Map<number, string>; transcript?: string },
): DuelAttemptScore {
  const side = sideOf(duel, account);
  const attempt = side && duel.attempts[side];
  // Comes before the check on the status. An answer against a bot closes the duel, and a repeat of
  // it should hear that it was already submitted.
  if (attempt?.submittedAt) refuse(409, "DUEL_ATTEMPT_ALREADY_SUBMITTED");
  if (duel.status !== "open") refuse(409, "DUEL_CLOSED");
  if (!attempt) refuse(409, "DUEL_ATTEMPT_NOT_STARTED");
  if (!games.includes(duel.game)) refuse(400, "GAME_MISMATCH");

  const now = service.now();
  // Stays the same for one side of one duel and differs between the two sides.
  const seed = `${duel.id} ${side}`;
  attempt.submittedAt = now;
  // Lateness is tested first, so a failed recording that also came late is scored as late. Exactly
  // at the deadline is still in time.
  if (now > attempt.deadline) attempt.score = uncounted("late");
  else if (given === "failed") attempt.score = uncounted("failed");
  else attempt.score = judge(duel.round, { ...given, tookMs: now - attempt.issuedAt, seed });

  if (duel.bot) {
    const score = playAsBot(duel.round, duel.bot, duel.id);
    // The copy takes over submittedAt, so both sides are done and the settle below closes the duel
    // at once.
    duel.attempts.opponent = { ...attempt, score };
  }
  // A late or failed attempt uses up the round but brings no practice and no points.
  if (attempt.score.counted) {
    notePractice(service, account, { trainer: "duel", seconds: DUEL_PLAY_SEC[duel.game], xp: 5 });
  }
  settle(service, duel);
  return attempt.score;
}

/** How many duels a day may have, and how many this day of the app has had. */
export function allowance(service: Service, account: Account) {
  const today = service.today();
  const usedToday = duelsOf(service, account).filter((duel) => {
    // A duel counts on the day its round was issued to this account, whether or not it was
    // answered. A challenge made yesterday and accepted today counts today for the one who
    // accepts. An invitation not yet accepted has no attempt and is free.
    const attempt = duel.attempts[sideOf(duel, account) ?? "challenger"];
    return attempt && service.today(attempt.issuedAt) === today;
  }).length;
  return { perDay: PER_DAY, usedToday };
}

const limitOf = (service: Service, account: Account): DuelRefusal | null =>
  allowance(service, account).usedToday >= PER_DAY ? "daily_limit" : null;

/**
 * Returns the first reason that applies, or null if the account may accept. The order decides what
 * people are told: somebody who has already started hears "already_played", even if the duel has
 * closed since.
 */
function acceptRefusal(service: Service, duel: Duel, account: Account): DuelRefusal | null {
  const { challenger, opponent } = duel.people;
  if (challenger === account.id) return "own_duel";
  // Past this line the opponent is either nobody yet or this very account, as in a rematch.
  if (opponent && opponent !== account.id) return "taken";
  if (duel.attempts.opponent) return "already_played";
  if (duel.status !== "open") return duel.status === "expired" ? "expired" : "closed";
  if (duel.source !== "friend") return "not_participant";
  const friend = personIn(service, duel, "challenger");
  if (!friend || areApart(account, friend)) return "blocked";
  return limitOf(service, account);
}

function rematchRefusal(service: Service, duel: Duel, account: Account): DuelRefusal | null {
  if (duel.rematchId) return "rematch_exists";
  if (duel.status !== "finished" || duel.source !== "friend") return "closed";
  // The window runs from the moment the duel closed, not from its creation.
  if (service.now() > (duel.closedAt ?? 0) + OPEN_MS) return "rematch_window";
  const side = sideOf(duel, account);
  const friend = side && personIn(service, duel, otherSide(side));
  if (!friend || areApart(account, friend)) return "blocked";
  return limitOf(service, account);
}

/**
 * With no side given, as for a visitor who opens a challenge, it shows the challenger. Null means
 * that nobody has joined yet.
 */
export function opponentOf(service: Service, duel: Duel, side: Side | null): DuelOpponent | null {
  const { bot } = duel;
  if (bot) return { kind: "bot", level: bot, label: BOT_NAMES[bot], modelVersion: "local-1" };
  const person = personIn(service, duel, side ? otherSide(side) : "challenger");
  if (person) return { kind: "human", nickname: nicknameOf(person) };
  // The id is on record but its account is no longer found, so a general name stands in for the
  // nickname.
  const wasThere = side && duel.people[otherSide(side)];
  return wasThere ? { kind: "human", nickname: "Участник" } : null;
}

/**
 * Shapes a duel for one viewer and keeps back what that viewer may not know yet. Call it with a
 * settled duel, since it reads the status as it stands.
 */
export function viewOf(service: Service, duel: Duel, account: Account): DuelView {
  const side = sideOf(duel, account);
  const own = side && duel.attempts[side];
  const others = side && duel.attempts[otherSide(side)];
  const isFinished = duel.status === "finished";
  const isFriends = duel.source === "friend";
  // Also true for somebody who cannot accept in the end. The refusal then tells the client why.
  const canAccept = isFriends && !own && duel.status === "open";
  const refusal = canAccept ? acceptRefusal(service, duel, account) : null;
  // Worked out only for a finished friend's duel, the one case in which the answer has a rematch
  // part.
  const noRematch = isFriends && isFinished ? rematchRefusal(service, duel, account) : null;
  const startParam = `duel__${duel.id}`;
  return {
    id: duel.id,
    game: duel.game,
    gameTitle: TITLES[duel.game],
    source: duel.source,
    opponentKind: duel.bot ? "bot" : "human",
    status: duel.status,
    createdAt: iso(duel.createdAt),
    expiresAt: iso(duel.createdAt + OPEN_MS),
    closedAt: duel.closedAt === null ? null : iso(duel.closedAt),
    startParam,
    link: `${MINI_APP}?startapp=${startParam}`,
    you: { side, nickname: nicknameOf(account) },
    opponent: opponentOf(service, duel, side),
    round: own && (isFinished ? duel.round : withoutAnswers(duel.round)),
    attempt: own && {
      issuedAt: iso(own.issuedAt),
      deadline: iso(own.deadline),
      submitted: own.submittedAt !== null,
      score: own.score,
    },
    opponentAttempt: others && {
      started: true,
      submitted: others.submittedAt !== null,
      score: isFinished ? others.score : null,
    },
    accept: canAccept ? { ok: refusal === null, refusal } : null,
    rematch:
      isFriends && isFinished
        ? { ok: noRematch === null, refusal: noRematch, duelId: duel.rematchId }
        : null,
    result: duel.outcome && {
      outcome: duel.outcome,
      youWon: duel.outcome === "tie" ? null : duel.outcome === side,
    },
    ...allowance(service, account),
  };
}

function rowOf(service: Service, duel: Duel, account: Account): DuelListRow {
  const { id, game, gameTitle, status, source, opponentKind, opponent, createdAt, expiresAt } =
    viewOf(service, duel, account);
  // duelsOf returns only duels in which the account has a side, so the fallback just satisfies the
  // type.
  const side = sideOf(duel, account) ?? "challenger";
  const own = duel.attempts[side];
  return {
    id,
    game,
    gameTitle,
    status,
    side,
    opponentNickname: opponent?.kind === "human" ? opponent.nickname : null,
    source,
    opponentKind,
    opponent,
    issuedAt: own && iso(own.issuedAt),
    deadline: own && iso(own.deadline),
    createdAt,
    expiresAt,
    submitted: own?.submittedAt != null,
    youWon: duel.outcome === null || duel.outcome === "tie" ? null : duel.outcome === side,
    outcome: duel.outcome,
  };
}

/** What the league counts: when they played, and whether they won. */
export const playedDuels = (service: Service, account: Account) =>
  duelsOf(service, account).flatMap((duel) => {
    // Only submitted attempts with a counted score go in, under the day they were submitted. While
    // the other side is still playing there is no outcome, so isWon is false and can turn true
    // later.
    const side = sideOf(duel, account) ?? "challenger";
    const attempt = duel.attempts[side];
    if (!attempt?.submittedAt || !attempt.score?.counted) return [];
    return [{ day: service.today(attempt.submittedAt), isWon: duel.outcome === side }];
  });
