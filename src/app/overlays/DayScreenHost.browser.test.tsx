/*
 * Checks what DayScreenHost tells the day flow and what it does when the flow opens a day. The
 * flow itself is replaced by a recorder: what it hears lands in heard, and the callbacks it was
 * given land in deps, so a test can play the flow's part by calling deps.open.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import type { PracticeProgress } from "../../api/schemas/progress";
import { SAFE_FEATURE_DEFAULTS } from "../../api/start/flags";
import { signIn } from "../../core/util/testing";
import type { DayCountedMoment } from "../../home/day-counted";
import type { DayScreenDeps } from "../../home/day-flow";
import { readProgressSnapshot } from "../../ui/state/practice/progress-snapshots";
import { notifyResultSeen } from "../../ui/state/trainers/result-seen";
import { openScreen } from "../navigation/open-screen";
import { createRoot, RootProvider } from "../root/root";
import { DayScreenHost } from "./DayScreenHost";

const heard: string[] = [];
let deps: DayScreenDeps;

vi.mock("../../home/day-flow", () => ({
  createDayScreenFlow(given: DayScreenDeps) {
    deps = given;
    return {
      screen: (key: string) => heard.push(key),
      result: () => heard.push("result"),
    };
  },
}));

/**
 * Only the fields this test needs are filled in; the casts stand for the rest.
 */
const model = { dayKey: "2026-03-09", to: 3, week: [] as object[] } as DayCountedMoment;
const after = { weeksGoalStreak: 2 } as PracticeProgress;

beforeEach(() => {
  // Emptied in place, because the mocked flow keeps pushing into this same array.
  heard.length = 0;
});

async function showHost(flags = {}) {
  const root = createRoot();
  const accessToken = signIn("anna");
  const profile = { id: "anna", status: "active", locale: "ru" };
  root.boot.set({ phase: "ready", session: { accessToken, expiresIn: 60, profile } });
  root.data.set({ flags: { ...SAFE_FEATURE_DEFAULTS, ...flags } });
  const screen = await render(
    <RootProvider value={root}>
      <DayScreenHost />
    </RootProvider>,
  );
  return { root, screen, accessToken };
}

test("the day opens when a practice made it count, and leads on from there", async () => {
  const { root, screen, accessToken } = await showHost({ day_screen_v11: true });
  // The flow is loaded lazily, so its first report, the screen already shown, comes some time
  // after the render.
  await vi.waitFor(() => expect(heard).toEqual(["home"]));
  openScreen(root, "trainer");
  await vi.waitFor(() => expect(heard).toEqual(["home", "trainer"]));
  // Changes root.screen but not the screen in it, so "trainer" must not be heard a second time.
  root.screen.set({ speechStage: true });
  notifyResultSeen();
  expect(heard).toEqual(["home", "trainer", "result"]);

  deps.open(model, after);
  await screen.getByRole("button", { name: "Ещё тренажёр" }).click();
  await vi.waitFor(() => expect(root.screen.get().screen).toBe("practice_hub"));
  // toBe asks for the very object given to deps.open, published under the token of the session.
  expect(readProgressSnapshot(accessToken)).toBe(after);
  expect(root.sheets.get().countedDay).toBeNull();

  deps.open(model, after);
  await expect.element(screen.getByRole("dialog")).toBeVisible();
  // Without a session the host has no token and takes the open day away, though nobody closed it.
  root.boot.set({ session: null });
  await expect.element(screen.getByRole("dialog")).not.toBeInTheDocument();
});

test("nothing is watched while the celebration is off", async () => {
  await showHost();
  notifyResultSeen();
  expect(heard).toEqual([]);
});
