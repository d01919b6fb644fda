/*
 * Drives the reel engine on a fake clock and checks what it shows and when it reports. `openReels`
 * builds an engine from a draw and opens it at once; haptics and reported values land in one log
 * with their time, so their order is checked too. Advancing the timers plays the spin.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { EntryDraw, ReelColumn } from "./props";
import { createReelEngine } from "./reel-engine";
import { entryReelFromDraw } from "./reel-from-draw";

const haptics = vi.hoisted(() => ({
  hapticSelection: vi.fn(),
  hapticNotify: vi.fn(),
}));
const motion = vi.hoisted(() => ({ isReduced: false }));
vi.mock("../../../core/bridge/haptics", () => haptics);
vi.mock("../../../core/device/motion", () => ({ motionReduced: () => motion.isReduced }));

const COLUMNS: ReelColumn[] = [
  { label: "Ситуация", items: ["Питч", "Созвон", "Нетворкинг"] },
  {
    label: "Слушатель",
    items: ["Клиент", "Инвестор", "Партнёр"],
    pairedWith: { Питч: ["Инвестор"], Созвон: ["Клиент"] },
  },
];

beforeEach(() => {
  vi.useFakeTimers({ now: 0 });
  motion.isReduced = false;
  return () => {
    vi.useRealTimers();
    vi.clearAllMocks();
  };
});

/**
 * Gives each visit a memory key of its own. A set remembered by an earlier test would open at rest
 * and skip the opening spin.
 */
let visits = 0;

/** Reels on a page, and everything that could be felt or was told, with its time. */
function openReels(changes: Partial<EntryDraw> = {}) {
  visits += 1;
  const log: [number, string][] = [];
  const note = (what: string) => void log.push([Date.now(), what]);
  haptics.hapticSelection.mockImplementation(() => note("tick"));
  haptics.hapticNotify.mockImplementation(note);
  const draw: EntryDraw = {
    columns: COLUMNS,
    memoryKey: `test ${visits}`,
    onValues: (values) => note(values.join(" · ")),
    ...changes,
  };
  const engine = createReelEngine(entryReelFromDraw(draw, {}), {
    baseMs: 900,
    itemsOf: ({ columns }, index) => columns[index]?.items ?? [],
  });
  const close = engine.open();
  return { engine, draw, log, close, shown: () => engine.get().values.join(" · ") };
}

test("the reels open with a spin, stop one after the other and show what was drawn", () => {
  const { engine, log, shown } = openReels();
  const drawn = shown();
  engine.spin(); // too early
  vi.advanceTimersByTime(319);
  expect(engine.get()).toMatchObject({ spinning: true, spinToken: 0 });
  vi.advanceTimersByTime(1);
  expect(engine.get().strips.map(({ durationMs }) => durationMs)).toEqual([900, 1330]);
  vi.runAllTimers();

  // The run starts at 320 ms: the first column stops at 320 + 900 = 1220, the last at 320 + 1330 =
  // 1650. There the success notice takes the place of a tick and comes just before the values.
  expect(log).toEqual([
    [1220, "tick"],
    [1650, "success"],
    [1650, drawn],
  ]);
  expect(shown()).toBe(drawn);
  expect(
    engine
      .get()
      .strips.map(({ cells, target }) => cells[target])
      .join(" · "),
  ).toBe(drawn);
});

test("whoever comes back finds the reels as they were", () => {
  const first = openReels();
  vi.runAllTimers();
  const again = openReels({ memoryKey: first.draw.memoryKey });
  expect(again.shown()).toBe(first.shown());
  expect(again.engine.get().spinning).toBe(false);
  // The clock still stands where the first visit ended. A remembered set is reported as the reels
  // open, without haptics.
  expect(again.log).toEqual([[1650, first.shown()]]);
});

test("whoever leaves in the middle of a spin has drawn nothing", () => {
  const { log, close } = openReels();
  // The run began at 320, so the tick due at 1220 and the report due at 1650 are both still
  // pending; closing clears them.
  vi.advanceTimersByTime(1000);
  close();
  vi.runAllTimers();
  expect(log).toEqual([]);
});

test("one window spins alone, and with it what can't stay beside its new value", () => {
  const { engine, log, shown } = openReels({ initial: ["Нетворкинг", "Партнёр"] });
  vi.runAllTimers();
  log.length = 0;

  engine.spinOne(1);
  expect(engine.get().strips.map(({ durationMs }) => durationMs)).toEqual([0, 900]);
  vi.runAllTimers();
  expect(log.map(([, what]) => what)).toEqual(["success", shown()]);

  engine.choose(1, "Партнёр");
  engine.spinOne(0);
  // Neither Питч nor Созвон may stand beside Партнёр, so the second column has to move too and
  // stops 430 ms after the first.
  expect(engine.get().strips.map(({ durationMs }) => durationMs)).toEqual([900, 1330]);
  vi.runAllTimers();
  expect(["Питч · Инвестор", "Созвон · Клиент"]).toContain(shown());

  log.length = 0;
  engine.spinOne(1); // its only listener is there already
  expect(log.map(([, what]) => what)).toEqual(["warning"]);
});

test("without motion a draw stands at once", () => {
  motion.isReduced = true;
  const { engine, log, shown } = openReels();
  expect(log).toEqual([[0, shown()]]);
  engine.spin();
  expect(engine.get().spinning).toBe(false);
  // Without a run the values are reported before the notice, the reverse of an animated spin.
  expect(log.slice(1)).toEqual([
    [0, shown()],
    [0, "success"],
  ]);
});

test("new offers leave a value that still fits, and replace one that doesn't", () => {
  const { engine, draw, log, shown } = openReels({ initial: ["Питч", "Инвестор"] });
  vi.runAllTimers();
  log.length = 0;
  const offer = (...items: string[]) => {
    const columns = [{ label: "Ситуация", items }, COLUMNS[1] as ReelColumn];
    engine.follow(entryReelFromDraw({ ...draw, columns }, {}));
  };

  offer("Питч", "Созвон");
  expect(log).toEqual([]);
  expect(engine.get().strips[0]?.cells).toEqual(["Созвон", "Питч", "Созвон"]);

  engine.spin(); // the offers change on the way
  // A pool that changes during a spin waits for its end. The set drawn from the old offers is
  // committed first, then replaced by a fresh draw, as neither it nor `initial` fits a column that
  // holds just Нетворкинг.
  offer("Нетворкинг");
  vi.runAllTimers();
  expect(shown()).toMatch(/^Нетворкинг/);
  engine.set(["Питч", "Инвестор"]);
  expect(shown()).toMatch(/^Нетворкинг/);
});
