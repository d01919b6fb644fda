/*
 * Holds the paths built by `art.ts` against the list of existing picture files, and checks the
 * fallbacks and the order of open items. The first test gathers paths from the catalogues
 * themselves, so a new situation, listener, character or mode without a picture makes it fail.
 */
import { expect, test } from "vitest";
import { PICTURE_FILES } from "../../../art/files";
import { DICTION_CONTRACT_MODES } from "../../api/schemas/diction";
import { SITUATION_KEYS } from "../../api/trainers/trainer-constants";
import { setDictionV6 } from "../../ui/switches/switches";
import {
  dictionModeCoverPath,
  dictionReelCover,
  ENTRY_LIBRARY_ART,
  ENTRY_REEL_ART,
  LEVER_MASCOT_ART,
  libraryToReelPath,
  libraryToTopicPath,
  reelCoverPath,
  topicCoverPath,
  unlockedFirst,
} from "./art";
import { PERSUASION_CHARACTERS } from "./catalog/persuasion";
import { SELF_INTRO_LISTENERS, SELF_INTRO_SITUATIONS } from "./catalog/self-intro";

const idsOf = (items: readonly { id: string }[]) => items.map(({ id }) => id);

test("every picture that a catalogue leads to is drawn", () => {
  // The switch decides which paths the two functions build, so both states are gone through.
  const modes = [false, true].flatMap((isNewer) => {
    setDictionV6(isNewer, {});
    return DICTION_CONTRACT_MODES.flatMap((mode) => [
      dictionModeCoverPath(mode),
      dictionReelCover(mode),
    ]);
  });
  const covers = [
    ...idsOf(SELF_INTRO_SITUATIONS).map(ENTRY_LIBRARY_ART.selfIntro),
    ...["general", "ai_media", "unknown"].map(ENTRY_LIBRARY_ART.impromptu),
  ];
  // Names that are null become the text "null" below, so a missing one ends as
  // `/trainers/reel/null.webp` and is reported too.
  const cells = [
    ...idsOf(SELF_INTRO_SITUATIONS).map(ENTRY_REEL_ART.selfSituation),
    ...idsOf(SELF_INTRO_LISTENERS).map(ENTRY_REEL_ART.listener),
    ...idsOf(PERSUASION_CHARACTERS).map(ENTRY_REEL_ART.mood),
    ...SITUATION_KEYS.map(ENTRY_REEL_ART.persuasionSituation),
    ENTRY_REEL_ART.speechScene("anchor", 3),
    ENTRY_REEL_ART.retellLevel(3),
    ENTRY_REEL_ART.eruditionWord("Большой"),
  ].map((name) => reelCoverPath(String(name)));
  const paths = [
    ...modes,
    ...covers,
    ...covers.map(libraryToReelPath),
    ...covers.map(libraryToTopicPath),
    ...cells,
    ...Object.values(LEVER_MASCOT_ART),
    ...SITUATION_KEYS.map(ENTRY_LIBRARY_ART.persuasion),
    ...PERSUASION_CHARACTERS.map(({ id }) => ENTRY_LIBRARY_ART.mood(id)),
    ...DICTION_CONTRACT_MODES.map(ENTRY_LIBRARY_ART.diction),
    ...[1, 2, 3].flatMap((level) => [
      ENTRY_LIBRARY_ART.retell(level),
      ENTRY_LIBRARY_ART.voice(level),
      ENTRY_LIBRARY_ART.erudition(level),
    ]),
    topicCoverPath("cover-self-introduction"),
  ];
  // Comparing with an empty list prints the missing paths when it fails.
  expect(paths.filter((path) => !PICTURE_FILES.has(path))).toEqual([]);
});

test("what has no picture of its own gets a general one in the library, and none on a reel", () => {
  // "numbers" is a character with a mood picture for the reel, but it isn't among the library's
  // moods, so there it gets the friendly one.
  expect(ENTRY_LIBRARY_ART.mood("numbers")).toBe("/trainers/library/mood-friendly.webp");
  expect(ENTRY_REEL_ART.mood("numbers")).toBe("mood-numbers");
  expect(ENTRY_REEL_ART.mood("cheerful")).toBeNull();
  expect(ENTRY_REEL_ART.eruditionWord("тёплый")).toBeNull();
  // Only paths under `/trainers/library/` are moved; this one comes back as it was.
  expect(libraryToReelPath("/trainers/topic/x.webp")).toBe("/trainers/topic/x.webp");
});

test("open items come first, in their order", () => {
  const items = [{ id: 1, locked: true }, { id: 2 }, { id: 3, locked: true }, { id: 4 }];
  // 2 and 4 are open and 1 and 3 locked, and each pair keeps its order.
  expect(unlockedFirst(items).map(({ id }) => id)).toEqual([2, 4, 1, 3]);
});
