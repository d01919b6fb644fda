/*
 * Plays the synonyms minute and the tale against a fake network, and checks what the player sees,
 * what is sent and what is still held afterwards. The minute goes through rendered components by
 * way of playMinute; the tale is mostly driven through createStoryRun with a stub recorder and no
 * screen. Many tests keep the network's answer in a variable and change it midway, so the new
 * answer has to be set before the step that sends the next request. Held takes, queued sessions,
 * the server time and the trainer looks outlive one game, which lets a later game in the same test
 * pick a take up.
 */
import { afterEach, expect, onTestFinished, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { fakeNetwork, type Outcome } from "../../core/api/testing";
import { DAY_MS } from "../../core/app-day";
import { forgetServerTime, noteServerTime } from "../../core/server-time";
import { currentSession } from "../../core/session/scope";
import { signIn, slowAnswer } from "../../core/util/testing";
import { setTrainerLooks } from "../../ui/switches/trainer-looks";
import { readQueuedCoachSession } from "../../voice/poll/queued-session";
import { analysisWith } from "../../voice/testing";
import { EruditionStoryGame } from "./EruditionStoryGame";
import { EruditionSynonymsGame } from "./EruditionSynonymsGame";
import { EruditionGame } from "./game/EruditionGame";
import type { EruditionSynonymsGameProps } from "./game-props";
import { createStoryRun, hasHeldTale } from "./story/story-run";
import { hasHeldMinute } from "./synonyms/synonyms-run";
import { analysedTake, SESSION_ID } from "./testing";

const SCENARIO = "erudition-synonyms";

// playMinute puts fake clocks in place, so the real ones come back even after a test that failed
// halfway.
afterEach(() => vi.useRealTimers());

/** A minute on «большой» and "Г", which its speaker ends after five seconds. */
async function playMinute(
  answers: Partial<
    Record<"analyze" | "check" | "by-client" | "quotas", () => Outcome | Promise<Outcome>>
  >,
  props: Partial<EruditionSynonymsGameProps> = {},
) {
  // Only the clocks listed here are faked. They also move along with real time, so that waiting
  // assertions and the game's own timers don't stand still between the explicit jumps.
  vi.useFakeTimers({
    toFake: ["Date", "performance", "setTimeout", "clearTimeout", "setInterval", "clearInterval"],
    shouldAdvanceTime: true,
  });
  const calls = fakeNetwork(({ url }) => {
    // The first key whose text follows a slash in the URL gives the answer. A request that matches
    // no key gets 404 but is still recorded, which is how a test can look at "trainer/rounds"
    // without answering it.
    const name = Object.keys(answers).find((part) => url.includes(`/${part}`));
    return answers[name as keyof typeof answers]?.() ?? 404;
  });
  const screen = await render(
    <EruditionSynonymsGame
      accessToken={signIn("anna")}
      soundEnabled={false}
      onBack={vi.fn()}
      initialDraw={{ letter: "Г", word: "большой" }}
      autoStart
      {...props}
    />,
  );
  const finish = screen.getByRole("button", { name: "Готово" });
  // The jump in time must wait for this: five seconds that pass before the button can be pressed
  // would not belong to the minute.
  await expect.element(finish).toBeEnabled();
  await vi.advanceTimersByTimeAsync(5_000);
  await finish.click();
  // Filters the calls anew each time it is asked, so a test can poll it for requests that are
  // still to come.
  const sent = (part: string) => calls.filter(({ url }) => url.includes(`/${part}`));
  return { screen, sent };
}

/**
 * Gives three hits from the list: «громадный», said in two forms and counted once, «гигантский»
 * and «грандиозно». «Большущий» doesn't begin with "Г", and «головокружительный» is the one word
 * left over for the second look.
 */
const SAID = "Громадная, гигантский… ну большущий, грандиозно, громадный, головокружительный";

test("the coach takes a second look at words outside the list, and each counts once", async () => {
  const { screen, sent } = await playMinute(
    {
      analyze: () => analysedTake(SAID),
      // Two of the accepted entries were not asked about: a word that was no candidate, and a
      // number. With either of them the count would reach five, and the line below would need
      // «синонимов» and not «синонима».
      check: () => Response.json({ checked: true, accepted: ["головокружительный", "другой", 7] }),
    },
    { aiCheck: true },
  );
  await expect.element(screen.getByRole("heading", { name: "Хорошо" })).toBeVisible();
  await expect.element(screen.getByText("синонима на букву «Г»")).toBeVisible();
  // Words that the list has settled are not sent, nor is the word on another letter.
  expect(sent("check").map(({ body }) => body)).toEqual([
    { word: "большой", letter: "Г", candidates: ["головокружительный"] },
  ]);
  // The reported round has three hits, the same number that this speech gives in the tests without
  // a second look.
  expect(sent("trainer/rounds").map(({ body }) => body)).toMatchObject([
    { topicId: "erudition-synonyms:большой:Г", resultHits: 3, resultTotal: 3 },
  ]);
});

test("a second look that takes too long is not waited for", async () => {
  // "silent" stands for a request that gets no answer, so the result can't come from the check.
  const { screen } = await playMinute(
    { analyze: () => analysedTake(SAID), check: () => "silent" },
    { aiCheck: true },
  );
  // After two and a half seconds the result is there without the extra word, and its heading is
  // the lower one: «Есть куда расти» in place of «Хорошо».
  await vi.advanceTimersByTimeAsync(2_500);
  await expect.element(screen.getByRole("heading", { name: "Есть куда расти" })).toBeVisible();
});

test("a word that was said and not heard is counted by hand, and the focus stays with it", async () => {
  // One listed word is heard, so the count starts at one. The chip raises it to two and a second
  // press takes it back to one, which shows in the ending: «синонима», then «синоним».
  const { screen } = await playMinute({ analyze: () => analysedTake("Громадный") });
  const chip = screen.getByRole("button", { name: "Засчитать: гигантский" });
  await chip.click();
  await expect.element(screen.getByText("синонима на букву «Г»")).toBeVisible();
  await expect.element(chip).toHaveAttribute("aria-pressed", "true");
  // The chip has to remain the same element when the result is drawn again, or a keyboard user
  // would lose their place.
  await expect.element(chip).toHaveFocus();
  await chip.click();
  await expect.element(screen.getByText("синоним на букву «Г»")).toBeVisible();
});

test("a take that stays in the coach's queue for two minutes is given up, and forgotten", async () => {
  const session = { sessionId: SESSION_ID, scenarioId: SCENARIO, status: "queued" };
  const { screen, sent } = await playMinute({
    // The coach takes the minute but has no result yet, and by-client goes on saying "queued", so
    // the wait can end only by running out of time.
    analyze: () => Response.json({ status: "queued", sessionId: SESSION_ID }, { status: 202 }),
    "by-client": () => Response.json({ session: { ...session, transcript: null, analysis: null } }),
  });
  await expect.poll(() => sent("by-client")).toHaveLength(1);
  // While the game waits, a record of the queued session is kept under the scenario. It has to be
  // there first, or its absence at the end would prove nothing.
  expect(readQueuedCoachSession(SCENARIO)?.kind).toBe("client");
  // Five seconds more than the two minutes, so that a last poll or timer close to the limit has
  // run as well.
  await vi.advanceTimersByTimeAsync(125_000);

  await expect
    .element(screen.getByRole("status"))
    .toHaveTextContent("Разбор задержался — слова посчитать не успели.");
  expect(readQueuedCoachSession(SCENARIO)).toBeNull();
});

/** Its device is full. */
function refuseToStore() {
  // Replaced on the prototype, so localStorage and sessionStorage both refuse to write.
  vi.spyOn(Storage.prototype, "setItem").mockImplementation(() => {
    throw new DOMException("full", "QuotaExceededError");
  });
}

test("a take that only the page holds isn't called saved, and goes again by itself under the same id", async () => {
  refuseToStore();
  const isOnline = vi.spyOn(navigator, "onLine", "get").mockReturnValue(false);
  // Answered by hand further down, which holds the second request open long enough to look at the
  // game while it is under way.
  const second = slowAnswer<Outcome>();
  let answer = (): Outcome | Promise<Outcome> => "offline";
  const onHeld = vi.fn();
  const { screen, sent } = await playMinute({ analyze: () => answer() }, { onHeld });
  const notice = "Останьтесь здесь: отправим запись, когда появится сеть.";
  await expect.element(screen.getByRole("alert")).toHaveTextContent(notice);
  // The take would be lost with the page, so the surroundings are told that something is held.
  expect(onHeld).toHaveBeenLastCalledWith(true);

  // The answer changes before the "online" event, because that event alone sets off the second
  // request; no button is pressed.
  answer = () => second.answer;
  isOnline.mockReturnValue(true);
  window.dispatchEvent(new Event("online"));
  await expect.element(screen.getByRole("alert")).not.toBeInTheDocument();
  // The alert is gone but the take is still only on the page. It must count as held until the
  // answer has come, not just until sending begins.
  expect(onHeld).toHaveBeenLastCalledWith(true);
  second.give(analysedTake(SAID));
  await expect.element(screen.getByRole("heading", { name: "Есть куда расти" })).toBeVisible();
  expect(onHeld).toHaveBeenLastCalledWith(false);
  const ids = sent("analyze").map(
    ({ body }) => (body as { clientSessionId: string }).clientSessionId,
  );
  // Sending again must not look like another take, so each request carries the id of the first
  // one.
  expect(new Set(ids).size).toBe(1);
});

test("a minute without a line waits on the device, and counts when the game is opened again", async () => {
  vi.spyOn(navigator, "onLine", "get").mockReturnValue(false);
  let answer = (): Outcome => "offline";
  const onHeld = vi.fn();
  const { screen, sent } = await playMinute({ analyze: () => answer() }, { onHeld });
  const notice = "Запись сохранена — проверим её здесь, когда появится сеть.";
  await expect.element(screen.getByRole("alert")).toHaveTextContent(notice);
  // The device has the recording, so leaving the game loses nothing and nobody needs to be held
  // back.
  expect(onHeld).not.toHaveBeenCalledWith(true);
  await screen.unmount();

  answer = () => analysedTake(SAID);
  // The same player as in playMinute, taken from the session that its signIn began.
  const props = { accessToken: currentSession()?.accessToken ?? "", onBack: vi.fn() };
  const openAnew = () =>
    render(<EruditionGame {...props} aiSynonyms={false} showHelp={false} showInlineBack={false} />);
  // No button is pressed here: opening the game is enough for the kept minute to be sent and its
  // result shown.
  const again = await openAnew();
  await expect.element(again.getByText("синонима на букву «Г»")).toBeVisible();
  expect(sent("trainer/rounds").map(({ body }) => body)).toMatchObject([{ resultHits: 3 }]);
  const ids = sent("analyze").map(({ body }) => (body as Record<string, string>).clientSessionId);
  expect(new Set(ids).size).toBe(1);
  await again.unmount();
  const third = await openAnew();
  // The third visit shows the choice of games and not the minute again, so a minute that has been
  // counted is no longer kept.
  await expect.element(third.getByText("Небылица").first()).toBeVisible();
});

/**
 * Builds the answer to a by-client request. Without a transcript the analysis is null too, as for
 * a session that isn't finished.
 */
const sessionOf =
  (status: string, transcript: string | null = null) =>
  () =>
    Response.json({
      session: {
        sessionId: SESSION_ID,
        scenarioId: SCENARIO,
        status,
        transcript,
        analysis: transcript && analysisWith({}),
      },
    });

test("a minute without an answer is waited for if the coach has it, and else kept", async () => {
  // A 504 leaves open whether the coach received the minute, so the session is looked up by its
  // client id. The 404 there means it has not, and the take is kept.
  let session = (): Outcome => 404;
  const analyze = vi.fn((): Outcome => 504);
  const { screen, sent } = await playMinute({ analyze, "by-client": () => session() });
  const notice = /^Разбор не получился, но запись сохранена/;
  await expect.element(screen.getByRole("alert")).toHaveTextContent(notice);
  expect(hasHeldMinute()).toBe(true);

  // From here the coach knows the session, while analyze still answers 504. The result after the
  // button can therefore come only from the lookup.
  session = sessionOf("succeeded", SAID);
  await screen.getByRole("button", { name: "Отправить ещё раз" }).click();
  await expect.element(screen.getByText("синонима на букву «Г»")).toBeVisible();
  const ids = sent("analyze").map(({ body }) => (body as Record<string, string>).clientSessionId);
  // Two requests with one id: the button did send the minute again, and as the same minute.
  expect(ids).toHaveLength(2);
  expect(new Set(ids).size).toBe(1);
});

// In the second case the coach only queues the take, so the closed game must go on to fetch the
// finished session through by-client before it can count.
test.each([
  ["the coach answers", () => analysedTake(SAID)],
  ["the coach needs longer", () => Response.json({ status: "queued", sessionId: SESSION_ID })],
])(
  "a minute whose game was closed while it was counted has counted, once %s",
  async (_, answer) => {
    const analysis = slowAnswer<Outcome>();
    const onRoundReported = vi.fn();
    const { screen, sent } = await playMinute(
      { analyze: () => analysis.answer, "by-client": sessionOf("succeeded", SAID) },
      { onRoundReported },
    );
    // The game may be closed only once the request is out; closed sooner, the test would be about
    // a minute that was not yet sent.
    await expect.poll(() => sent("analyze")).toHaveLength(1);
    await screen.unmount();
    analysis.give(answer());
    await expect.poll(() => sent("trainer/rounds")).toMatchObject([{ body: { resultHits: 3 } }]);
    // The minute was counted after its screen had gone, so it must not be offered again on the
    // next visit.
    expect(hasHeldMinute()).toBe(false);
    // It would open the next word of a level challenge.
    expect(onRoundReported).not.toHaveBeenCalled();
  },
);

test("a challenge's word that failed once is said anew, and its round keeps the challenge's id", async () => {
  const roundId = "0b1b7a5e-00aa-4000-8000-00000000000a";
  // Read at each request: the first take fails with 500, and the answer is changed only after the
  // game has been told to record anew.
  let answer = (): Outcome => 500;
  const { screen, sent } = await playMinute({ analyze: () => answer() }, { roundId });
  await screen.getByRole("button", { name: "Записать заново" }).click();
  answer = () => analysedTake(SAID);
  await screen.getByRole("button", { name: /^Начать/ }).click();
  const finish = screen.getByRole("button", { name: "Готово" });
  await expect.element(finish).toBeEnabled();
  await vi.advanceTimersByTimeAsync(5_000);
  await finish.click();
  await expect
    .poll(() => sent("trainer/rounds"))
    .toMatchObject([{ body: { clientRoundId: roundId } }]);
  const ids = sent("analyze").map(({ body }) => (body as Record<string, string>).clientSessionId);
  // The first take uses the challenge's id for its session as well. The new recording needs a
  // session id of its own, while the round is still reported under the challenge's id, by which
  // the challenge knows it.
  expect(ids[0]).toBe(roundId);
  expect(ids.at(-1)).not.toBe(roundId);
});

test("a tale whose game was closed while it was checked has counted", async () => {
  const analysis = slowAnswer<Outcome>();
  const calls = fakeNetwork(({ url }) => (url.includes("/analyze") ? analysis.answer : 404));
  const sent = (part: string) => calls.filter(({ url }) => url.includes(part));
  const props = { accessToken: signIn("dora"), soundEnabled: false, onBack: vi.fn() };
  // The run takes functions and not values, just as useGameRun passes them, so it reads the
  // current props and recorder whenever it needs them.
  const run = createStoryRun(
    () => props,
    () => ({ start: vi.fn(), stop: vi.fn(), reset: vi.fn() }),
  );
  // Opening gives back the way to close, which is called below while the analysis is still out.
  const close = run.open();
  run.start();
  run.recordingBegan();
  run.say();
  // The prompts are read after the start, because the answer must fit the ones drawn for this run.
  // The empty defaults are there for the types.
  const [{ letter, fragment } = { letter: "", fragment: "" }] = run.state.get().prompts;
  run.endTake({ blob: new Blob(["not decodable"]), format: "webm", seconds: 40 });
  await expect.poll(() => sent("/analyze")).toHaveLength(1);
  close();
  // Makes a word on the prompt's letter and adds its fragment: the letter "К" would give "Кот" and
  // then the fragment. Only the first prompt is answered, hence the single hit.
  analysis.give(analysedTake(`${letter}от ${fragment}`));
  await expect.poll(() => sent("trainer/rounds")).toMatchObject([{ body: { resultHits: 1 } }]);
  expect(hasHeldTale()).toBe(false);
});

test("a tale that the network lost waits for it, and is checked under the same id", async () => {
  vi.spyOn(navigator, "onLine", "get").mockReturnValue(false);
  let answer = (): Outcome => "offline";
  const calls = fakeNetwork(({ url }) => (url.includes("/analyze") ? answer() : 404));
  const props = { accessToken: signIn("anna"), soundEnabled: false, onBack: vi.fn() };
  const recorder = { start: vi.fn(), stop: vi.fn(), reset: vi.fn() };
  const run = createStoryRun(
    () => props,
    () => recorder,
  );
  // The run is opened now, and the function that closes it is left for the end of the test.
  onTestFinished(run.open());
  run.start();
  run.recordingBegan();
  run.endTake({ blob: new Blob(["not decodable"]), format: "webm", seconds: 40 });
  // goesLater tells this failure from one that needs the player: the tale will be sent once there
  // is a network.
  await expect.poll(run.state.get).toMatchObject({ phase: "error", goesLater: true });
  expect(run.state.get().message).toMatch(/^Нет связи/);

  answer = () => analysedTake("Ничего похожего");
  // Stands for the next visit. Nothing is started on it; opening it is enough to take up the tale
  // that the first run left behind, and to finish it.
  const next = createStoryRun(
    () => props,
    () => recorder,
  );
  onTestFinished(next.open());
  await expect.poll(next.state.get).toMatchObject({ phase: "result", isKept: false });

  // The first run still has the tale in its own state. Checking it there as well must reach a
  // result and let go of it, under the id already used.
  run.checkAgain();
  await expect.poll(run.state.get).toMatchObject({ phase: "result", held: null });
  const ids = calls
    .filter(({ url }) => url.includes("/analyze"))
    .map(({ body }) => (body as Record<string, string>).clientSessionId);
  expect(new Set(ids).size).toBe(1);
});

// Both cases get the same 429, which doesn't name a period. The message can differ only through
// the quota, so the run has to ask for that before it promises anything.
test.each([
  ["day", "На сегодня проверок больше нет. Продолжим завтра."],
  ["lifetime", "Проверки закончились."],
])("a refused tale promises tomorrow only what comes tomorrow (%s)", async (period, message) => {
  const erudition = {
    allowed: false,
    reason: "free_limit",
    remaining: 0,
    used: 3,
    limit: 3,
    period,
  };
  fakeNetwork(({ url }) => {
    if (url.includes("/quotas")) return Response.json({ counters: {}, erudition });
    return url.includes("/analyze")
      ? Response.json({ error: "COACH_LIMIT_REACHED" }, { status: 429 })
      : 404;
  });
  // Not Anna, whose next game would begin with this tale.
  const props = { accessToken: signIn("boris"), soundEnabled: false, onBack: vi.fn() };
  const run = createStoryRun(
    () => props,
    () => ({ start: vi.fn(), stop: vi.fn(), reset: vi.fn() }),
  );
  onTestFinished(run.open());
  run.start();
  run.recordingBegan();
  run.endTake({ blob: new Blob(["not decodable"]), format: "webm", seconds: 40 });
  await expect.poll(run.state.get).toMatchObject({ phase: "error", message });
});

/**
 * Gives a function and not a response, because the body of a Response can be read only once and
 * several requests may need one.
 */
const refusal = (status: number, error: string) => () => Response.json({ error }, { status });

test.each([
  ["nobody heard it", refusal(422, "COACH_SPEECH_NOT_HEARD"), /^Мы вас не услышали/],
  ["the coach refuses it", refusal(400, "SPEECH_REQUEST_INVALID"), /^Не получилось/],
  ["the coach has it", refusal(409, "COACH_SESSION_ALREADY_EXISTS"), /^Не получилось/],
  ["the day's checks are spent", refusal(429, "COACH_LIMIT_REACHED"), /^На сегодня/],
])("a tale doesn't stand in the way of the next one: %s", async (_, analyze, message) => {
  // No session is found by its client id, not even after the 409, so there is no result to fetch
  // and each case must end in an error.
  const unknown = refusal(404, "COACH_SESSION_NOT_FOUND");
  const calls = fakeNetwork(({ url }) => (url.includes("/analyze") ? analyze() : unknown()));
  const props = { accessToken: signIn("vera"), soundEnabled: false, onBack: vi.fn() };
  // Each call is a new run on the same device, as when the game is opened again.
  const visit = () => {
    const run = createStoryRun(
      () => props,
      () => ({ start: vi.fn(), stop: vi.fn(), reset: vi.fn() }),
    );
    onTestFinished(run.open());
    return run;
  };
  const run = visit();
  run.start();
  run.recordingBegan();
  run.endTake({ blob: new Blob(["not decodable"]), format: "webm", seconds: 40 });
  await expect.poll(run.state.get).toMatchObject({ phase: "error", isKept: false });
  expect(run.state.get().message).toMatch(message);
  // Counted after the error has settled, so a single further request by the next visit would show.
  // That visit must begin idle and leave the refused tale alone.
  const before = calls.length;
  expect(visit().state.get().phase).toBe("idle");
  expect(calls).toHaveLength(before);
});

test("a minute that nobody heard is recorded anew, and doesn't come back with the next visit", async () => {
  const { screen, sent } = await playMinute({ analyze: refusal(422, "COACH_SPEECH_NOT_HEARD") });
  await expect.element(screen.getByRole("alert")).toHaveTextContent(/^Мы вас не услышали/);
  // The same sound would be refused again, so keeping it would only bring the error back.
  expect(hasHeldMinute()).toBe(false);
  await screen.getByRole("button", { name: "Попробовать снова" }).click();
  await expect.element(screen.getByRole("button", { name: /^Начать/ })).toBeVisible();
  // «Попробовать снова» leads back to the start and sends nothing; one request means that the
  // unheard recording was not tried twice.
  expect(sent("analyze")).toHaveLength(1);
});

test("a kept minute that meets a spent day waits for the next one, out of the way", async () => {
  vi.spyOn(navigator, "onLine", "get").mockReturnValue(false);
  let answer = (): Outcome => "offline";
  const { screen } = await playMinute({ analyze: () => answer() });
  await expect.element(screen.getByRole("alert")).toHaveTextContent(/Запись сохранена/);
  // The minute is already kept when the limit is met, unlike the refused takes above, which were
  // never kept.
  answer = refusal(429, "COACH_LIMIT_REACHED");
  await screen.getByRole("button", { name: "Отправить ещё раз" }).click();
  await expect.element(screen.getByText("На сегодня всё").first()).toBeVisible();
  // False although the recording is still there: a minute that can't be checked today must not
  // open in place of the game.
  expect(hasHeldMinute()).toBe(false);
  // Moves the date by 86,400,000 ms, one day, without running the timers in between. Nothing else
  // changes, so the date alone brings the minute back.
  vi.setSystemTime(Date.now() + 24 * 3600_000);
  expect(hasHeldMinute()).toBe(true);
});

/**
 * Takes 0 or 1, as the limit is one check a day: 0 gives a refusal with one used, 1 gives
 * permission with none used.
 */
const countersWith = (remaining: number) => {
  const counter = { allowed: remaining > 0, remaining, used: 1 - remaining, limit: 1 };
  return Response.json({ counters: {}, erudition: { ...counter, period: "day" } });
};

test("a spent day ends on a minute that stays open over night", async () => {
  // The server time is shared beyond the game, so a day moved ahead here would carry over into
  // later tests.
  onTestFinished(forgetServerTime);
  let remaining = 0;
  const { screen } = await playMinute({
    analyze: refusal(429, "COACH_LIMIT_REACHED"),
    quotas: () => countersWith(remaining),
  });
  const over = screen.getByRole("heading", { name: "На сегодня всё" });
  await expect.element(over).toBeVisible();
  // Set before the day turns, so that a quota request made because of the new day already finds a
  // check left.
  remaining = 1;
  noteServerTime(Date.now() + DAY_MS);
  await expect.element(screen.getByRole("button", { name: /^Начать/ })).toBeVisible();
  await expect.element(over).not.toBeInTheDocument();
});

test("a spent day ends on an entry that stays open over night", async () => {
  onTestFinished(forgetServerTime);
  // These looks are shared as well; the line below puts them back to none when the test ends.
  setTrainerLooks({ trainer_entry_v2: true, trainer_entry_v3: true });
  onTestFinished(() => setTrainerLooks({}));
  let remaining = 0;
  fakeNetwork(({ url }) => (url.includes("/quotas") ? countersWith(remaining) : 404));
  const props = { accessToken: signIn("vera"), onBack: vi.fn(), onExperience: vi.fn() };
  const screen = await render(
    <EruditionGame {...props} aiSynonyms={false} showHelp={false} showInlineBack={false} />,
  );
  const over = screen.getByText("На сегодня всё — завтра снова");
  await expect.element(over).toBeVisible();
  // The same order as in the minute above: first the new quota, then the new day.
  remaining = 1;
  noteServerTime(Date.now() + DAY_MS);
  await expect.element(over).not.toBeInTheDocument();
});

test("a tale whose every prompt was skipped ends at once, and nothing is sent", async () => {
  const calls = fakeNetwork(() => 404);
  const screen = await render(
    <EruditionStoryGame accessToken={signIn("anna")} soundEnabled={false} onBack={vi.fn()} />,
  );
  await screen.getByRole("button", { name: "Начать" }).click();
  // Waits for the counter before each press, from "1 / 8" to "8 / 8", so that no press falls on a
  // prompt that is already leaving.
  for (let prompt = 1; prompt <= 8; prompt += 1) {
    await expect.element(screen.getByText(`${prompt} / 8`)).toBeVisible();
    await screen.getByRole("button", { name: "Пропустить" }).click();
  }
  await expect.element(screen.getByText("из 8 фраз мы услышали")).toBeVisible();
  expect(screen.getByText("не успел").elements()).toHaveLength(8);
  // Not only the analysis is left out: with nothing said, no request of any kind goes out.
  expect(calls).toEqual([]);
});
