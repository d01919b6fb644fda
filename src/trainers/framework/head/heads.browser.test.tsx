/*
 * Renders the trainer heads and the small ring in a browser and checks what a user or a screen
 * reader finds there. Where a head gets an access token, `fetch` is replaced first, by an answer
 * that the test releases by hand or by a rejection. The other tests pass a null token or render
 * the ring, which takes none. Elements are mostly found by role and name, so the accessible names
 * are tested along the way.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { signIn, slowAnswer } from "../../../core/util/testing";
import { MiniRing } from "./MiniRing";
import { PracticeScreenHead } from "./PracticeScreenHead";
import { TrainerMiniShell } from "./TrainerMiniShell";

/**
 * A daily quota that is used up; a test that needs another state spreads it and overrides a field.
 */
const SPENT = { key: "speech" as const, unlimited: false, out: true, daily: true, left: 0 };

test("what the caller says shows at once, the rest once the server has named the trainer", async () => {
  const { answer, give } = slowAnswer<Response>();
  // The answer stays open until `give` is called, which holds the head in its loading state for
  // the first checks.
  vi.spyOn(window, "fetch").mockReturnValue(answer);
  const screen = await render(
    <PracticeScreenHead modeId="trainer" accessToken={signIn("anna")} title="Своя тема" />,
  );
  await expect.element(screen.getByRole("heading", { name: "Своя тема" })).toBeVisible();
  // The title is there, but the description is still to come, so the head remains busy.
  await expect.element(screen.getByRole("banner")).toHaveAttribute("aria-busy", "true");

  const actions = [{ id: "trainer", label: "Новое имя", description: "Минута на одну мысль" }];
  give(Response.json({ items: [{ key: "start_now", position: 1, config: { actions } }] }));
  await expect.element(screen.getByText("Минута на одну мысль")).toBeVisible();
  await expect.element(screen.getByRole("banner")).toHaveAttribute("aria-busy", "false");
  // The server's "Новое имя" must not push out the title that the caller gave.
  await expect.element(screen.getByRole("heading", { name: "Своя тема" })).toBeVisible();
});

test("without the server the trainer keeps its own name", async () => {
  // `fetch` rejects with a TypeError when the network fails, and the mock does the same.
  vi.spyOn(window, "fetch").mockRejectedValue(new TypeError("Failed to fetch"));
  const screen = await render(
    <PracticeScreenHead modeId="situation" accessToken={signIn("vera")} />,
  );
  await expect.element(screen.getByRole("heading", { name: "Убеждение" })).toBeVisible();
});

test("a head offers only the ways that lead somewhere", async () => {
  const onHistory = vi.fn();
  // `as const` keeps "speech" a literal type, which `modeId` needs when the object is spread.
  const head = { modeId: "speech", accessToken: null, showInlineBack: true } as const;
  const screen = await render(
    <PracticeScreenHead {...head} quotaChip={SPENT} onHistory={onHistory}>
      <button type="button">Другое</button>
    </PracticeScreenHead>,
  );
  // Just one button: back is wanted but has no `onBack`, and "Другое" gives way to the history
  // button.
  expect(screen.getByRole("button").elements()).toHaveLength(1);
  await screen.getByRole("button", { name: "История" }).click();
  expect(onHistory).toHaveBeenCalledOnce();
  await expect.element(screen.getByRole("status")).toHaveTextContent("завтра снова");

  // Now each condition is turned round: `onBack` is given, `onHistory` is gone and the quota isn't
  // out. Back and "Другое" appear, and the status line goes.
  await screen.rerender(
    <PracticeScreenHead {...head} quotaChip={{ ...SPENT, out: false }} onBack={onHistory}>
      <button type="button">Другое</button>
    </PracticeScreenHead>,
  );
  await expect.element(screen.getByRole("button", { name: "Назад" })).toBeVisible();
  await expect.element(screen.getByRole("button", { name: "Другое" })).toBeVisible();
  await expect.element(screen.getByRole("status")).not.toBeInTheDocument();
});

test("a later trainer says itself what is left, endless uses included", async () => {
  const quota = { label: "Сколько угодно раундов", unlimited: true };
  const screen = await render(
    <TrainerMiniShell
      trainer="erudition"
      title="Словарный запас"
      accessToken={null}
      quota={quota}
      showInlineBack
    />,
  );
  // The text content includes what `aria-hidden` keeps from screen readers, so the ∞ belongs to
  // the expected text.
  await expect.element(screen.getByRole("status")).toHaveTextContent("∞ Сколько угодно раундов");
  await expect.element(screen.getByRole("button", { name: "Назад" })).toBeVisible();
});

// 4.2 of 10 is a share of 0.42, which leaves 0.58 of the arc missing, and the number is rounded up
// to 5. A remainder of -1 is held at 0. A total of 0 gives a share of 0 without dividing, though
// the number still reads 3. Neither of these two draws an arc.
test.each([
  [4.2, 10, "5", 0.58],
  [-1, 10, "0", undefined],
  [3, 0, "3", undefined],
])("%d seconds of %d are shown as %s", async (remaining, total, text, missing) => {
  const screen = await render(
    <MiniRing remaining={remaining} total={total} label="сек" ariaLabel="Осталось" />,
  );
  await expect.element(screen.getByRole("timer", { name: "Осталось" })).toHaveTextContent(text);
  // Finds a circle that directly follows another one, and null when there is none.
  const arc = screen.container.querySelector("circle + circle");
  // The dash offset divided by the dash length is the part left blank, whatever the ring's radius.
  const [offset, length] = ["offset", "array"].map((end) => arc?.getAttribute(`stroke-dash${end}`));
  if (missing === undefined) expect(arc).toBeNull();
  else expect(Number(offset) / Number(length)).toBeCloseTo(missing);
});
