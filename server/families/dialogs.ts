/*
 * Lets an account talk with characters from scripted scenarios, by text or by recording, and
 * afterwards get an analysis, give feedback or replay from a chosen place. The routes find the run
 * and guard its status, while the run module works out the replies and describes the run. Runs
 * belong to an account, newest first, and their status decides what is allowed: turns need an
 * active run, resuming a stopped one, analysis a finished one. Recorded turns take two steps, as
 * the first call only starts the writing down.
 */
import { randomUUID } from "node:crypto";
import * as v from "valibot";
import { uuid } from "../../src/api/schemas/atoms";
import type { DialogCatalog } from "../../src/api/schemas/dialogs";
import { DIALOG_ANSWER_MAX, DIALOG_FEEDBACK_COMMENT_MAX } from "../../src/api/text-limits";
import { DIALOG_ANSWER_MAX_SEC } from "../../src/api/trainers/trainer-constants";
import { type Call, readBody, refuse, withOrigin } from "../answers";
import content from "../content/dialogs.json" with { type: "json" };
import {
  analyseRun,
  answerRun,
  beginRun,
  describeRun,
  isAnalysed,
  isOpen,
  type Run,
  replayRun,
} from "../dialogs/run";
import type { DialogTexts, Scenario } from "../dialogs/texts";
import { defineFamily } from "../family";
import { answerMedia } from "../media/make";
import { humSeconds } from "../media/sound";
import type { Service } from "../service";
import { notePractice } from "./progress";

const KEPT_RUNS = 100;
/** As long as it takes to write down what was said. */
const LISTENING_MS = 1000;
/**
 * Used to estimate spoken time from a text: six words count as three seconds.
 */
const WORDS_PER_SEC = 2;

/**
 * A turn is either a recording or a text. Text is trimmed before its length is checked, so blanks
 * alone are refused. The turnId is chosen by the client and lets it repeat a call.
 */
const turnSchema = v.union([
  v.object({
    turnId: uuid,
    audioBase64: v.pipe(v.string(), v.minLength(16)),
    audioFormat: v.picklist(["webm", "m4a", "ogg", "mp3", "wav", "flac"]),
    audioDurationSec: v.pipe(v.number(), v.minValue(1), v.maxValue(DIALOG_ANSWER_MAX_SEC)),
    consentVersion: v.literal("voice-ai-v1"),
  }),
  v.object({
    turnId: uuid,
    text: v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(DIALOG_ANSWER_MAX)),
  }),
]);

const feedbackSchema = v.object({
  score: v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(5)),
  comment: v.optional(v.pipe(v.string(), v.maxLength(DIALOG_FEEDBACK_COMMENT_MAX))),
});

/** Talks with a character whose tension and trust follow what is said. */
export const dialogs = defineFamily({
  name: "dialogs",
  account: () => ({
    /** Newest first. */
    runs: [] as Run[],
    /** The recording that is being written down, and since when. */
    heard: null as { turnId: string; at: number } | null,
  }),
  content: { ...content, runsPerDay: 12 } as DialogTexts,
  routes(app, service) {
    const textsNow = () => dialogs.content(service);

    // The routes under /v1/dialogs pass through here, so the feature switch is checked in one
    // place.
    function open(c: Call) {
      const account = service.account(c);
      if (!service.isOn(account, "dialogs_v1")) refuse(404, "FEATURE_DISABLED");
      return { account, own: dialogs.of(account), texts: textsNow() };
    }

    // Searches only the runs of the asking account. The scenario is looked up again in the current
    // texts, so a run whose scenario is gone answers 404.
    function openRun(c: Call) {
      const { own, ...rest } = open(c);
      const run =
        own.runs.find(({ id }) => id === c.req.param("id")) ?? refuse(404, "RUN_NOT_FOUND");
      return { ...rest, own, run, scenario: scenarioOf(rest.texts, run.scenarioId) };
    }

    const answerWith = (
      c: Call,
      { texts, scenario, run }: Omit<ReturnType<typeof openRun>, "own" | "account">,
    ) => c.json(withOrigin(c, describeRun(texts, scenario, run, service.now())));

    app.get("/v1/dialogs/catalog", (c) => {
      const { own, texts } = open(c);
      return c.json(catalogOf(texts, own.runs));
    });

    app.get("/v1/dialogs/hooks", (c) => c.json({ hooks: open(c).texts.hooks }));

    app.post("/v1/dialogs/runs", async (c) => {
      const { own, texts } = open(c);
      const { scenarioId } = await readBody(c);
      const scenario = scenarioOf(texts, scenarioId);
      // Starting a scenario that is still open returns the open run. It comes before the daily
      // limit, so somebody who has used up the day can still get back into a talk.
      const known = own.runs.find((run) => run.scenarioId === scenario.id && isOpen(texts, run));
      if (known) return answerWith(c, { texts, scenario, run: known });

      const today = service.today();
      // Replays don't count. With 12 runs a day, the thirteenth new one is refused.
      const begun = own.runs.filter(({ day, replayOf }) => day === today && !replayOf);
      if (begun.length >= texts.runsPerDay) refuse(429, "DIALOG_DAILY_LIMIT");
      const run = beginRun(scenario, randomUUID(), today);
      keepRun(own, run);
      return answerWith(c, { texts, scenario, run });
    });

    app.get("/v1/dialogs/runs/:id", (c) => answerWith(c, openRun(c)));

    app.post("/v1/dialogs/runs/:id/turns", async (c) => {
      const { account, own, texts, scenario, run } = openRun(c);
      const body = v.safeParse(turnSchema, await readBody(c));
      if (!body.success) refuse(400, "INVALID_DIALOG_TURN");
      const sent = body.output;
      // Checked before the status: if the answer to the last turn got lost, sending it again still
      // returns that answer, although the run is finished by now. It also keeps a repeated turn
      // from moving the talk on twice.
      const known = run.results[sent.turnId];
      if (known) return c.json(withOrigin(c, { ...known, duplicate: true }));
      if (run.status !== "active") refuse(409, "DIALOG_RUN_CLOSED");

      const isRecorded = "audioBase64" in sent;
      // Nothing is stored in the run yet; the client gets the reply by sending the same turn again
      // later.
      if (isRecorded && !isWrittenDown(service, own, sent.turnId)) return c.json({}, 202);
      const said = isRecorded
        ? transcriptOf(service, scenario, run, sent.audioDurationSec)
        : sent.text;
      const isHybrid = service.isOn(account, "dialogs_hybrid_v1");
      const reply = answerRun(texts, scenario, run, { said, isRecorded, isHybrid }, service.now());
      const result = { runId: run.id, turnId: sent.turnId, duplicate: false, ...reply };
      run.results[sent.turnId] = result;
      if (reply.status === "finished") {
        // Practice time is estimated from the words of the turns, so typed and recorded answers
        // count alike.
        const seconds = run.turns.reduce((sum, turn) => sum + secondsOf(turn.said ?? ""), 0);
        notePractice(service, account, { trainer: "dialogs", seconds, xp: 3 });
      }
      return c.json(withOrigin(c, result));
    });

    app.post("/v1/dialogs/runs/:id/resume", (c) => {
      const opened = openRun(c);
      const { run, texts } = opened;
      if (run.status !== "safety_stop" || !isOpen(texts, run)) refuse(409, "DIALOG_RUN_CLOSED");
      // Changes the stored run in place, so the answer built from the opened run already shows it
      // as active.
      Object.assign(run, { status: "active", stoppedBy: null, isResumed: true });
      return answerWith(c, opened);
    });

    app.post("/v1/dialogs/runs/:id/analysis", (c) => {
      const { run, texts, scenario } = openRun(c);
      if (run.status !== "finished") refuse(409, "DIALOG_RUN_NOT_FINISHED");
      // The analysis takes its time after the end of a run; until then the client has to ask
      // again.
      if (!isAnalysed(run, service.now())) return c.json({}, 202);
      return c.json(withOrigin(c, analyseRun(texts, scenario, run)));
    });

    app.post("/v1/dialogs/runs/:id/feedback", async (c) => {
      const { run } = openRun(c);
      const body = v.safeParse(feedbackSchema, await readBody(c));
      if (!body.success) refuse(400, "INVALID_DIALOG_FEEDBACK");
      const { score, comment = null } = body.output;
      const duplicate = run.feedback !== null;
      // The first feedback stays. A second call gets it back unchanged, with duplicate set, which
      // is why that flag is read beforehand.
      run.feedback ??= { score, comment, at: service.isoNow() };
      return c.json({ duplicate, feedback: run.feedback });
    });

    app.post("/v1/dialogs/runs/:id/replay", async (c) => {
      const { own, run, texts, scenario } = openRun(c);
      const { nodeId } = await readBody(c);
      const again = replayRun(scenario, run, String(nodeId), randomUUID(), service.today());
      // Also closes an unfinished run of the same scenario, possibly the very one that is
      // replayed.
      keepRun(own, again);
      return answerWith(c, { texts, scenario, run: again });
    });

    // Players can't sign their calls; nobody guesses the id of a run.
    app.get("/media/dialogs/:run/:line", (c) => {
      const { run: id, line } = c.req.param();
      // No account is known in this call, so the runs of all accounts are searched.
      const runs = service.accounts().flatMap((account) => dialogs.of(account).runs);
      const text = runs.find((run) => run.id === id)?.lines[Number.parseInt(line, 10)];
      if (text === undefined) refuse(404, "MEDIA_NOT_FOUND");
      return answerMedia(c, {
        mimeType: "audio/wav",
        description: text,
        durationSec: humSeconds(text),
      });
    });
  },
});

const scenarioOf = ({ scenarios }: DialogTexts, id: unknown): Scenario =>
  scenarios.find((one) => one.id === id) ?? refuse(404, "SCENARIO_NOT_FOUND");

function catalogOf(texts: DialogTexts, runs: Run[]): DialogCatalog {
  return {
    trainers: texts.trainers.map(({ id: trainer, title }) => ({
      id: trainer,
      title,
      scenarios: texts.scenarios
        .filter((one) => one.trainer === trainer)
        .map(({ id, slug, title, mode, modeTitle, difficulty, context, character }) => {
          // The runs keep their order, newest first, so the open run found next is the latest one.
          const own = runs.filter(({ scenarioId }) => scenarioId === id);
          const activeRunId = own.find((run) => isOpen(texts, run))?.id ?? null;
          const finishedRuns = own.filter(({ status }) => status === "finished").length;
          const plan = { id, slug, title, mode, modeTitle, difficulty, context, character };
          return { ...plan, activeRunId, finishedRuns };
        }),
    })),
  };
}

/** One talk of a scenario is open at a time. */
function keepRun(own: { runs: Run[] }, run: Run): void {
  // Runs that were stopped count as unfinished too and are abandoned. It has to happen before the
  // new run is added, or that one would be abandoned as well.
  for (const old of own.runs) {
    if (old.scenarioId === run.scenarioId && old.status !== "finished") old.status = "abandoned";
  }
  // Puts a new array in place of the old one, so a list of runs read earlier doesn't contain the
  // new run.
  own.runs = [run, ...own.runs].slice(0, KEPT_RUNS);
}

function isWrittenDown(
  service: Service,
  own: { heard: { turnId: string; at: number } | null },
  turnId: string,
): boolean {
  // A recording heard at 0 ms gets false, again at 400 ms false, and from 1000 ms on true. Another
  // recording within that second is refused as busy; after it, the other one takes the place and
  // starts its own wait.
  const now = service.now();
  const isBusy = own.heard && own.heard.at + LISTENING_MS > now;
  if (isBusy && own.heard?.turnId !== turnId) refuse(409, "DIALOG_TURN_BUSY");
  if (own.heard?.turnId !== turnId) own.heard = { turnId, at: now };
  return own.heard.at + LISTENING_MS <= now;
}

const secondsOf = (text: string) => text.split(/\s+/).length / WORDS_PER_SEC;

/** Nobody listens to a recording: what was planned for it, or the good answer that fits its length best. */
function transcriptOf(service: Service, scenario: Scenario, run: Run, seconds: number): string {
  // An empty planned transcript is treated like none.
  const planned = service.nextPlannedTake()?.transcript;
  if (planned) return planned;
  const node = scenario.nodes.find(({ id }) => id === run.place.id);
  const firm = node?.answers.find(({ strategy }) => strategy === "firm")?.example;
  // How far a text is from the recorded length. For 3 seconds, a stronger answer of 10 words lasts
  // 5 and misses by 2, a firm one of 4 words lasts 2 and misses by 1, so the firm one is taken. On
  // a tie the stronger answer wins, because sorting keeps the order.
  const misfit = (text: string) => Math.abs(secondsOf(text) - seconds);
  const [best = ""] = [node?.stronger ?? "", firm ?? ""].sort((a, b) => misfit(a) - misfit(b));
  return best;
}
