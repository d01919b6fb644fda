/*
 * Runs the talk screen and the line player in a real browser and checks what a person sees, hears
 * and can press. showRun() renders the screen with mock callbacks and a signed-in token, and each
 * test overrides only the props it needs. Sending goes through a spied API function, so tests can
 * assert that nothing was sent or supply the reply. The microphone session is released after each
 * test, because it lives outside the rendered tree.
 */
import type { ComponentProps } from "react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { signIn } from "../../../core/util/testing";
import { hum } from "../../../dev/kit/hum";
import { hidePage } from "../../../voice/mic/fake-microphone";
import { releaseMicSession } from "../../../voice/mic/mic-session";
import { sendDialogTurn } from "../dialogs-api";
import { INITIAL_DIALOG_MEMORY } from "../model/memory";
import { hybridOf, nodeOf, resultOf, runOf } from "../testing";
import { DialogRunScreen } from "./DialogRunScreen";
import { VoiceLinePlayer } from "./VoiceLinePlayer";

// With spy the module keeps its real exports, wrapped so that calls can be counted and single
// answers replaced.
vi.mock("../dialogs-api", { spy: true });

const button = (name: string | RegExp) => page.getByRole("button", { name });
const turns = vi.mocked(sendDialogTurn);
// The void matters: mockReset returns the mock, which is a function, and Vitest would call a
// function returned from beforeEach as a cleanup, adding a call to the mock.
beforeEach(() => void turns.mockReset());
afterEach(releaseMicSession);

function showRun(change: Partial<ComponentProps<typeof DialogRunScreen>> = {}) {
  const props = {
    token: signIn("anna"),
    run: runOf(),
    hooks: {},
    showInlineBack: false,
    onBack: vi.fn(),
    onRun: vi.fn(),
    onAnalysis: vi.fn(),
    onOpenHook: vi.fn(),
    ...change,
  };
  return render(<DialogRunScreen {...props} />).then(({ rerender, unmount }) => ({
    ...props,
    unmount,
    // Renders the same props with a newly signed-in token, as when a session is renewed in the
    // middle of a talk. The screen isn't remounted, so its state should survive.
    renewToken: () => rerender(<DialogRunScreen {...props} token={signIn("anna")} />),
  }));
}

/**
 * A factory, so that each screen gets fresh mocks and call counts don't leak between tests.
 */
const hybrid = () => ({ memory: INITIAL_DIALOG_MEMORY, onMemory: vi.fn(), onRestart: vi.fn() });

test("a talk that was stopped for good names who can help, and leads to the list", async () => {
  const contacts = [{ label: "Помощь", phone: "+7 (000) 123-45-67" }];
  // The resume label is only spaces and must count as none: that is why exactly one button, the
  // one to the list, is expected below.
  const safety = { message: "Мы остановили разговор.", contacts, resumeLabel: "  " };
  const { onBack } = await showRun({ run: runOf({ status: "safety_stop", node: null, safety }) });

  await expect.element(page.getByRole("heading", { name: "Разговор остановлен" })).toHaveFocus();
  await expect.element(page.getByRole("alert")).toHaveTextContent(safety.message);
  await expect
    .element(page.getByRole("link", { name: /Помощь/ }))
    .toHaveAttribute("href", "tel:+70001234567");
  expect(button(/./).elements()).toHaveLength(1);
  await button("К разговорам").click();
  expect(onBack).toHaveBeenCalledOnce();
});

test("a prepared answer is only written into the field", async () => {
  await showRun();
  await button("Варианты ответа").click();
  await button("Пример firm").click();
  await expect.element(page.getByLabelText("Ваш ответ…")).toHaveValue("Пример firm");
  expect(turns).not.toHaveBeenCalled();
});

test.each(["classic", "hybrid"])(
  "a typed answer is there when its author comes back: %s",
  async (look) => {
    const open = () => showRun(look === "hybrid" ? { hybrid: hybrid() } : {});
    const field = page.getByLabelText("Ваш ответ…");
    const { unmount } = await open();
    await field.fill("Давайте решим");
    await unmount();
    await open();
    await expect.element(field).toHaveValue("Давайте решим");
    // Emptying the field also forgets the kept draft. Otherwise the text would still be in storage
    // for the next case or test that opens the talk.
    await field.fill("");
  },
);

test("an answer is spoken and sent; what was said before the page was hidden waits for its speaker", async () => {
  const { renewToken } = await showRun({ hybrid: hybrid() });
  const record = button("Ответить голосом");
  const done = button("Готово");
  await record.click();
  // At once: a busy machine needs a second for a click of its own.
  const enabled = () => done.elements().find((element) => element.matches(":enabled"));
  // Polls every 10 ms and then clicks through the DOM, so that the recording ends soon enough to
  // be refused as too short.
  const stop = await vi.waitUntil(enabled, { interval: 10 });
  (stop as HTMLElement).click();
  await expect.element(page.getByText("Слишком коротко.", { exact: false })).toBeVisible();

  await record.click();
  await expect.element(page.getByRole("timer")).toHaveTextContent(/Запись · 0:0[1-9]/);
  // Hiding the page during a recording must stop it without sending. The token is renewed as well,
  // to show that the take outlives a rerender and can still be sent with the done button.
  hidePage();
  await renewToken();
  await expect.element(done).toBeEnabled();
  await expect.element(page.getByRole("timer")).toHaveTextContent(/Запись · 0:0[1-9]/);
  expect(turns).not.toHaveBeenCalled();

  turns.mockResolvedValue({ kind: "done", value: resultOf({ hybrid: hybridOf() }) });
  await done.click();
  await vi.waitFor(() => expect(turns).toHaveBeenCalledOnce());
  const turn = turns.mock.lastCall?.[2];
  expect(turn).toMatchObject({ audioFormat: "webm", consentVersion: "voice-ai-v1" });
  // The request is either text or audio, so the check narrows its type. The fallback of 0 fails
  // the assertion below if text was sent.
  const seconds = turn && "audioDurationSec" in turn ? turn.audioDurationSec : 0;
  // The length must be at least one second and already rounded to tenths: 1.3 stays 1.3 and
  // passes, while 1.34 would round to 1.3 and differ.
  expect([seconds >= 1, Math.round(seconds * 10) / 10]).toEqual([true, seconds]);
});

test("a spoken answer that couldn't be sent isn't thrown away unasked", async () => {
  turns.mockRejectedValue(new TypeError("offline"));
  const { onBack } = await showRun({ hybrid: hybrid(), showInlineBack: true });
  await button("Ответить голосом").click();
  await expect.element(page.getByRole("timer")).toHaveTextContent(/Запись · 0:0[1-9]/);
  await button("Готово").click();
  await expect.element(button("Отправить ещё раз")).toBeVisible();

  // Going back with an unsent recording asks first. Keeping it must not call onBack; only the
  // second round, with deletion, does.
  await button("Назад").click();
  await button("Оставить").click();
  expect(onBack).not.toHaveBeenCalled();
  await button("Назад").click();
  await button("Удалить").click();
  expect(onBack).toHaveBeenCalledOnce();
});

test("without the microphone an answer can be written", async () => {
  const refusal = new DOMException("no", "NotAllowedError");
  vi.spyOn(navigator.mediaDevices, "getUserMedia").mockRejectedValue(refusal);
  await showRun({ hybrid: hybrid() });
  await button("Ответить голосом").click();
  await expect
    .element(page.getByText("Нет доступа к микрофону. Можно ответить текстом."))
    .toBeVisible();
  await expect.element(page.getByLabelText("Ваш ответ…")).toBeEnabled();
});

test("one line is heard at a time, and one that can't be heard can be read", async () => {
  // Browsers may block sound until the person has interacted with the page; this click lets the
  // autoPlay line start.
  await userEvent.click(document.body);
  const sound = URL.createObjectURL(hum(3));
  const audio = (durationMs: number) => ({
    url: sound,
    durationMs,
    playbackRate: 1.25,
    voiced: true,
  });
  // Still marked as voiced, so it gets a player at first and turns into text only when loading
  // fails. The fourth line, with voiced false, never gets one.
  const lost = { ...audio(3000), url: "/nowhere.wav" };
  await render(
    <>
      <VoiceLinePlayer id="a" text="Первая" audio={audio(10_000)} autoPlay />
      <VoiceLinePlayer id="b" text="Вторая" audio={audio(5000)} autoPlay={false} />
      <VoiceLinePlayer id="c" text="Третья" audio={lost} autoPlay={false} />
      <VoiceLinePlayer id="d" text="Немая" audio={{ ...lost, voiced: false }} autoPlay={false} />
    </>,
  );
  // The buttons are found by the length in their label, which takes the playback rate into
  // account: 10 s / 1.25 = 8 s and 5 s / 1.25 = 4 s. The lost line's 3 s become 2.4 s, shown as
  // 0:02.
  const [first, second] = [/, 0:08$/, /, 0:04$/].map(button);
  if (!first || !second) throw new Error("nothing can be played");
  await expect.element(first).toHaveAttribute("aria-pressed", "true");
  await second.click();
  await expect.element(second).toHaveAttribute("aria-pressed", "true");
  // Starting the second line has to stop the first, although each has a player of its own.
  await expect.element(first).toHaveAttribute("aria-pressed", "false");

  await button(/, 0:02$/).click();
  await expect.element(page.getByText("Третья")).toBeVisible();
  await expect.element(page.getByText("Аудио не загрузилось — вот текст")).toBeVisible();
  await expect.element(page.getByText("Без озвучки")).toBeVisible();
});

test("a talk that was broken off keeps its last line and can begin anew", async () => {
  const memory = { ...INITIAL_DIALOG_MEMORY, closed: "off_topic_limit" as const };
  const restart = { ...hybrid(), memory };
  await showRun({
    run: runOf({ status: "abandoned", node: nodeOf("n1", { line: "Так дело не пойдёт" }) }),
    hybrid: restart,
  });
  await expect.element(page.getByText("Так дело не пойдёт")).toBeVisible();
  await button("Начать заново").click();
  expect(restart.onRestart).toHaveBeenCalledOnce();
});
