/*
 * Hands out texts to read, judges how they are retold and opens harder levels for excellent
 * results. A text is served and its time noted; the retelling then comes in, is checked, paid for
 * with a use, matched to a transcript, judged and kept, and the answer follows after a wait. The
 * open levels are not stored: they are worked out from the kept rounds, which stand newest first.
 * The round id chosen by the client ties repeated requests to one round.
 */
import { randomUUID } from "node:crypto";
import { setTimeout as wait } from "node:timers/promises";
import * as v from "valibot";
import { uuid } from "../../src/api/schemas/atoms";
import type { RetellLevel, RetellRoundResult, RetellState } from "../../src/api/schemas/retell";
import { retellLevelSchema } from "../../src/api/schemas/retell";
import {
  RETELL_EXCELLENT_TO_OPEN,
  RETELL_EXCELLENT_WORDS,
  RETELL_MIN_TAKE_SEC,
} from "../../src/api/trainers/trainer-constants";
import { detectSpeechMarks } from "../../src/voice/marks/detect";
import { countTranscriptWords } from "../../src/voice/marks/resolve";
import { readBody, refuse } from "../answers";
import { countHits } from "../coach/texts";
import texts from "../content/retell.json" with { type: "json" };
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { isGrantedTake } from "./coach";
import { voteSchema } from "./coach-history";
import { noteEntryTask } from "./entry-stats";
import { spendUse, usageCounter } from "./quotas";

type Text = (typeof texts)["texts"][number];

/** What is kept of a retelling. */
interface Retelling {
  /**
   * In lower case, as the request schema leaves it; roundOf lowers what it looks for to match.
   */
  clientRoundId: string;
  day: string;
  /** Between the text's being served and the retelling. */
  readSec: number;
  /**
   * The omitted fields change after the round is over, so answerFor adds them afresh to each
   * answer.
   */
  result: Omit<RetellRoundResult, "levels" | "quota" | "duplicate">;
}

const LEVELS: readonly RetellLevel[] = [1, 2, 3];
/**
 * Older rounds are dropped, so the count of excellent ones covers these alone.
 */
const KEPT_ROUNDS = 300;
/** Nobody listens to recordings here: their length says how much was told. */
const WORDS_PER_SEC = 2;
/** The scene and the countdown before the text is shown. */
const BEFORE_READING_SEC = 6;
const USUAL_WAIT_MS = 2400;

export const retell = defineFamily({
  name: "retell",
  account: () => ({
    /** Newest first. */
    rounds: [] as Retelling[],
    /** Texts of level challenges: they are open whatever their level. */
    issued: [] as string[],
    served: { id: "", at: 0 },
  }),
  content: texts,
  routes(app, service) {
    app.get("/v1/retell/state", (c) => c.json(stateOf(service, service.account(c))));

    app.get("/v1/retell/texts", (c) => {
      const account = service.account(c);
      const { texts: all } = retell.content(service);
      // Goes by level alone: a text issued for a challenge on a closed level is not listed, though
      // it can be fetched by its id.
      const open = all.filter(({ level }) => isOpen(account, level));
      return c.json({
        texts: open.map(({ id, level, title, body }) => ({
          id,
          level,
          title,
          words: countTranscriptWords(body),
        })),
        counts: LEVELS.map((level) => ({
          level,
          count: all.filter((text) => text.level === level).length,
        })),
      });
    });

    app.get("/v1/retell/text", (c) => {
      const account = service.account(c);
      // Query values are strings. A missing level becomes NaN and is refused as invalid, and an
      // empty exclude turns into one blank entry that matches no text.
      const { level, exclude = "", id } = c.req.query();
      const text = id
        ? textById(service, id)
        : chooseText(service, account, Number(level), exclude.split(","));
      // Comes before the time is noted, so a refused text does not replace the one being read.
      assertOpen(account, text);
      // One text is remembered at a time; the reading time is counted from the latest.
      retell.of(account).served = { id: text.id, at: service.now() };
      const { title, body, facts } = text;
      return c.json({ text: { id: text.id, level: text.level, title, body, facts } });
    });

    app.post("/v1/retell/analyze", async (c) => {
      const account = service.account(c);
      const request = readRequest(await readBody(c));
      // A repeated request gets the kept result, marked as a duplicate, before a use could be
      // spent on it again.
      const known = roundOf(account, request.clientRoundId);
      if (known) return c.json(answerFor(service, account, known, true));

      const text = textById(service, request.textId);
      assertOpen(account, text);
      if (request.audioDurationSec < RETELL_MIN_TAKE_SEC) refuse(400, "COACH_AUDIO_TOO_SHORT");
      const isFree = isGrantedTake(account, request.clientRoundId);
      // Spent after the checks on text, level and length, so a take refused by them costs nothing.
      // A granted take is free.
      if (!isFree) spendUse(service, account, "retell");

      // A planned take without a transcript still falls back to a prepared retelling, but keeps
      // its own stages for the wait.
      const planned = service.nextPlannedTake();
      const told = planned?.transcript
        ? { transcript: planned.transcript, extras: [] }
        : retellingOf(text, request.audioDurationSec);
      // Kept before the wait, so the same request sent again meanwhile finds the round and is
      // answered at once.
      const round = keepRetelling(service, account, request, text, told);
      // A plan without stages means no wait; without a plan it is 2.4 seconds.
      const stages = planned ? (planned.stages ?? []) : [{ ms: USUAL_WAIT_MS }];
      await wait(stages.reduce((sum, { ms }) => sum + ms, 0));
      return c.json(answerFor(service, account, round));
    });

    app.post("/v1/retell/rounds/:id/rating", async (c) => {
      const { rounds } = retell.of(service.account(c));
      // Looked up by the server's round id, not the one the client gave.
      const round = rounds.find(({ result }) => result.roundId === c.req.param("id"));
      if (!round) refuse(404, "ROUND_UNKNOWN");
      const vote = v.safeParse(voteSchema, await readBody(c));
      if (!vote.success) refuse(400, "RATING_INVALID");
      // The vote stays with the round; the time of it goes into the answer but is not stored here.
      round.result.helpful = vote.output.helpful;
      return c.json({ rating: { ...vote.output, ratedAt: service.isoNow() } });
    });
  },
});

/** By the id that the client gave the round. */
export const roundOf = (account: Account, clientRoundId: string) =>
  retell.of(account).rounds.find((round) => round.clientRoundId === clientRoundId.toLowerCase());

/** How long the text was to be seen, as far as the server can tell. */
export const readWindowOf = (account: Account, clientRoundId: string) =>
  roundOf(account, clientRoundId)?.readSec ?? null;

/** A text for a level challenge; it opens for them whatever its level. */
export function issueRetellText(service: Service, account: Account, level: RetellLevel): string {
  // Nothing is excluded, and the level need not be open. Adding the id to issued is what lets
  // assertOpen pass it later.
  const { id } = chooseText(service, account, level, []);
  retell.of(account).issued.push(id);
  return id;
}

/** Forgets what was said, and says of how many retellings. */
export function forgetRetellings(account: Account): number {
  // Rounds kept without their words are not counted, so a second call returns 0.
  const told = retell.of(account).rounds.filter(({ result }) => result.transcript !== null);
  // Marks and extras go along with the transcript. Verdicts stay, so levels already opened remain
  // open.
  for (const { result } of told) Object.assign(result, { transcript: null, marks: [], extras: [] });
  return told.length;
}

/**
 * Lowering the round id makes the same UUID in capitals count as the same round.
 */
const requestSchema = v.object({
  textId: uuid,
  clientRoundId: v.pipe(uuid, v.toLowerCase()),
  audioBase64: v.pipe(v.string(), v.minLength(16)),
  audioFormat: v.string(),
  audioDurationSec: v.number(),
  consentVersion: v.literal("voice-ai-v1"),
  saveToHistory: v.boolean(),
});
type Request = v.InferOutput<typeof requestSchema>;

function readRequest(body: unknown): Request {
  const request = v.safeParse(requestSchema, body);
  return request.success ? request.output : refuse(400, "RETELL_REQUEST_INVALID");
}

const textById = (service: Service, id: string): Text =>
  retell.content(service).texts.find((text) => text.id === id) ?? refuse(404, "RETELL_TEXT_GONE");

/** A new one, or the one that they had longest ago. */
function chooseText(
  service: Service,
  account: Account,
  level: number,
  excluded: readonly string[],
): Text {
  if (!v.is(retellLevelSchema, level)) refuse(400, "RETELL_LEVEL_INVALID");
  const retold = retell.of(account).rounds.map(({ result }) => result.textId);
  // Oldest first, with the excluded ones at the end as if they were the most recent. map has made
  // a new array, so reversing it leaves the stored rounds in order.
  const had = [...retold.reverse(), ...excluded];
  // A text not had yet gets -1 and comes first; the others go by their latest turn. After A, B, A
  // the order is C, B, A. An excluded text is put last rather than barred, so it is still given
  // when the level has no other. filter returns a copy, so the sort does not reorder the shared
  // content.
  const [first] = retell
    .content(service)
    .texts.filter((text) => text.level === level)
    .sort((a, b) => had.lastIndexOf(a.id) - had.lastIndexOf(b.id));
  return first ?? refuse(404, "RETELL_TEXT_GONE");
}

const excellentAt = (account: Account, level: number) =>
  retell
    .of(account)
    .rounds.filter(({ result }) => result.level === level && result.verdict === "excellent").length;

/**
 * The level just below is what counts: level 3 needs excellent rounds at level 2, whatever was
 * done at level 1.
 */
const isOpen = (account: Account, level: number) =>
  level === 1 || excellentAt(account, level - 1) >= RETELL_EXCELLENT_TO_OPEN;

function assertOpen(account: Account, { id, level }: Text): void {
  // Issued texts are known by id, so a challenge opens that one text and not its level.
  const isIssued = retell.of(account).issued.includes(id);
  if (!isIssued && !isOpen(account, level)) refuse(403, "RETELL_LEVEL_LOCKED");
}

function stateOf(service: Service, account: Account): RetellState {
  const { allowed, remaining, limit } = usageCounter(service, account, "retell");
  const today = service.today();
  return {
    levels: LEVELS.map((level) => {
      const available = isOpen(account, level);
      const reason = available ? "ok" : "locked";
      return { level, available, reason, excellent: excellentAt(account, level) };
    }),
    quota: { allowed, remaining, limit },
    todayRounds: retell.of(account).rounds.filter(({ day }) => day === today).length,
  };
}

function answerFor(
  service: Service,
  account: Account,
  { result }: Retelling,
  duplicate = false,
): RetellRoundResult {
  // Worked out at the time of answering, so a round just kept already counts towards the levels
  // and the quota shows the use spent.
  const { levels, quota } = stateOf(service, account);
  return { ...result, levels, quota, duplicate };
}

/** The prepared one that would fill about as much time. */
function retellingOf({ retellings }: Text, seconds: number): Text["retellings"][number] {
  // For 45 seconds the aim is 90 words: a transcript of 100 words is 10 away and beats one of 60,
  // which is 30 away.
  const distance = ({ transcript }: Text["retellings"][number]) =>
    Math.abs(countTranscriptWords(transcript) - seconds * WORDS_PER_SEC);
  // Sorted as a copy, because the list belongs to the shared content.
  const [closest] = [...retellings].sort((a, b) => distance(a) - distance(b));
  return closest ?? { transcript: "", extras: [] };
}

/** An idea is retold when each of its groups has a word in what was said. */
function judge(service: Service, { keys }: Text, transcript: string) {
  const { goodWords } = retell.content(service);
  const wordCount = countTranscriptWords(transcript);
  // keys holds one list of groups for each idea. One word from a group is enough for that group,
  // but a group without a hit loses the idea.
  const factsConveyed = keys.map((groups) =>
    groups.every((group) => countHits(transcript, group) > 0),
  );
  const factsCount = factsConveyed.filter(Boolean).length;
  // A missing idea makes it incomplete at any length. Once all are told, shorter is better, and
  // both word limits still belong to the better verdict.
  const verdict: RetellRoundResult["verdict"] =
    factsCount < factsConveyed.length
      ? "incomplete"
      : wordCount <= RETELL_EXCELLENT_WORDS
        ? "excellent"
        : wordCount <= goodWords
          ? "good"
          : "long";
  return { wordCount, factsConveyed, factsCount, verdict };
}

function keepRetelling(
  service: Service,
  account: Account,
  { clientRoundId, audioDurationSec, saveToHistory }: Request,
  text: Text,
  { transcript, extras }: Text["retellings"][number],
): Retelling {
  const own = retell.of(account);
  const level = text.level as RetellLevel;
  const judged = judge(service, text, transcript);
  // Counted before this round joins the list; counting later and adding 1 would count it twice.
  const before = excellentAt(account, level);
  const excellentAtLevel = before + (judged.verdict === "excellent" ? 1 : 0);
  // Reading time is what remains of the time since serving: 100 seconds less a take of 40 and the
  // 6 before the text gives 54, and never less than 0. Without saveToHistory the words, marks and
  // extras are left out, but the verdict is kept and counts towards the next level.
  // levelJustUnlocked is true for the round that brings the count up to the threshold, not for
  // those after it, and level 3 has nothing above it to open.
  const round: Retelling = {
    clientRoundId,
    day: service.today(),
    readSec: Math.max(
      0,
      (service.now() - own.served.at) / 1000 - audioDurationSec - BEFORE_READING_SEC,
    ),
    result: {
      roundId: randomUUID(),
      textId: text.id,
      level,
      ...judged,
      durationSec: audioDurationSec,
      transcript: saveToHistory ? transcript : null,
      marks: saveToHistory ? detectSpeechMarks(transcript) : [],
      extras: saveToHistory ? extras : [],
      sample: text.sample,
      excellentAtLevel,
      levelJustUnlocked:
        level < 3 &&
        before < RETELL_EXCELLENT_TO_OPEN &&
        excellentAtLevel === RETELL_EXCELLENT_TO_OPEN,
      helpful: null,
    },
  };
  // Goes in front because the cut below drops from the end, and chooseText relies on the same
  // order.
  own.rounds.unshift(round);
  own.rounds.splice(KEPT_ROUNDS);
  // Recorded as ideas told out of ideas in the text, for example 4 of 5, under the level.
  noteEntryTask(service, account, "retell", {
    value: judged.factsCount,
    of: judged.factsConveyed.length,
    group: String(level),
    item: `${level} · ${text.id}`,
  });
  return round;
}
