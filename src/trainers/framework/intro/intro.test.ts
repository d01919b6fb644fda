/*
 * Checks the parts of an intro that need no page: the order and times of the timeline's phases,
 * the reading time, and the scenes built for the trainers. The timeline runs on fake timers and
 * its phases are written down as short strings with their time. The scenes are built from
 * catalogue entries and sample values, and their picture paths are compared with the set of known
 * picture files.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { PICTURE_FILES } from "../../../../art/files";
import { libraryCoverPath } from "../art";
import { PERSUASION_CHARACTERS } from "../catalog/persuasion";
import { SELF_INTRO_LISTENERS } from "../catalog/self-intro";
import { introReadingTime } from "./reading-time";
import {
  dictionIntroScene,
  eruditionIntroScene,
  impromptuIntroScene,
  persuasionIntroScene,
  retellIntroScene,
  selfIntroIntroScene,
  voiceIntroScene,
} from "./scenes";
import { createIntroTimeline, type IntroMotionMode } from "./timeline";

beforeEach(() => void vi.useFakeTimers());

/**
 * Notes a phase as name, "fast" if skipped, and milliseconds since the start, such as "exit fast
 * 100". The list and the start time must exist before createIntroTimeline is called, since it
 * reports the first phase at once. Passing globalThis as scheduler puts the timeline on the faked
 * setTimeout.
 */
const startTimeline = (mode: IntroMotionMode) => {
  const phases: string[] = [];
  const startedAt = Date.now();
  const timeline = createIntroTimeline({
    mode,
    sceneMs: 3000,
    scheduler: globalThis,
    onPhase: (phase, { fast }) =>
      phases.push(`${phase}${fast ? " fast" : ""} ${Date.now() - startedAt}`),
  });
  return { ...timeline, phases };
};

test("a scene grows, lands, fades and is done", () => {
  const { phases } = startTimeline("full");
  vi.runAllTimers();
  // The fade of 320 ms starts when the scene's 3000 ms are over, hence 3320.
  expect(phases).toEqual(["grow 0", "accent 440", "exit 3000", "done 3320"]);
});

test("whoever skips waits for nothing more, however often they press", () => {
  const { phases, skip } = startTimeline("full");
  vi.advanceTimersByTime(100);
  skip();
  skip();
  vi.runAllTimers();
  // The fast fade takes 140 ms, so a skip at 100 is done at 240. The second skip is ignored, and
  // the timers for 440 and 3000 add nothing once the scene is leaving.
  expect(phases).toEqual(["grow 0", "exit fast 100", "done fast 240"]);
});

test('without motion a scene begins at "accent", and a disposed one calls no more phases', () => {
  const still = startTimeline("still");
  vi.runAllTimers();
  // Without motion there is no fade to wait for, so "exit" and "done" share one moment.
  expect(still.phases).toEqual(["accent 0", "exit 3000", "done 3000"]);

  const left = startTimeline("full");
  left.dispose();
  left.skip();
  vi.runAllTimers();
  // "grow" was reported before dispose could be called; after it neither the timers nor a skip get
  // through.
  expect(left.phases).toEqual(["grow 0"]);
});

// Two seconds plus 300 ms a word, held between the floor and 6000. Five words make 3500, three
// make 2900 and are raised to the floor of 3500, and fourteen make 6200 and are cut to 6000. Empty
// entries and extra spaces don't count as words.
test.each([
  [[], 3000, 3000],
  [["раз два", null, " три  четыре пять "], 3000, 3500],
  [["раз два три"], 3500, 3500],
  [["слово ".repeat(14)], 3000, 6000],
])("%j takes its time to read", (texts, floorMs, ms) => {
  expect(introReadingTime(texts, floorMs)).toBe(ms);
});

test("each trainer shows its subject, with pictures that are drawn", () => {
  const cover = libraryCoverPath("cover-impromptu-career");
  const situation = { id: "client-call", title: "Созвон с клиентом" };
  const impromptu = impromptuIntroScene({ sphere: "Работа", topic: "Первый день", cover });
  const retell = retellIntroScene({ level: 2, readSec: 21, title: "Отчёт", words: 122 });
  const scenes = [
    impromptu,
    retell,
    ...SELF_INTRO_LISTENERS.map((listener) => selfIntroIntroScene({ situation, listener })),
    ...PERSUASION_CHARACTERS.map((character) => persuasionIntroScene({ situation, character })),
    dictionIntroScene({ card: "Ш и С", mode: "Скороговорки", tempo: "Обычный", cover }),
    voiceIntroScene({ exercise: "«Ням-ням» на улыбке" }),
    eruditionIntroScene({ word: "быстрый", letter: "С" }),
  ];
  const arts = scenes.flatMap((scene) => {
    // Some builders may return null; throwing narrows the type and names the problem.
    if (!scene) throw new Error("a scene is missing");
    const { hero, badge, talk } = scene;
    return [hero, badge && "art" in badge && badge.art, talk?.art].filter((art) => !!art);
  });
  const missing = arts.flatMap(({ src, fallback }) => [src, fallback]);
  // Both the picture and its fallback have to exist, and comparing with an empty list makes a
  // failure print the missing paths.
  expect(missing.filter((path) => !PICTURE_FILES.has(path))).toEqual([]);

  expect(impromptu?.hero.src).toBe("/trainers/topic/cover-impromptu-career.webp");
  expect(retell).toMatchObject({ kicker: "21 секунда на чтение", sub: "122 слова", sceneMs: 2000 });
  // With a retelling time the kicker names both times in place of the reading time alone.
  expect(
    retellIntroScene({ level: 9, readSec: 20, retellSec: 30, title: "", words: 1 }).kicker,
  ).toBe("Чтение 20 с · пересказ 30 с");
});

test("there is no intro scene before something is drawn", () => {
  expect(impromptuIntroScene({ sphere: "Работа", topic: null, cover: "" })).toBeNull();
  expect(dictionIntroScene({ card: null, mode: "", tempo: "", cover: "" })).toBeNull();
  expect(voiceIntroScene({ exercise: null })).toBeNull();
});

test("somebody without a portrait says their line without one", () => {
  const stranger = { id: "stranger", title: "Кто-то", line: "Слушаю." };
  const scene = persuasionIntroScene({
    situation: { id: "x", title: "Новое" },
    character: stranger,
  });
  expect(scene).toMatchObject({ line: "Слушаю." });
  // No mood picture is found for this id, so the words become the scene's own line and not a
  // speech bubble.
  expect(scene.talk).toBeUndefined();
});
