/*
 * Mounts a whole result in a browser and judges the moment by what comes out: the veil, the score
 * and the telemetry calls. The spy records those calls while the real queue code still runs.
 * Clearing the storage doesn't clear the copy of the record held in page memory, so each test that
 * depends on the count signs in under a name of its own.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { track } from "../../core/telemetry/queue";
import { signIn } from "../../core/util/testing";
import { setMomentAnalysisReady } from "../../ui/switches/switches";
import { ResultV2 } from "../frame/ResultV2";
import { ScoreHero } from "../frame/ScoreHero";
import "../../ui/tokens.css";
import "../../ui/base.css";

vi.mock("../../core/telemetry/queue", { spy: true });

const again = vi.fn();
/**
 * Searched for in the whole document, because the veil is drawn into the body and not into the
 * container of the rendered result.
 */
const veil = () => document.querySelector<HTMLElement>("[data-moment=analysis_ready]");

/** A fresh result with this score. */
const open = (score: number | null) =>
  render(
    <ResultV2
      hue="impromptu"
      hero={<ScoreHero score={64} animate />}
      animate
      primary={{ label: "Ещё раз", onClick: again }}
      momentScore={score}
    />,
  );

beforeEach(() => {
  vi.clearAllMocks();
  localStorage.clear();
  setMomentAnalysisReady(true);
});

test("the first three and every new best are celebrated in full, the others briefly", async () => {
  signIn("vera");
  const kinds: string[] = [];
  // The first three are full by count alone. The fourth finds three seen and a best of 60, which
  // 60 doesn't beat, so it is short; 61 does beat it.
  for (const score of [60, 50, 40, 60, 61]) {
    const screen = await open(score);
    kinds.push(veil()?.classList.contains("is-full") ? "full" : "short");
    // Leaving before the timeline ends disposes of it, so no view is tracked, though the score was
    // already noted on mounting.
    await screen.unmount();
  }
  expect(kinds).toEqual(["full", "full", "full", "short", "full"]);
  expect(track).not.toHaveBeenCalled();
});

test("a press lifts the veil: the score stands, and the next attempt is noted", async () => {
  signIn("oleg");
  const screen = await open(64);
  expect(screen.getByText("64", { exact: true }).elements()).toEqual([]);
  veil()?.click();
  await vi.waitFor(() => expect(veil()).toBeNull());

  await expect.element(screen.getByText("64", { exact: true })).toBeVisible();
  const seen = { moment: "analysis_ready", skipped: true, ms: expect.any(Number), kind: "full" };
  expect(track).toHaveBeenCalledExactlyOnceWith("moment_view", seen);
  await screen.getByRole("button", { name: "Ещё раз" }).click();
  expect(track).toHaveBeenLastCalledWith("moment_action", {
    moment: "analysis_ready",
    action: "again",
  });
  expect(again).toHaveBeenCalledOnce();
});

test("where nothing moves there is no veil, but the moment counts", async () => {
  signIn("ivan");
  document.body.classList.add("ui-lite");
  await open(64);
  // The class can go right after mounting, since whether anything moves is decided once, in the
  // first render.
  document.body.classList.remove("ui-lite");
  expect(veil()).toBeNull();
  // A still moment ends by itself, so it isn't skipped, and it is full because it is this
  // account's first.
  const seen = { moment: "analysis_ready", skipped: false, ms: expect.any(Number), kind: "full" };
  expect(track).toHaveBeenCalledExactlyOnceWith("moment_view", seen);
});

test("without its switch or a score, a result opens as ever", async () => {
  const scoreless = await open(null);
  expect(veil()).toBeNull();
  await scoreless.unmount();

  setMomentAnalysisReady(false);
  const screen = await open(64);
  expect(veil()).toBeNull();
  // With no moment the action callback does nothing, so even this press leaves telemetry
  // untouched.
  await screen.getByRole("button", { name: "Ещё раз" }).click();
  expect(track).not.toHaveBeenCalled();
});
