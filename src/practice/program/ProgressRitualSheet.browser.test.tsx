/*
 * Checks in a real browser how the celebration moves from sheet to sheet, with several awards, a
 * detour to sharing and merged celebrations. The two mocks are shared by the tests and cleared
 * before each, so every count starts at zero. Requests get a 503 from a stubbed `fetch`, so no
 * server is needed.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { signIn } from "../../core/util/testing";
import type { ProgressRitual } from "../../ui/state/practice/rewards";
import { ProgressRitualSheet } from "./ProgressRitualSheet";

/**
 * By default nothing is earned and the rank stays the same, so a test names only what it
 * celebrates.
 */
const ritual = (changes: Partial<ProgressRitual>): ProgressRitual => ({
  xpGained: 0,
  totalXp: 120,
  rankKey: "novice",
  previousRankKey: "novice",
  achievementsUnlocked: [],
  ...changes,
});
const week = { code: "streak_7", title: "Неделя в голосе", xpAwarded: 30 };
const first = { code: "practice_first", title: "Первый шаг", xpAwarded: 20 };

const notificationOccurred = vi.fn();
const onClose = vi.fn();

beforeEach(() => {
  signIn("anna");
  document.documentElement.dataset.motion = "off";
  // Stands in for the Telegram client, so a haptic call can be counted.
  vi.stubGlobal("Telegram", { WebApp: { HapticFeedback: { notificationOccurred } } });
  vi.stubGlobal("fetch", async () => new Response(null, { status: 503 }));
  notificationOccurred.mockClear();
  onClose.mockClear();
});
afterEach(() => void vi.unstubAllGlobals());

/**
 * A locator looks the dialog up anew at each use. That is why `sheet` below can be checked as gone
 * and later be found again.
 */
const dialog = (name: string) => page.getByRole("dialog", { name });

test("one of several awards is shown to friends, and the celebration goes on after it", async () => {
  const awards = ritual({ achievementsUnlocked: [first, week] });
  await render(<ProgressRitualSheet ritual={awards} onClose={onClose} />);
  const sheet = dialog("Новое достижение");
  // Of several awards, the first in the list is the one shown at the start.
  await expect.element(sheet.getByRole("heading", { name: "Первый шаг" })).toBeVisible();

  const choice = sheet.getByRole("group", { name: "Достижение для отправки" });
  await choice.getByRole("button", { name: "Неделя в голосе" }).click();
  await expect.element(sheet.getByRole("heading", { name: "Неделя в голосе" })).toBeVisible();
  await sheet.getByRole("button", { name: "Поделиться достижением" }).click();

  await expect.element(sheet).not.toBeInTheDocument();
  // Needs no name, since the celebration has just left the page and the share dialog is the one
  // remaining.
  const share = page.getByRole("dialog");
  await expect.element(share).toHaveTextContent("Неделя в голосе");
  await share.getByRole("button", { name: "Закрыть" }).click();

  // Back from sharing, the award that was picked is still shown and not the first one.
  await expect.element(sheet.getByRole("heading", { name: "Неделя в голосе" })).toBeVisible();
  // The sheet has appeared twice by now, but the return from sharing must not vibrate again.
  expect(notificationOccurred).toHaveBeenCalledOnce();
  await sheet.getByRole("button", { name: "Продолжить" }).click();
  expect(onClose).toHaveBeenCalledOnce();
});

test("what was merged into one celebration is shown one after the other, each award once", async () => {
  const rank = ritual({ rankKey: "speaker", rankTitle: "Собеседник" });
  const again = ritual({ eventId: "e1", achievementsUnlocked: [week] });
  // Three parts go in and two sheets come out: `again` holds just the award already shown and no
  // new rank, so it is left out. `rank` has no awards at all, which doesn't make it a repeat.
  const merged = ritual({ achievementsUnlocked: [week], more: [again, rank] });
  await render(<ProgressRitualSheet ritual={merged} onClose={onClose} showXp />);
  await expect
    .element(page.getByRole("heading", { name: "Неделя в голосе (+30 XP)" }))
    .toBeVisible();
  await page.getByRole("button", { name: "Продолжить" }).click();

  const next = dialog("Новый грейд: Собеседник");
  await expect.element(next).toHaveTextContent("Вы перешли на грейд «Собеседник».");
  // A step with a new rank but no award offers nothing to share.
  expect(next.getByRole("button", { name: "Поделиться достижением" }).elements()).toEqual([]);
  expect(onClose).not.toHaveBeenCalled();
  // One for each sheet shown; the repeat that was left out adds none.
  expect(notificationOccurred).toHaveBeenCalledTimes(2);
  await next.getByRole("button", { name: "Продолжить" }).click();
  // Only the last sheet's button closes the celebration; the one before led on to the next.
  expect(onClose).toHaveBeenCalledOnce();
});
