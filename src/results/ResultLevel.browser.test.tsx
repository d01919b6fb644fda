/*
 * Runs the level row inside ResultV2 in a browser, with simple parts plugged in through
 * resultLevels. Each test fills `answers` before rendering: the row starts from the first, and
 * retry moves on to the next, so that the two can be compared. Levels and looks are global
 * switches, so they are set again before each test.
 */
import { useState } from "react";
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { setTrainerLevels, useLevelCeremonyAllowed } from "../ui/state/levels/levels";
import { setTrainerLooks } from "../ui/switches/trainer-looks";
import { ResultV2 } from "./frame/ResultV2";
import { ResultLevelSlot } from "./ResultLevel";
import { type ResultLevelParts, type ResultLevelRow, resultLevels } from "./upper-parts";

const ROW: ResultLevelRow = {
  trainer: "trainer",
  title: "Экспромт",
  level: 2,
  tier: "Уверенно",
  progress: 0.4,
  next: { level: 3, tier: "Свободно" },
  masterTitle: null,
  reqs: [{ id: "takes", label: "Записи", have: 3, need: 5, done: false }],
  trial: { state: "open" },
};

/** What the server says, one answer after the other; the first is what was cached. */
let answers: (ResultLevelRow | null)[] = [];
const retry = vi.fn();

const PARTS: ResultLevelParts = {
  useTrainerLevelOf() {
    const [at, setAt] = useState(0);
    // Renewed on each render, so retry drives the hook that rendered last. It stops at the last
    // answer: with two answers, further calls stay at index 1.
    retry.mockImplementation(() => setAt((now) => Math.min(now + 1, answers.length - 1)));
    return { status: "ready", data: answers[at] ?? null, retry };
  },
  // Without an earlier row there is neither a new level nor progress. From 0.4 to 0.47 the
  // difference is 0.07, which percentOf rounds to 7.
  levelProgressDelta: (before, after) => ({
    levelUp: before !== null && after.level > before.level,
    progress: before ? after.progress - before.progress : 0,
  }),
  percentOf: (share) => Math.round(share * 100),
  levelHeadline: () => "До «Свободно» — 40%",
  levelLastTakeNote: () => "Запись слишком короткая",
  LevelBar: ({ label }) => <i>{label}</i>,
  LevelPathSheet: ({ open }) => open && <p role="dialog">Все уровни</p>,
  LevelEmblem: ({ level }) => <i>{level}</i>,
};

/**
 * Makes the permission for the ceremony visible as text: «рано» before it is given, «можно» after.
 */
const Allowed = () => (useLevelCeremonyAllowed() ? "можно" : "рано");

const result = (
  <ResultV2
    hue="impromptu"
    rows={[]}
    level={<ResultLevelSlot accessToken="token" trainer="trainer" />}
  />
);

beforeEach(async () => {
  vi.clearAllMocks();
  setTrainerLevels(true);
  setTrainerLooks({ results_unified_v1: true, trainer_round_v11: true });
  // Loaded before rendering, so the tests needn't wait for the late code.
  resultLevels.plugIn(async () => PARTS);
  await resultLevels.load();
});

test("the row says how the take moved the level, and opens the way to the next", async () => {
  const moved = {
    ...ROW,
    progress: 0.47,
    reqs: [{ ...ROW.reqs[0], have: 4 } as (typeof ROW.reqs)[0]],
  };
  answers = [ROW, moved];
  const screen = await render(result);
  const head = screen.getByRole("button", { name: "Экспромт · уровень 2", expanded: false });
  await expect.element(head).toHaveTextContent("До «Свободно»");
  retry();

  await expect.element(head).toHaveTextContent("+7% · До «Свободно»");
  await head.click();
  const way = screen.getByRole("button", { name: "Путь уровней" });
  // The recordings went from 3 to 4 of 5, which reads as a gain of 1.
  await expect.element(way).toHaveTextContent("+1Записи4 из 5");
  await way.click();
  await expect.element(screen.getByRole("dialog")).toBeVisible();
});

test("a new level opens its row by itself", async () => {
  // Progress drops from 0.4 to 0.1 here, yet the new level decides what the row says.
  answers = [ROW, { ...ROW, level: 3, progress: 0.1 }];
  const screen = await render(result);
  await expect.element(screen.getByRole("button", { expanded: false })).toBeVisible();
  retry();
  const head = screen.getByRole("button", { expanded: true });
  await expect.element(head).toHaveTextContent("Уровень 3 открыт!");
});

test("a take that isn't counted yet is asked for once more, and then explained", async () => {
  // The copies hold the same values as ROW, so neither brings a gain. The third is there for the
  // request that the row makes by itself.
  answers = [ROW, { ...ROW }, { ...ROW }];
  setTrainerLooks({ trainer_round_v11: true });
  const screen = await render(result);
  retry();
  // Forgets the call made by the test but keeps the implementation, so the count below is the
  // row's own.
  retry.mockClear();
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(screen.container.textContent).not.toContain("Запись слишком короткая");
  await vi.waitFor(() => expect(retry).toHaveBeenCalledOnce());
  await expect.element(screen.getByText("Запись слишком короткая")).toBeVisible();
});

test("the plain look shows no level, yet a new one may be celebrated over it", async () => {
  answers = [ROW];
  setTrainerLooks({});
  const screen = await render(
    <>
      {result}
      <Allowed />
    </>,
  );
  // The level draws nothing in this look, but its timer still runs, so the permission comes after
  // 1.6 seconds.
  await expect.element(screen.getByText("рано")).toBeVisible();
  await expect.element(screen.getByText("можно")).toBeVisible();
  expect(screen.container.textContent).not.toContain("Экспромт");
});

test("with levels switched off there is no row", async () => {
  setTrainerLevels(false);
  const screen = await render(result);
  expect(screen.getByRole("button").elements()).toEqual([]);
  expect(retry).not.toHaveBeenCalled();
});
