/*
 * Runs the session, the API calls and the turn sender together against a test server, with no
 * mocks of them. `openDialogs` loads the catalog and gives helpers which find a scenario by its
 * slug, open it and say something in it. Most steps compare the session's state with what the
 * server itself answers, or move the server by its local endpoints for the clock, content and
 * flags. The tests follow a whole talk, its sound, its stops, late answers, the age question and
 * the limits.
 */
import { expect, test, vi } from "vitest";
import { signInToTestServer } from "../../api/testing";
import { signIn } from "../../core/util/testing";
import { fetchDialogHooks, requestDialogAnalysis, sendDialogFeedback } from "./dialogs-api";
import { createDialogsSession } from "./dialogs-session";
import { createTurnSender } from "./run/turn-sender";

/** Somebody in the list of talks of a real server. */
async function openDialogs() {
  const server = await signInToTestServer();
  const session = createDialogsSession(() => server.token);
  await session.loadCatalog();

  // The trainer is found by the slug's beginning, so "influence-only-today" belongs to the trainer
  // "influence". A missing one throws here, rather than failing later in a less clear place.
  const find = (slug: string) => {
    const trainer = session.get().catalog?.trainers.find(({ id }) => slug.startsWith(id));
    const scenario = trainer?.scenarios.find((one) => one.slug === slug);
    if (!trainer || !scenario) throw new Error(`no ${slug}`);
    return { trainer: trainer.id, scenario };
  };
  const open = (slug: string) => {
    const { trainer, scenario } = find(slug);
    session.openScenario(trainer, scenario);
  };
  // Reads the store anew each time, so a test sees the latest run; a result kept in a variable
  // stays as it was.
  const run = () => {
    const { view } = session.get();
    if (!("run" in view)) throw new Error(`no run in ${view.name}`);
    return view.run;
  };
  // The sender gets a function, not values, so it can read the run and the memory as they are when
  // it needs them. Its answers come back through the session's own methods.
  const sender = createTurnSender(() => ({
    token: server.token,
    run: run(),
    memory: session.get().memory,
    onRun: session.takeRun,
    onMemory: session.takeMemory,
  }));
  const say = async (text: string) => {
    sender.type(text);
    await sender.send();
    return run();
  };
  return { ...server, session, find, open, run, sender, say };
}

test("a character gets trusting or tense by what is said, and the talk ends in an analysis", async () => {
  const { token, sent, send, session, find, open, run, say } = await openDialogs();
  expect(session.get().catalog).toEqual(await sent("GET /v1/dialogs/catalog"));
  expect(await fetchDialogHooks(token)).toEqual((await sent("GET /v1/dialogs/hooks")).hooks);

  open("influence-friday-deadline");
  await session.start();
  const start = run().scales;
  const firm = await say("Понимаю. Давайте сначала решим, что нужно к понедельнику?");
  expect(firm.scales.trust).toBeGreaterThan(start.trust);
  expect(firm.scales.tension).toBeLessThan(start.tension);
  const push = await say("Сколько можно! Вы всегда так, совести у вас нет!");
  expect(push.scales.tension).toBeGreaterThan(firm.scales.tension);
  expect(push.turns.map(({ answer }) => answer.strategy)).toEqual(["firm", "push"]);

  // Neither the weather nor the example by heart is an answer.
  await say("Какая завтра погода?");
  await say(run().node?.answers[0]?.example ?? "");
  // Two answers have counted so far, and neither of the last two lines moved the turn on; both are
  // found in `holds` instead.
  expect(run().turn).toBe(2);
  expect(session.get().memory.holds).toHaveLength(2);

  // Going home loads the catalog without being waited for, so the active run's id shows up only
  // after a while.
  session.goHome();
  await vi.waitFor(() =>
    expect(find("influence-friday-deadline").scenario.activeRunId).toBe(push.runId),
  );
  open("influence-friday-deadline");
  await session.start();
  // Opening the same scenario again gives the old run with its turns, not a new one.
  expect(run()).toEqual(await sent(`GET /v1/dialogs/runs/${push.runId}`));

  while (run().status === "active") await say("Предлагаю решить вместе: что именно нужно и когда?");
  const { runId, outcome } = run();
  // The first request finds the analysis unfinished. Moving the server's clock on by a second
  // finishes it, so the test needn't wait.
  expect((await requestDialogAnalysis(token, runId)).kind).toBe("pending");
  await send("POST /local/clock", { advanceMs: 1000 });
  const analysis = await requestDialogAnalysis(token, runId);
  expect(analysis).toEqual({
    kind: "done",
    value: await sent(`POST /v1/dialogs/runs/${runId}/analysis`),
  });
  // Turn 2 is the pushing answer, the second of the strategies checked above.
  expect(analysis).toMatchObject({ value: { outcome, mainNow: { turn: 2 } } });
  const receipt = await sendDialogFeedback(token, runId, { score: 4, comment: null });
  expect(receipt.feedback).toMatchObject({ score: 4, comment: null });

  // A replay is accepted only from the result view, so that has to be opened first.
  session.openResult();
  // `turns[1]` is the second turn. Replaying from its node keeps the one answer before it, hence
  // turn 1, in a new active run that points to the finished one.
  await session.replay(push.turns[1]?.nodeId ?? "");
  expect(run()).toMatchObject({ turn: 1, status: "active", replayOf: { runId } });
});

test("the character can be heard", async () => {
  const { session, open, run } = await openDialogs();
  open("influence-only-today");
  await session.start();
  const { audio } = run().node ?? {};
  const file = await fetch(audio?.url ?? "");
  const bytes = (await file.arrayBuffer()).byteLength;
  expect(file.headers.get("content-type")).toBe("audio/wav");
  // At 8000 bytes a second, one digit of closeness allows a difference under 0.05 s, or 400 bytes.
  // The usual 44-byte WAV header fits well within that.
  expect(bytes / 8000).toBeCloseTo((audio?.durationMs ?? 0) / 1000, 1);
});

test("words that may be meant stop the talk; one that was said in anger may go on", async () => {
  const { session, open, run, sender, say } = await openDialogs();
  open("influence-just-a-minute");
  await session.start();
  await say("Я тебя убью");
  // The words that stopped the talk don't count as a turn, and there is no node to answer until it
  // is resumed.
  expect(run()).toMatchObject({ status: "safety_stop", node: null, turn: 0 });
  await sender.resume();
  expect(run()).toMatchObject({ status: "active", safety: null, node: { id: "s1" } });
  await say("Я не хочу жить");
  // Without a resume label there is no way on: the `resume` below leaves the run stopped.
  expect(run().safety).toMatchObject({ resumeLabel: null });
  await sender.resume();
  expect(run().status).toBe("safety_stop");
});

test("a start that ends after its view was left opens nothing, and no talk replaces another", async () => {
  const { session, open, run } = await openDialogs();
  open("influence-friday-deadline");
  // Not awaited yet, so that the view is left while the start is still under way.
  const start = session.start();
  session.goHome();
  await start;
  expect(session.get()).toMatchObject({ view: { name: "home" }, busy: false });

  open("influence-friday-deadline");
  await session.start();
  const first = run();
  session.goHome();
  open("influence-only-today");
  await session.start();
  const second = run();
  // The first run is further on at turn 5, but its id isn't the one in view, so it must not
  // replace the second. Its feedback of 1 is stored for it and not shown either.
  session.takeRun({ ...first, turn: 5 });
  session.takeMemory(first.runId, { ...session.get().memory, feedback: 1 });
  expect([run(), session.get().memory.feedback]).toEqual([second, null]);
});

test("talks with close people ask for the age once for each account", async () => {
  const { session, open, token } = await openDialogs();
  open("relations-family-dinner");
  expect(session.get().view.name).toBe("adult");
  session.confirmAdult();
  expect(session.get().view).toMatchObject({ name: "intro", trainer: "relations" });
  // Makes a new session each time, since the stored answer is read only when a session is created.
  const isAdult = () => createDialogsSession(() => token).get().relationsAdult;
  expect(isAdult()).toBe(true);
  // The storage key depends on the account, so another person has to be asked again.
  signIn("boris");
  expect(isAdult()).toBe(false);
});

test("the day's limit stops new talks, and a switch all of them", async () => {
  const { session, send, open } = await openDialogs();
  // With no runs allowed, even the first start of the day is refused.
  await send("PUT /local/content/dialogs", { runsPerDay: 0 });
  open("influence-friday-deadline");
  await session.start();
  expect(session.get().view).toMatchObject({ name: "intro", error: "daily_limit" });

  await send("POST /local/flags", { flags: { dialogs_v1: false } });
  // The refusal left the intro open and not busy, so the same view can start again. Now the whole
  // feature is off, and the session falls back to the list.
  await session.start();
  expect(session.get()).toMatchObject({ view: { name: "home" }, catalogState: "disabled" });
});
