/*
 * Checks the engine's pace, falling and scoring without a page or a clock: time passes only
 * through step, and chance comes from a fixed list of numbers.
 */
import { expect, test } from "vitest";
import { WaitGameEngine, waitGameCloudSpeed, waitGameSpawnIntervalMs } from "./engine";

/** Draws one cloud after the other; the first number of each says whether it is a golden one. */
const engineOf = (...numbers: number[]) => new WaitGameEngine(false, () => numbers.shift() ?? 0.5);

test("within the first minute clouds come and fall faster, and slower for those who want calm", () => {
  const at = (ms: number) => [waitGameSpawnIntervalMs(ms), waitGameCloudSpeed(ms, false)];
  // At 30 seconds the effort is 0.5 × 1.5 = 0.75, hence 1100 − 375 = 725 and 56 + 33 = 89.
  expect([0, 30_000, 60_000, 90_000].map(at)).toEqual([
    [1100, 56],
    [725, 89],
    [600, 100],
    [600, 100],
  ]);
  expect(waitGameCloudSpeed(60_000, true)).toBe(60);
});

test("a page that slept lets its clouds go on from where they were", () => {
  const engine = engineOf();
  // The first step has no cloud to move yet; it only spawns one, at y −44.
  engine.step(5000);
  expect(engine.clouds).toMatchObject([{ id: 1, y: -44 }]);
  engine.step(5000);
  // The 5000 ms are cut to 64, so the cloud moves about 3.6 pixels.
  expect(engine.clouds[0]?.y).toBeCloseTo(-44 + 56 * 0.064, 1);
});

test("a cloud that reached the ground costs nothing", () => {
  const engine = engineOf();
  engine.resize(200, 20);
  for (let frame = 0; frame < 20; frame += 1) engine.step(60);
  const first = engine.clouds[0];
  for (let frame = 0; frame < 20; frame += 1) engine.step(60);
  expect(engine.clouds).not.toContain(first);
  expect(engine.score).toBe(0);
});

test("a popped filler gives a point, a clean word takes one, and the score never falls below 0", () => {
  // Three numbers make a cloud: kind, word, place. 0.1 is below the golden share of 0.18, 0.5 is
  // not.
  const engine = engineOf(0.1, 0, 0, 0.5, 0, 0, 0.1, 0, 0);
  const [clean, filler, another] = [engine.spawn(), engine.spawn(), engine.spawn()];
  expect([clean.word, filler.word]).toEqual(["ясно", "э-э"]);

  expect(engine.pop(clean.id)?.delta).toBe(-1);
  expect(engine.score).toBe(0);
  expect(engine.pop(filler.id)?.delta).toBe(1);
  expect(engine.pop(filler.id)).toBeNull();
  expect(engine).toMatchObject({ score: 1, pops: 1, misses: 1 });

  engine.paused = true;
  expect(engine.pop(another.id)).toBeNull();
});
