/*
 * Runs the whole card view in a browser against a fake network and follows a take or a reading
 * from the first button to the stored rating. showCard renders the view and returns helpers that
 * press buttons as a person would, while played collects the audio elements so that a test can set
 * how far they have come. A test changes server.answer midway to make the next request fail, wait
 * or unlock something. The later tests cover a refused microphone, the pitch of a slowed example
 * and the phone's voice.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { DICTION_CONTRACT_MODES } from "../../../api/schemas/diction";
import { fakeNetwork, type Outcome } from "../../../core/api/testing";
import { randomUuid } from "../../../core/util/random-uuid";
import { signIn, slowAnswer } from "../../../core/util/testing";
import { hasLiveMicStream } from "../../../voice/mic/mic-session";
import { cardWith } from "../testing";
import { DictionReadTakeView } from "./DictionReadTakeView";

/**
 * justUnlocked sets both unlock flags of the attempt; the summary stays the same either way.
 */
const stored = (justUnlocked = false) =>
  Response.json({
    attemptId: randomUuid(),
    created: true,
    fastUnlocked: justUnlocked,
    justUnlocked,
    summary: {
      days: 14,
      modes: DICTION_CONTRACT_MODES.map((mode) => ({
        mode,
        clean: 0,
        recorded: 1,
        fastUnlocked: false,
      })),
      recommendation: null,
    },
  });

/** What was played. None of it runs: a test says how far it has come. */
let played: HTMLMediaElement[] = [];
beforeEach(() => {
  played = [];
  // The mock resolves, so the player doesn't take it for a failure, which would count as having
  // listened.
  vi.spyOn(HTMLMediaElement.prototype, "play").mockImplementation(async function (
    this: HTMLMediaElement,
  ) {
    played.push(this);
  });
});

type Props = Partial<Parameters<typeof DictionReadTakeView>[0]>;

async function showCard(props: Props = {}) {
  // Looked up anew at each request through the arrow function below, so replacing it affects
  // requests already set up by the view.
  const server = { answer: (): Outcome | Promise<Outcome> => stored() };
  const calls = fakeNetwork(() => server.answer());
  const onOutcome = vi.fn();
  const screen = await render(
    <DictionReadTakeView
      accessToken={signIn("anna")}
      card={cardWith()}
      tempo="fast"
      showsParts={false}
      onFormat={() => {}}
      next={{ label: "Следующая карточка", onClick() {} }}
      onOutcome={onOutcome}
      {...props}
    />,
  );
  const button = (name: string) => screen.getByRole("button", { name });
  return {
    screen,
    server,
    button,
    onOutcome,
    // Other requests are left out, so the counts in the tests are of attempts alone.
    attempts: () =>
      calls
        .filter(({ url }) => url.endsWith("/diction/attempts"))
        .map(({ body }) => body as Record<string, unknown>),
    async record(name = "Записать и послушать") {
      await button(name).click();
      // Waits for the countdown to leave its starting value, so the take isn't stopped with
      // nothing elapsed.
      await expect.element(screen.getByRole("timer")).not.toHaveTextContent("0:15");
      await button("Остановить запись").click();
    },
    async listenFor(seconds: number) {
      await button("Послушать себя").click();
      // Defined on the element itself, this hides the real currentTime, which would stay at zero.
      // The player reads it when it is stopped, so it has to be set before the next press.
      Object.defineProperty(played.at(-1), "currentTime", { value: seconds });
      await button("Остановить").click();
    },
    async readAloud() {
      await button("Прочитать вслух").click();
      // Presses again at each poll until there is no such button; press then returns null and the
      // wait ends.
      await expect.poll(() => press(button("Готово")) === null).toBe(true);
    },
  };
}

/** Without waiting for a render. Null when there is no such button. */
function press(button: { query(): Element | null }) {
  // Two calls in a row reach the same button before React has drawn it as disabled, which is how
  // the tests imitate a double tap.
  const element = button.query();
  if (element instanceof HTMLElement) element.click();
  return element;
}

test("a take is rated after two seconds of it were heard, once, and a retry is the same attempt", async () => {
  const { screen, server, button, attempts, record, listenFor, onOutcome } = await showCard();
  await record();
  // Below the two seconds the player asks for, so the rating stays locked. The next listening
  // starts a new audio element: it passes because 2 meets the limit by itself, not because 1.5 was
  // added to it.
  await listenFor(1.5);
  await expect.element(button("Смазан звук")).toBeDisabled();
  // The microphone has been let go by now, not only when the view is closed.
  expect(hasLiveMicStream()).toBe(false);
  await listenFor(2);
  await expect.element(button("Смазан звук")).toBeEnabled();

  server.answer = () => 503;
  await button("Смазан звук").click();
  await expect
    .element(screen.getByRole("alert"))
    .toHaveTextContent("Оценка сохранена — отправим, когда ответит сервер");
  // Counted, not assumed to be one, so the check after the retry speaks only of what the retry
  // added.
  const failedCount = attempts().length;

  server.answer = () => stored();
  // Pressed twice on purpose: just one more attempt may be sent.
  press(button("Повторить"));
  press(button("Повторить"));
  await expect
    .element(screen.getByRole("status"))
    .toHaveTextContent("Проговорите отдельно «Клары». Тяните «а»");
  expect(attempts()).toHaveLength(failedCount + 1);
  expect(attempts().at(-1)).toEqual({
    clientAttemptId: attempts()[0]?.clientAttemptId,
    cardId: "karl",
    mode: "tongue_twisters",
    tempo: "fast",
    selfRating: "blurred",
    durationSec: expect.any(Number),
  });

  await button("Ещё раз").click();
  expect(onOutcome).toHaveBeenLastCalledWith({ source: "record", rating: "blurred", stored: true });
  await record();
  // A new take starts unheard, although the one before it was listened to.
  await expect.element(button("Чётко")).toBeDisabled();
  await listenFor(2);
  server.answer = () => stored(true);
  press(button("Чётко"));
  press(button("Чётко"));
  await expect.element(screen.getByRole("status")).toHaveTextContent("Быстро — открыт");
  expect(attempts()).toHaveLength(failedCount + 2);
  // A new take must get an id of its own, unlike a retry.
  expect(attempts().at(-1)?.clientAttemptId).not.toBe(attempts()[0]?.clientAttemptId);
});

test("a reading's rating is only noted, unless readings count", async () => {
  const { screen, button, attempts, readAloud, onOutcome } = await showCard();
  await readAloud();
  await button("Чётко").click();
  await expect.element(screen.getByRole("status")).toHaveTextContent("Отмечено: «Чётко»");
  await button("Ещё раз").click();
  // Nothing was sent, and the outcome is reported as null.
  expect([attempts(), onOutcome.mock.lastCall]).toEqual([[], [null]]);
});

test("a reading that counts is stored without a duration, and nobody leaves meanwhile", async () => {
  const { screen, server, button, attempts, readAloud } = await showCard({ storeRead: true });
  // Holds the reply back until give is called, so the link can be checked while the save is still
  // under way.
  const reply = slowAnswer<Outcome>();
  server.answer = () => reply.answer;
  await readAloud();
  await button("Чётко").click();
  await expect.element(button("Дальше")).toBeDisabled();
  reply.give(stored());
  await expect.element(screen.getByRole("status")).toHaveTextContent("Сохранено: «Чётко»");
  // A reading has no recording to measure, so the field has to be absent.
  expect(attempts()[0]).not.toHaveProperty("durationSec");
});

test("a refused microphone says where to allow it, and the card can still be read", async () => {
  // Rejects the way a browser does when permission is refused.
  vi.spyOn(navigator.mediaDevices, "getUserMedia").mockRejectedValue(
    new DOMException("", "NotAllowedError"),
  );
  const { screen, button } = await showCard();
  await button("Записать и послушать").click();
  await expect.element(screen.getByRole("alert")).toHaveTextContent("Нет доступа к микрофону.");
  await button("Прочитать вслух").click();
  // The counter of repeats shows that reading works without a microphone.
  await button("Отметить повтор: 0 из 3").click();
  await expect.element(button("Отметить повтор: 1 из 3")).toBeVisible();
});

test("a slowed example keeps its pitch", async () => {
  const card = cardWith({ mediaUrl: "data:audio/wav;base64,", mediaMimeType: "audio/wav" });
  const { button } = await showCard({ card, tempo: "slow" });
  await button("Пример").click();
  // Playback is mocked, so the settings are read from the element itself: the slow tempo plays
  // audio at 0.75.
  expect([played[0]?.playbackRate, played[0]?.preservesPitch]).toEqual([0.75, true]);
});

test("the phone's voice is offered once there is a Russian one, and tells which part it says", async () => {
  // Starts with no voices, as on a phone that hasn't loaded its list yet.
  const voices = vi.spyOn(speechSynthesis, "getVoices").mockReturnValue([]);
  const speak = vi.spyOn(speechSynthesis, "speak").mockImplementation(() => {});
  const cancel = vi.spyOn(speechSynthesis, "cancel");
  // A real utterance takes only the device's own voices.
  vi.spyOn(SpeechSynthesisUtterance.prototype, "voice", "set").mockImplementation(() => {});
  const onPart = vi.fn();
  const { button } = await showCard({ tempo: "slow", showsParts: true, onPart });
  await expect.element(button("Пример")).not.toBeInTheDocument();

  // The list has to change before the event, because the listener reads it again at once.
  voices.mockReturnValue([{ lang: "ru-RU", localService: true } as SpeechSynthesisVoice]);
  speechSynthesis.dispatchEvent(new Event("voiceschanged"));
  await button("Пример · голос компьютера").click();
  const utterance = speak.mock.lastCall?.[0] as SpeechSynthesisUtterance;
  // Speech has a rate of its own, about 0.7 at the slow tempo, where recorded audio has 0.75.
  expect([utterance.text, utterance.rate]).toEqual([cardWith().phrase, expect.closeTo(0.7)]);
  // Speech is mocked, so the boundary is sent by hand; character 13 lies in the second part, which
  // has index 1.
  utterance.dispatchEvent(new SpeechSynthesisEvent("boundary", { utterance, charIndex: 13 }));
  expect(onPart).toHaveBeenLastCalledWith(1);

  await button("Прочитать вслух").click();
  // Once, because starting the example cancels nothing while no utterance is current; only the
  // reading cuts it off.
  expect(cancel).toHaveBeenCalledOnce();
  expect(onPart).toHaveBeenLastCalledWith(null);
});
