/*
 * Runs the profile data and practice history hooks in a browser against a fake server. The tests
 * change the answers, signal a saved practice or switch the tab, and then check what the hooks
 * show. They share the answers and the list of calls, which are reset before each test. Most of
 * them are about overlap: newer data must come in, while failed or late answers must not take
 * known data away.
 */
import { beforeEach, expect, test } from "vitest";
import { renderHook } from "vitest-browser-react";
import { invalidateCache, notifyPracticeSaved } from "../../core/api/cache";
import { fakeNetwork, type Outcome, type SentCall } from "../../core/api/testing";
import { setCurrentSession } from "../../core/session/scope";
import { signIn, slowAnswer } from "../../core/util/testing";
import { usePracticeHistory } from "../blocks/use-practice-history";
import { useProfileData } from "./use-profile-data";

/** What the server says, by a part of the path; it fails for the rest. */
let answers: Record<string, () => Outcome> = {};
/**
 * Requests sent so far. Tests read its length to learn that a reload has really gone out.
 */
let calls: SentCall[];

// The cache is cleared first, so answers from an earlier test can't stand in for requests. The
// first key found in the URL wins, and a path without a match gets 400.
beforeEach(() => {
  invalidateCache();
  answers = {};
  calls = fakeNetwork(
    ({ url }) => Object.entries(answers).find(([part]) => url.includes(part))?.[1]() ?? 400,
  );
});

/**
 * Rendered without props the tab counts as active, so only tests that leave the page need to pass
 * any.
 */
const open = (token: string, layout: "classic" | "v3") =>
  renderHook((props?: { tabActive: boolean }) => {
    const tabActive = props?.tabActive ?? true;
    return useProfileData(
      { accessToken: token, refreshNonce: 0, tabActive, showXp: false },
      layout,
    );
  });

/**
 * Takes a single digit, which completes the last group of the id to twelve characters. The rounds
 * share one completion time, so they differ by their ids alone.
 */
const round = (id: number) => ({
  id: `8a1b7a5e-0000-4000-8000-00000000000${id}`,
  mode: "cuff",
  topicId: "free",
  clientRoundId: `round-${id}`,
  completedAt: "2026-03-09T12:00:00Z",
});
/**
 * Returns a function, so that each request builds its own Response; a body can be read only once.
 */
const rounds =
  (...ids: number[]) =>
  () =>
    Response.json({ items: ids.map(round) });

test.each(["classic", "v3"] as const)(
  "the %s page counts a practice that was saved meanwhile, and forgets none when that fails",
  async (layout) => {
    // Only these two paths succeed. The page's other requests fail throughout, which must not keep
    // the figures from showing.
    answers = {
      "/me/stats": () => Response.json({ practiceDays: 3 }),
      "trainer-rounds": rounds(1),
    };
    const { result } = await open(signIn("anna"), layout);
    await expect.poll(() => result.current.trainerRounds.length).toBe(1);

    // Replaced before the signal, because the signal starts the reload that should find the new
    // figures.
    answers = {
      "/me/stats": () => Response.json({ practiceDays: 4 }),
      "trainer-rounds": rounds(1, 2),
    };
    notifyPracticeSaved();
    await expect.poll(() => result.current.stats?.practiceDays).toBe(4);
    await expect.poll(() => result.current.trainerRounds.length).toBe(2);

    // From here on every request fails, and the figures from the second round of answers must
    // survive.
    answers = {};
    const { length } = calls;
    notifyPracticeSaved();
    // Waits for at least three new requests. Without that the checks below could pass simply
    // because the reload hadn't begun.
    await expect.poll(() => calls.length).toBeGreaterThan(length + 2);
    expect(result.current).toMatchObject({ loading: false, stats: { practiceDays: 4 } });
    expect(result.current.trainerRounds).toHaveLength(2);
  },
);

test.each(["classic", "v3"] as const)(
  "the %s page knows of a reminder that was chosen below a result",
  async (layout) => {
    const prefs = (practiceEnabled: boolean) => () =>
      Response.json({ practiceEnabled, localHour: 12, timezone: "Europe/Moscow" });
    answers = { "reminder-prefs": prefs(false) };
    const { result, rerender } = await open(signIn("anna"), layout);
    // The state starts with hour 9, so 12 proves that the server's answer has arrived. The switch
    // can't prove it, being false both before and after.
    await expect.poll(() => result.current.reminder.hour).toBe(12);
    expect(result.current.reminder.enabled).toBe(false);

    // Leaving and returning is what makes the page ask again. The answer changes in between, as if
    // the choice had been made on another screen.
    await rerender({ tabActive: false });
    answers = { "reminder-prefs": prefs(true) };
    await rerender({ tabActive: true });
    await expect.poll(() => result.current.reminder.enabled).toBe(true);
  },
);

test.each([
  { name: "reminder", choose: "saveReminder", shown: { enabled: true } },
  { name: "frequency", choose: "saveCadence", shown: { cadence: { choice: "daily" } } },
] as const)("a choice of $name that was just chosen outlasts an older answer", async (choice) => {
  const prefs = (isChosen: boolean) =>
    Response.json({
      practiceEnabled: isChosen,
      localHour: 12,
      timezone: "Europe/Moscow",
      cadence: { mode: "daily", everyDays: 1, choice: isChosen ? "daily" : "rare" },
    });
  // An answer the test holds back until it calls give, which puts the old preferences after the
  // new choice.
  const slow = slowAnswer<Outcome>();
  let isAway = false;
  calls = fakeNetwork(({ url, method }) => {
    if (!url.includes("reminder-prefs")) return 400;
    // Saving is answered at once, even while the reading request is still held.
    if (method === "PUT") return prefs(true);
    return isAway ? slow.answer : prefs(false);
  });
  const { result, rerender } = await open(signIn("anna"), "v3");
  await expect.poll(() => result.current.reminder.hour).toBe(12);

  await rerender({ tabActive: false });
  // Set while the tab is inactive, so the request made on return is the one that hangs.
  isAway = true;
  await rerender({ tabActive: true });
  if (choice.choose === "saveReminder") {
    await result.current.saveReminder({ practiceEnabled: true });
  } else {
    await result.current.saveCadence("daily");
  }
  await expect.poll(() => result.current.reminder).toMatchObject(choice.shown);
  // Now the older answer lands, still saying that nothing was chosen.
  slow.give(prefs(false));
  // Nothing visible should happen here, so there is no change to poll for. The pause gives the
  // late answer time to do damage before the last check.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(result.current.reminder).toMatchObject(choice.shown);
});

test("the open history gets what was saved meanwhile, and never goes back to its placeholder", async () => {
  answers = {
    "sessions?": () => Response.json({ items: [] }),
    "trainer-rounds": rounds(1),
  };
  const token = signIn("anna");
  // Collects the status of each render, since a placeholder shown for just one render would slip
  // past a poll.
  const seen: string[] = [];
  const { result } = await renderHook(() => {
    const history = usePracticeHistory(token);
    seen.push(history.status);
    return history;
  });
  await expect.poll(() => result.current).toMatchObject({ status: "ready", rows: [{}] });

  // Emptied in place, because the hook's callback keeps pushing to this same array. The loading
  // states of the first load are dropped with it.
  seen.length = 0;
  answers["trainer-rounds"] = rounds(1, 2);
  notifyPracticeSaved();
  await expect.poll(() => result.current.rows.length).toBe(2);
  answers = {};
  // Read before the signal, so the poll below counts only requests from the failing reload.
  const { length } = calls;
  notifyPracticeSaved();
  await expect.poll(() => calls.length).toBeGreaterThan(length + 1);
  // A set ignores how often the hook rendered; one status other than ready would add an entry and
  // fail the test.
  expect(new Set(seen)).toEqual(new Set(["ready"]));
  // Both rows stay after the failed reload, and the history isn't marked as partial.
  expect(result.current).toMatchObject({ isPartial: false, rows: [{}, {}] });
});

test("a guest who comes back to the page is asked nothing, and the server neither", async () => {
  const { accessToken } = setCurrentSession({
    provider: "native",
    accountId: "guest",
    accessToken: "guest-token",
    expiresIn: 3600,
    guest: true,
  });
  // The session above is marked as guest, and its token is the one the page gets, so the hook runs
  // with a real token and must still stay silent.
  const { result, rerender } = await open(accessToken, "v3");
  await rerender({ tabActive: false });
  await rerender({ tabActive: true });
  notifyPracticeSaved();
  // Proving that no request is sent takes a wait, as there is no event to poll for.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(calls).toEqual([]);
  // With nothing to load, neither flag may stay true, or the guest would look at placeholders for
  // good.
  expect(result.current).toMatchObject({ loading: false, secondaryLoading: false });
});
