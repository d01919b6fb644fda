/*
 * Runs the training history in a browser against a faked network, from the list to a single
 * training and back. `openHistory` renders the screen and hands back the spies, the recorded calls
 * and the registered step back. The tests steer the coach through the `answers` object, and some
 * change it halfway to see what the screen keeps and what it drops.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { fakeNetwork } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import { analysisWith } from "../../voice/testing";
import { CoachTrainingHistory } from "./CoachTrainingHistory";

/**
 * A finished first take without a second one, which the list shows as "1 из 2". The other tests
 * spread it and change only what they are about.
 */
const FIRST = {
  id: "first",
  scenarioId: "salary-negotiation",
  scenarioTitle: "Разговор о зарплате",
  createdAt: "2026-03-09T09:00:00Z",
  status: "succeeded",
  mode: "voice",
  transcript: "Ну, прошу поднять оклад.",
  analysis: analysisWith({ highlights: [{ kind: "filler", phrase: "Ну" }] }),
  helpful: null,
  training: { role: "first" },
};

/** What the coach answers, by session; "list" for all of them. */
async function openHistory(answers: Record<string, object | number>, initialSessionId?: string) {
  const calls = fakeNetwork(({ url }) => {
    // What follows "/training-history/" is the session's id; a request for the list has no such
    // part, so `id` is undefined.
    const id = new URL(url, location.href).pathname.split("/training-history/")[1];
    // Looked up at each request, so a test can change `answers` after rendering. A session without
    // an entry answers 404.
    const answer = answers[id ?? "list"] ?? 404;
    // A number stands for a bare status, an object for the body of a good answer.
    if (typeof answer === "number") return answer;
    return Response.json(id ? { session: answer } : { items: answer });
  });
  const actions = { onClose: vi.fn(), onResume: vi.fn(), onRepeat: vi.fn() };
  // Holds the handler registered last, or null once the screen has withdrawn it.
  let back: (() => boolean) | null = null;
  const screen = await render(
    <CoachTrainingHistory
      accessToken={signIn("anna")}
      trainer="persuasion"
      initialSessionId={initialSessionId}
      onRegisterBackHandler={(handler) => {
        back = handler;
      }}
      {...actions}
    />,
  );
  // `stepBack` reads `back` at the time of the call, since the screen registers a new handler when
  // it moves between the list and a training.
  return { screen, calls, actions, stepBack: () => back?.() };
}

test("from the list to a training, on to its second take, and back", async () => {
  const { screen, actions, stepBack } = await openHistory({ list: [FIRST], first: FIRST });
  await screen.getByRole("button", { name: /Разговор о зарплате.*1 из 2/ }).click();
  await expect.element(screen.getByText("В расшифровке: «Ну».")).toBeVisible();

  await screen.getByRole("button", { name: "Перейти ко второй записи" }).click();
  // The second argument is undefined because no second take has failed here.
  expect(actions.onResume.mock.calls).toMatchObject([[{ id: "first" }, undefined]]);
  await screen.getByRole("button", { name: "Повторить эту тренировку" }).click();
  expect(actions.onRepeat).toHaveBeenCalledOnce();

  // The first step closes the training and reports true; in the list there is nothing left to
  // close, so the next one reports false.
  expect(stepBack()).toBe(true);
  await expect.element(screen.getByRole("button", { name: "Обновить историю" })).toBeVisible();
  expect(stepBack()).toBe(false);
});

test("an older analysis opens without the parts that it lacks", async () => {
  // Replaces the whole analysis, so only one score and the summary remain.
  const old = { ...FIRST, analysis: { scores: { clarity: 61 }, summary: "Мысль понятна." } };
  // JSON leaves out a key whose value is undefined, so the answer arrives without `linkedSessions`
  // at all.
  const { screen } = await openHistory({ first: { ...old, linkedSessions: undefined } }, "first");
  await expect.element(screen.getByText("Мысль понятна.")).toBeVisible();
  await expect.element(screen.getByText("Для этой записи темп не измерен.")).toBeVisible();
  expect(screen.getByText("Следующий шаг:").elements()).toEqual([]);

  await screen.getByText("Содержание: оценки и примеры").click();
  await expect.element(screen.getByRole("tab", { name: "Ясность 61" })).toBeVisible();
  await screen.getByText("Отправленный текст").click();
  await expect.element(screen.getByText("Ну, прошу поднять оклад.")).toBeVisible();
});

test("a typed answer that is opened again gets nothing about the voice", async () => {
  const { screen } = await openHistory({ first: { ...FIRST, mode: "text" } }, "first");
  await expect.element(screen.getByText("Отправленный текст")).toBeVisible();
  // Checked after the text has appeared, since an empty match before loading would prove nothing.
  expect(screen.getByText(/темп|пауз/i).elements()).toEqual([]);
});

test("both takes of a training stand side by side, as long as both are there", async () => {
  // Differs from the first take in its clarity, which the comparison below shows as 60 → 74. Each
  // session also lists the other as linked.
  const second = {
    ...FIRST,
    id: "second",
    training: { role: "second", firstSessionId: "first" },
    analysis: analysisWith({ scores: { ...FIRST.analysis.scores, clarity: 74 } }),
  };
  const answers: Record<string, object | number> = {
    first: { ...FIRST, linkedSessions: [second] },
    second: { ...second, linkedSessions: [FIRST] },
  };
  const { screen } = await openHistory(answers, "second");
  await screen.getByText("Изменение между записями").click();
  await expect.element(screen.getByText("Ясность: 60 → 74")).toBeVisible();

  // From here only the linked first take fails; the second, which is the open one, still loads.
  answers.first = 503;
  await screen.getByRole("button", { name: "Обновить статус" }).click();
  await expect.element(screen.getByText(/Не удалось загрузить связанную запись/)).toBeVisible();
  // A first take that can't be loaded again is taken off the screen, not left there out of date.
  expect(screen.getByText("Исходная первая запись").elements()).toEqual([]);
});

test("what was shown stays when the coach falls silent; what is gone, is gone", async () => {
  // Begins with a failure while nothing is shown yet, which gives an alert. The same 503 after a
  // good answer gives only a notice and leaves the list in place.
  const answers: Record<string, object | number> = { list: 503 };
  const { screen } = await openHistory(answers);
  await expect.element(screen.getByRole("alert")).toHaveTextContent(/Не удалось загрузить историю/);

  const refresh = screen.getByRole("button", { name: "Обновить историю" });
  answers.list = [FIRST];
  await refresh.click();
  await expect.element(screen.getByText("Разговор о зарплате")).toBeVisible();
  answers.list = 503;
  await refresh.click();
  await expect.element(screen.getByText(/Не удалось проверить новый статус/)).toBeVisible();
  await expect.element(screen.getByText("Разговор о зарплате")).toBeVisible();

  // `answers` has no "first", so opening it meets a 404, and that reads as unavailable, not as a
  // failure to retry.
  await screen.getByText("Разговор о зарплате").click();
  await expect.element(screen.getByRole("alert")).toHaveTextContent(/Эта запись недоступна/);
});
