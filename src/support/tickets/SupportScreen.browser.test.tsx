/*
 * Renders the support screen in a browser with faked answers from the network. One test follows a
 * guest, who may read the home view but has to sign in to write. The other follows a letter
 * through a failed send, a closed app and a second send that is answered late, and checks what is
 * left of the draft.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { fakeNetwork, type Outcome } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import { registerGuestSignIn } from "../../shell/guest/guest-sign-in";
import { readSupportNewDraft } from "./drafts";
import { SupportScreen } from "./SupportScreen";

/**
 * onNavigate is a stub, so pressing a button never changes the view; the tests do that by
 * rendering with another one.
 */
const support = (accessToken: string, view: "home" | "new") => (
  <SupportScreen
    accessToken={accessToken}
    route={{ view }}
    originScreen="profile"
    onNavigate={vi.fn()}
    onOpenHref={vi.fn()}
    onTicketsChanged={vi.fn()}
  />
);

test("a guest is asked to sign in before they write, and reads of no failure", async () => {
  // A 403 for every request: if the screen took a guest's refusals for failures, an alert would
  // show.
  const fetching = vi.spyOn(window, "fetch").mockResolvedValue(Response.json({}, { status: 403 }));
  const askSignIn = vi.fn();
  onTestFinished(registerGuestSignIn({ signIn: vi.fn(), askSignIn }));
  const token = signIn("anna", { guest: true });
  const { rerender } = await render(support(token, "home"));
  await expect.element(page.getByText("Частые вопросы")).toBeVisible();
  await page.getByRole("button", { name: "Войти" }).click();
  await page.getByRole("button", { name: "Написать в поддержку" }).click();
  // Once from the sign-in button and once from the button for writing.
  expect(askSignIn).toHaveBeenCalledTimes(2);
  expect(page.getByRole("alert").elements()).toEqual([]);
  // The tickets must not be asked for at all; a refused request that is merely kept quiet would
  // fail here.
  expect(fetching.mock.calls.filter(([url]) => String(url).includes("tickets"))).toEqual([]);

  await rerender(support(token, "new"));
  await expect.element(page.getByText("Войдите, чтобы продолжить")).toBeVisible();
  expect(page.getByRole("textbox").elements()).toEqual([]);
  // Nothing is rendered again by hand, so the form can appear only if the screen itself follows
  // the session.
  signIn("anna");
  await expect.element(page.getByRole("textbox").first()).toBeVisible();
});

test("a letter that was called saved is there after the app was closed, and goes as the same one", async () => {
  // Read anew on each POST, which lets the test replace the failure with an answer that is still
  // pending.
  let answer: Outcome | Promise<Outcome> = 503;
  const calls = fakeNetwork(({ method }) => (method === "POST" ? answer : 200));
  const token = signIn("boris");
  const text = page.getByLabelText("Текст обращения");
  const send = page.getByRole("button", { name: "Отправить" });
  const before = await render(support(token, "new"));
  await text.fill("Нет звука");
  await send.click();
  await expect.element(page.getByRole("alert")).toHaveTextContent("У нас сбой, текст сохранён.");
  await before.unmount();
  // With the session storage emptied, the text has to come back from a place that outlives it.
  sessionStorage.clear();

  const after = await render(support(token, "new"));
  await expect.element(text).toHaveValue("Нет звука");
  // The promise below runs its function at once, so the real resolver is in place before the
  // second send.
  let arrive: (outcome: Outcome) => void = () => {};
  answer = new Promise((resolve) => {
    arrive = resolve;
  });
  await send.click();
  const sentIds = () =>
    calls
      .filter(({ method }) => method === "POST")
      .map(({ body }) => (body as { clientMessageId?: string }).clientMessageId);
  // More than one and not exactly two: however many posts went out, they must share a single id.
  await vi.waitFor(() => expect(sentIds().length).toBeGreaterThan(1));
  expect(new Set(sentIds()).size).toBe(1);

  // Another letter is begun before the first one has arrived.
  await after.unmount();
  await render(support(token, "new"));
  await text.fill("И картинки нет");
  // This success belongs to the first letter and must not clear the draft of the second.
  arrive(Response.json({ ticketId: "7" }));
  // Nothing visible is expected to happen, so there is only a pause to wait for.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(readSupportNewDraft()?.text).toBe("И картинки нет");
});
