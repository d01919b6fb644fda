/*
 * Describes both word games in the terms of the shared entry: the reels to draw from, the library
 * to pick from, the mode switch, and the facts and hints. The letters, words and synonym counts
 * come from the word bank, so the reels, the hint and the library agree with each other. A draw is
 * an array with the letter first and the word second, and the columns, the hint and the keys of
 * finished items keep that order. Only the synonyms have a draw; the story offers a fixed card
 * instead.
 */
import { STORY_TURN_SECONDS, STORY_TURNS } from "../../../api/trainers/trainer-constants";
import { countWithPluralRu } from "../../../core/plural-ru";
import { trainerArtSources } from "../../../ui/brand/art-sources";
import { BrandIcon } from "../../../ui/brand/BrandIcon";
import { ENTRY_LIBRARY_ART, ENTRY_REEL_ART, reelCoverPath } from "../../framework/art";
import { joinDoneKey } from "../../framework/entry/library";
import type {
  EntryDraw,
  EntryFromDraw,
  EntryGameSpec,
  EntryLibrary,
  EntryPickResult,
  EntrySegment,
  ReelColumn,
  TrainerEntryProps,
} from "../../framework/entry/props";
import type { SynonymDraw } from "../game-props";
import {
  eruditionBank,
  eruditionLetters,
  findEruditionWord,
  lettersOfEntry,
  synonymsFor,
  wordsOn,
} from "../word-bank";

/* What the trainer gives the shared entry. */

export type EruditionMode = "synonyms" | "story";

/**
 * The reels remember their draw under this key. The game screen writes to the same key when a word
 * is picked while the story is selected, so both sides have to use this constant.
 */
export const DRAW_MEMORY_KEY = "erudition:synonyms";

export const GAME_HOW = [
  "«Синонимы»: буква и слово. За минуту назовите синонимы этого слова — все на выпавшую букву.",
  `«Небылица»: ${STORY_TURNS} подсказок по ${STORY_TURN_SECONDS} секунд — буква и обрывок фразы. Говорите первое, что пришло.`,
  "Синонимы считаем по нашему списку и показываем, что вы пропустили.",
];

/** A letter first, and then a word that has synonyms on it. */
function eruditionEntryColumns(): ReelColumn[] {
  // The second reel lists the whole bank, but pairedWith narrows it to the words that fit the
  // chosen letter. Without the pairing, a draw could join a letter and a word that has no synonyms
  // on it.
  const letters = eruditionLetters();
  return [
    { label: "Буква", items: letters },
    {
      label: "Слово",
      items: eruditionBank().map(({ word }) => word),
      pairedWith: Object.fromEntries(letters.map((letter) => [letter, wordsOn(letter)])),
    },
  ];
}

/**
 * Both values default to an empty string, as the array may be shorter than two. With 3 listed
 * synonyms, the count takes the second form: «3 синонима».
 */
function eruditionEntryHint([letter = "", word = ""]: readonly string[]): string {
  const count = synonymsFor(findEruditionWord(word), letter).length;
  const listed = countWithPluralRu(count, "синоним", "синонима", "синонимов");
  return `${listed} на «${letter}» к слову «${word}»`;
}

const ERUDITION_ENTRY_V3_DRAW: EntryFromDraw = {
  kinds: ["tile", "cover"],
  // Columns count from 0, so 1 is the word, the only one with a cover; the letter stays a tile. A
  // word without art gives a falsy value and not a path.
  art(column, word) {
    const name = column === 1 ? ENTRY_REEL_ART.eruditionWord(word) : null;
    return name && reelCoverPath(name);
  },
};

/** Every word with its letters, which the person may pick from instead of drawing. */
export function eruditionLibrary(
  onPick: (draw: SynonymDraw, note: string) => EntryPickResult,
): EntryLibrary {
  const bank = eruditionBank();
  // Counts pairs of a word and a letter: two words with 3 and 2 letters make 5 groups. These are
  // the items that a person can pick below.
  const groupCount = bank.reduce((sum, entry) => sum + lettersOfEntry(entry).length, 0);
  return {
    intro: `${countWithPluralRu(bank.length, "слово", "слова", "слов")} и ${countWithPluralRu(groupCount, "группа", "группы", "групп")} по буквам — по этим спискам считаем синонимы.`,
    countBy: "items",
    // The library passes the group first, which is the word, while the key has the letter first,
    // as in a draw. Swapping them would keep finished pairs from being matched.
    doneKey: (word, letter) => joinDoneKey([letter, word]),
    groups: bank.map((entry, position) => ({
      id: entry.word,
      label: `«${entry.word}»`,
      cover: ENTRY_LIBRARY_ART.erudition(position),
      items: lettersOfEntry(entry).map((letter) => ({
        id: letter,
        label: `${letter}: ${synonymsFor(entry, letter).join(", ")}`,
      })),
    })),
    // The ids are the raw word and letter, and the labels are only for reading, so the draw can be
    // rebuilt without parsing a text.
    onPick: ({ id: word }, { id: letter }) =>
      onPick({ letter, word }, `Выбрано: буква «${letter}», слово «${word}»`),
  };
}

export const modeSegment = (
  mode: EruditionMode,
  hasIcons: boolean,
  onChange: (mode: EruditionMode) => void,
): EntrySegment => ({
  key: "mode",
  label: "Режим",
  value: mode,
  options: [
    {
      value: "synonyms",
      label: "Синонимы",
      art: "/trainers/erudition/mode-synonyms.webp",
      ...(hasIcons && {
        // The node is added only when brand icons are on; otherwise the key is absent altogether.
        // The list form gets the larger size, 44 against 32.
        artNode: (form) => (
          <BrandIcon id="erudition-mode-synonyms" size={form === "list" ? 44 : 32} />
        ),
      }),
    },
    {
      value: "story",
      label: "Небылица",
      ...(hasIcons && {
        artNode: (form) => <BrandIcon id="erudition-mode-tale" size={form === "list" ? 44 : 32} />,
      }),
    },
  ],
  // The segment hands over a plain value, which is narrowed here to a mode: whatever isn't "story"
  // becomes "synonyms".
  onChange: (value) => onChange(value === "story" ? "story" : "synonyms"),
});

/**
 * A function, so that the columns are built when an entry asks for them and not when the module
 * loads.
 */
const synonymsDraw = (): EntryDraw => ({
  columns: eruditionEntryColumns(),
  memoryKey: DRAW_MEMORY_KEY,
});

/** What differs between the two games. */
export const entryOfMode = (
  mode: EruditionMode,
): Pick<TrainerEntryProps, "facts" | "draw" | "today" | "hint"> & { game: EntryGameSpec } =>
  mode === "synonyms"
    ? {
        facts: [
          { icon: "clock", text: "1 минута" },
          { icon: "mic", text: "с записью" },
          { icon: "check", text: "считаем по списку" },
        ],
        draw: synonymsDraw(),
        hint: eruditionEntryHint,
        game: { fromDraw: ERUDITION_ENTRY_V3_DRAW },
      }
    : {
        facts: [
          { icon: "clock", text: `${STORY_TURNS} × ${STORY_TURN_SECONDS} секунд` },
          { icon: "mic", text: "с записью" },
        ],
        today: {
          label: "Небылица из обрывков",
          body: `${STORY_TURNS} подсказок: буква и обрывок фразы`,
          task: "Говорите вслух первое, что пришло: важна только скорость.",
        },
        hint: "Скажите фразу вслух и нажмите «Дальше».",
        game: { windows: [{ label: "Небылица", node: <TaleWindow /> }] },
      };

/**
 * Declared below its use, which works because entryOfMode reads it only when called, after the
 * module has loaded. The empty alt marks the picture as decoration beside the text.
 */
const TaleWindow = () => (
  <>
    <img
      {...trainerArtSources("/trainers/reel/cover-erudition-tale")}
      alt=""
      width={72}
      height={45}
      draggable={false}
    />
    <b>Буква и обрывок фразы</b>
  </>
);
