/*
 * Drives the deletion, linking and privacy sheets in a real browser by pressing their buttons and
 * reading the screen. The network is a spy on `window.fetch` that serves one path from a queue, so
 * the replies must be listed in the order of the presses that use them up. Some tests also compare
 * the bodies that were sent, or what is still stored on the device afterwards.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { forgetServerTime, noteServerTime } from "../../core/server-time";
import { signIn, slowAnswer } from "../../core/util/testing";
import { mergeHubSessions } from "../../practice/history/hub-sessions";
import { registerGuestSignIn } from "../../shell/guest/guest-sign-in";
import { saveTextCoachResult } from "../../trainers/coach/results-store";
import {
  readPendingSecondAttempt,
  writePendingSecondAttempt,
} from "../../voice/second-attempt/pending-second";
import { AccountDeletionSheet } from "./AccountDeletionSheet";
import { LinkAccountSheet } from "./LinkAccountSheet";
import { PrivacyCentre } from "./PrivacyCentre";

const button = (name: string | RegExp) => page.getByRole("button", { name });

/** Answers the calls to one path in turn, and all others with 404. Gives the bodies that were sent. */
function answer(path: string, ...answers: [status: number, body: unknown][]) {
  // The caller gets this very array before anything is sent, and sees it fill up as calls are
  // made.
  const bodies: unknown[] = [];
  // A second `answer` in the same test replaces this implementation, so the earlier path gets a
  // 404 from then on.
  vi.spyOn(window, "fetch").mockImplementation(async (address, init) => {
    if (!String(address).endsWith(path)) return Response.json({}, { status: 404 });
    bodies.push(JSON.parse(String(init?.body ?? "null")));
    // Once the queue is empty, the path itself gets a 404 as well.
    const [status, body] = answers.shift() ?? [404, {}];
    return Response.json(body, { status });
  });
  return bodies;
}

test("the sheet can't be closed while the account is being deleted, and can after a failure", async () => {
  const deletion = slowAnswer<void>();
  const onClose = vi.fn();
  await render(<AccountDeletionSheet open onClose={onClose} onDelete={() => deletion.answer} />);
  await button("Удалить аккаунт").click();
  await expect.element(page.getByRole("status")).toHaveTextContent("Удаляем аккаунт…");
  // Escape goes round the disabled button, so this tests the guard inside the sheet's own closing.
  await userEvent.keyboard("{Escape}");
  expect(onClose).not.toHaveBeenCalled();

  deletion.fail(new Error("no network"));
  await button("Не удалять").click();
  expect(onClose).toHaveBeenCalledOnce();
});

test("a typed code is sent in capitals, and a conflict shows three reasons at most", async () => {
  // Five reasons on one side are cut to three, and the side that has none shows the text for an
  // empty account.
  const detail = {
    mine: { userId: "a", reasons: ["один", "два", "три", "четыре", "пять"] },
    theirs: { userId: "b" },
  };
  const linked = { primaryUserId: "b", claimerRetired: true };
  const sent = answer("/link-claim", [409, { detail }], [200, linked]);
  const onLinked = vi.fn();
  const sheet = { accessToken: signIn("anna"), onClose: vi.fn(), onLinked };
  await render(<LinkAccountSheet open side="telegram" {...sheet} />);

  // Seven letters, as the dash isn't counted; the eighth one below enables the button.
  await page.getByRole("textbox", { name: "Код" }).fill("abcd-efg");
  await expect.element(button("Связать")).toBeDisabled();
  await page.getByRole("textbox", { name: "Код" }).fill("abcd-efgh");
  await button("Связать").click();
  await expect.element(page.getByText("один · два · три", { exact: true })).toBeVisible();
  await expect.element(page.getByText("Пока пусто")).toBeVisible();

  // The rows stand as `mine`, then `theirs`, so the last button keeps `b`.
  await button("Оставить").last().click();
  await vi.waitFor(() => expect(onLinked).toHaveBeenCalledWith(linked));
  expect(sent).toEqual([{ code: "ABCD-EFGH" }, { code: "ABCD-EFGH", keep: "b" }]);
});

test.each([-1, 1])(
  "a clock set wrong by %i × 20 minutes costs neither code nor file",
  async (way) => {
    onTestFinished(forgetServerTime);
    // With 1 the device is 20 minutes ahead of the server, and by its own clock the code ran out
    // 10:10 ago. With -1 it is behind, and would show 29:50 instead of 9:50.
    const now = Date.now() - way * 20 * 60_000;
    noteServerTime(now);
    const token = signIn("anna");
    // 590 seconds are 9:50, so the text goes on starting with `9:` for 50 seconds, however slow
    // the run.
    const expiresAt = new Date(now + 590_000).toISOString();

    answer("/link-code", [200, { code: "ABCD-EFGH", expiresAt }]);
    const sheet = { accessToken: token, onClose: vi.fn(), onLinked: vi.fn() };
    const linking = await render(<LinkAccountSheet open side="native" {...sheet} />);
    await button("Показать код").click();
    await expect.element(page.getByText(/Код действует ещё 9:/)).toBeVisible();
    await linking.unmount();

    answer("/v1/me/export", [200, { url: `/v1/me/export/${"a".repeat(43)}`, expiresAt }]);
    await render(<PrivacyCentre open accessToken={token} onClose={vi.fn()} />);
    await button(/^Скачать мои данные/).click();
    await expect.element(page.getByRole("link", { name: "Скачать" })).toBeVisible();
  },
);

test("a code whose expiry is no date has run out", async () => {
  answer("/link-code", [200, { code: "ABCD-EFGH", expiresAt: "soon" }]);
  const sheet = { accessToken: signIn("anna"), onClose: vi.fn(), onLinked: vi.fn() };
  await render(<LinkAccountSheet open side="native" {...sheet} />);
  await button("Показать код").click();
  await expect.element(page.getByText(/Код уже истёк\.$/)).toBeVisible();
});

test("the export tells its limit, refuses another host, and offers no link that has run out", async () => {
  // Tomorrow by the local calendar, as the expected text says; `setDate` also carries over the end
  // of a month.
  const retryAt = new Date();
  retryAt.setDate(retryAt.getDate() + 1);
  retryAt.setHours(9, 0);
  const url = `/v1/me/export/${"a".repeat(43)}`;
  // One reply for each press below: the limit, a link to another host, a link that ran out a
  // second ago, and one that is good for 15 minutes.
  answer(
    "/v1/me/export",
    [429, { error: "EXPORT_LIMIT", code: "EXPORT_LIMIT", limit: 3, retryAt }],
    [200, { url: `https://stranger.example${url}` }],
    [200, { url, expiresAt: new Date(Date.now() - 1000) }],
    [200, { url, expiresAt: new Date(Date.now() + 900_000) }],
  );
  await render(<PrivacyCentre open accessToken={signIn("anna")} onClose={vi.fn()} />);

  await button(/^Скачать мои данные/).click();
  const limit = "Файл можно запросить 3 раза за сутки. Следующий — завтра в 09:00.";
  await expect.element(page.getByText(limit)).toBeVisible();
  await button(/^Скачать мои данные/).click();
  await expect.element(page.getByText(/^Не получилось подготовить файл/)).toBeVisible();
  // The sections above got a 404 for their own loads and may offer a retry too; the export's comes
  // after them.
  await button("Повторить").last().click();
  await button("Запросить снова").click();
  await expect
    .element(page.getByRole("link", { name: "Скачать" }))
    .toHaveAttribute("href", expect.stringContaining(url));
});

test("the history is cleared only after a yes, here too, and a failure leaves it all", async () => {
  // The first yes fails and the second succeeds, so the same question is answered twice.
  const sent = answer("/history/clear", [400, {}], [200, { cleared: { analyses: 2 } }]);
  const token = signIn("anna");
  const speech = { scenarioTitle: "Разговор о зарплате", draft: "Моя речь", score: 7 };
  // `as never` lets the test save just the fields it needs in place of a full result.
  saveTextCoachResult(token, speech as never);
  const invited = { topic: "Минута о себе", freeAnalysis: true, savedAt: Date.now() };
  writePendingSecondAttempt(token, { trainer: "diagnosis", firstSessionId: "first", ...invited });
  // The list from the server is empty, so whatever comes out was kept on this device.
  const listKept = () => mergeHubSessions([], token, new Set()).map(({ draft }) => draft);
  await render(<PrivacyCentre open accessToken={token} onClose={vi.fn()} />);
  await button(/^Удалить историю разборов/).click();
  // Opening the question must not send anything yet.
  expect(sent).toEqual([]);
  // The anchors pick the button that confirms; the names of other buttons merely begin with this
  // word.
  await button(/^Удалить$/).click();
  await expect.element(page.getByText(/^Не получилось удалить\./)).toBeVisible();
  // Local texts and the pending second attempt may go only after the server has agreed.
  expect(listKept()).toEqual(["Моя речь"]);
  expect(readPendingSecondAttempt(token)).not.toBeNull();
  await button(/^Удалить$/).click();
  await expect.element(page.getByText("Готово, тексты разборов удалены.")).toBeVisible();
  expect(listKept()).toEqual([]);
  expect(readPendingSecondAttempt(token)).toBeNull();
});

test("a guest who wants the history cleared is asked to sign in", async () => {
  const askSignIn = vi.fn();
  // What registering returns is run at the end, so the sign-in handlers don't reach into other
  // tests.
  onTestFinished(registerGuestSignIn({ signIn: vi.fn(), askSignIn }));
  answer("/history/clear");
  const token = signIn("guest", { guest: true });
  await render(<PrivacyCentre open accessToken={token} onClose={vi.fn()} />);
  await button(/^Удалить историю разборов/).click();
  expect(askSignIn).toHaveBeenCalledOnce();
  // A guest's press asks for the sign-in instead of unfolding the panel, so there is no button to
  // confirm with.
  expect(button(/^Удалить$/).elements()).toEqual([]);
});
