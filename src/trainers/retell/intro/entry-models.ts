/*
 * Turns the level rows of the retelling state and the list of texts into plain objects for the
 * entry screen: a level switch, a reel of titles, a library, practice sections and the heading of
 * one text. Nothing here keeps state; results are built from the arguments. Rows decide which
 * levels are offered and whether they are locked, while texts are matched to them by `level`. A
 * single caption, the size of an open level or the condition that opens a locked one, is reused
 * throughout so that the views agree.
 */
import type { RetellLevel, RetellLevelRow, RetellState } from "../../../api/schemas/retell";
import { RETELL_SIZES } from "../../../api/trainers/trainer-constants";
import { countWithPluralRu } from "../../../core/plural-ru";
import { libraryCoverPath, reelCoverPath, topicCoverPath } from "../../framework/art";
import {
  type RetellTextItem,
  retellLevelLabel,
  retellLibrary,
} from "../../framework/catalog/retell-entry";
import type {
  EntryDraw,
  EntryLibrary,
  EntryPracticeSection,
  EntrySegment,
  EntryTopic,
} from "../../framework/entry/props";
import { quotaOutLabel } from "../../framework/quota";
import { retellSizeLine, toRetellLevel } from "../retell-copy";

const coverName = (level: number) => `cover-retell-level-${level}`;

/**
 * A locked level names the one before it: level 3 asks for three «отлично» at level 2. The wording
 * relies on level 1 being open.
 */
export const retellLevelCaption = ({ level, available }: RetellLevelRow): string =>
  available
    ? retellSizeLine(RETELL_SIZES[level], { words: true })
    : `После 3 «отлично» на уровне ${level - 1}`;

/** What is left of the day; null while there is something left. */
export function retellQuotaLine(state: RetellState | null): string | null {
  // A missing state and a null limit both stop here, so `limit` is a number below.
  if (!state || state.quota.limit === null) return null;
  const { limit, remaining } = state.quota;
  // A null `remaining` is taken as the whole limit, so an unknown rest isn't shown as a spent day.
  return quotaOutLabel(remaining ?? limit, limit, true);
}

export const levelChoice = (
  rows: readonly RetellLevelRow[],
  value: RetellLevel,
  onChange: (level: RetellLevel) => void,
): EntrySegment => ({
  key: "level",
  label: "Уровень",
  value: String(value),
  onChange(next) {
    // Options carry strings, so the value is checked before it becomes a number: `toRetellLevel`
    // alone would clamp "7" to 3. The `onChange` called here is the parameter, not this method.
    if (["1", "2", "3"].includes(next)) onChange(toRetellLevel(Number(next)));
  },
  options: rows.map((row) => ({
    value: String(row.level),
    label: `Уровень ${row.level}`,
    caption: retellLevelCaption(row),
    locked: !row.available,
  })),
});

/** The same for the machine's window. */
export function levelSegment(...choice: Parameters<typeof levelChoice>): EntrySegment {
  const [rows] = choice;
  // Key, value and the change handler are taken over; only the options are rebuilt, with art and a
  // lock text.
  const segment = levelChoice(...choice);
  return {
    ...segment,
    options: rows.map((row) => ({
      value: String(row.level),
      label: retellLevelLabel(row.level),
      caption: retellLevelCaption(row),
      art: reelCoverPath(coverName(row.level)),
      ...(!row.available && { locked: true, lockText: retellLevelCaption(row) }),
    })),
  };
}

export function retellTextReel(
  texts: readonly RetellTextItem[],
  level: RetellLevel,
): EntryDraw | undefined {
  // Titles keep the order of `texts`. A level without texts gives undefined instead of an empty
  // reel.
  const items = texts.filter((text) => text.level === level).map(({ title }) => title);
  return items.length > 0
    ? { columns: [{ label: "Текст", items }], memoryKey: `retell:v3:${level}` }
    : undefined;
}

export const gameLibrary = (
  texts: readonly RetellTextItem[],
  rows: readonly RetellLevelRow[],
  counts: readonly { level: RetellLevel; count: number }[] = [],
): EntryLibrary =>
  retellLibrary(
    texts,
    rows.map((row) => ({
      level: row.level,
      available: row.available,
      lockText: row.available ? undefined : retellLevelCaption(row),
      count: counts.find(({ level }) => level === row.level)?.count,
    })),
    (_, item) => {
      const text = texts.find(({ id }) => id === item.id);
      if (!text) return undefined;
      // The level label comes first and the title second, the same order in which `pick` hands a
      // pair to `findRetellText`.
      const values = [retellLevelLabel(text.level), text.title];
      return { values, note: `Выбрано: ${values.join(" · ")}` };
    },
  );

export function practiceSections(
  rows: readonly RetellLevelRow[],
  texts: readonly RetellTextItem[],
): EntryPracticeSection[] {
  if (rows.length === 0) return [];
  const groups = rows.map((row) => {
    // A locked level lists its texts too; only its line leaves out their count.
    const ofLevel = texts.filter(({ level }) => level === row.level);
    const caption = retellLevelCaption(row);
    const count = countWithPluralRu(ofLevel.length, "текст", "текста", "текстов");
    return {
      id: String(row.level),
      label: `Уровень ${row.level}`,
      art: libraryCoverPath(coverName(row.level)),
      artLarge: topicCoverPath(coverName(row.level)),
      line: row.available ? `${count} · ${caption}` : caption,
      ...(!row.available && { locked: true, lockText: caption }),
      items: ofLevel.map(({ id, title }) => ({ id, label: title })),
    };
  });
  return [{ groups }];
}

export function practiceTopic(
  { id, level, title, words }: RetellTextItem,
  texts: readonly RetellTextItem[],
): EntryTopic {
  const ofLevel = texts.filter((text) => text.level === level);
  // Counted from one: the second of five texts reads «текст 2 из 5». A text that isn't in the list
  // would get 0, so `texts` must contain it.
  const place = ofLevel.findIndex((text) => text.id === id) + 1;
  return {
    art: topicCoverPath(coverName(level)),
    kicker: `Уровень ${level} · текст ${place} из ${ofLevel.length}`,
    title,
    line: countWithPluralRu(words, "слово", "слова", "слов"),
  };
}
