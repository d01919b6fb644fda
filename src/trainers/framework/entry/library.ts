/*
 * Turns a library's plain groups into marked copies that show what is done and what is locked.
 * Item marks come first, each group's numbers are derived from them, and the library's totals are
 * added up last. The groups handed in are not changed, and `known` separates "nothing done" from
 * "no stats yet".
 */
import type { EntryStats } from "../../../api/trainers/entry-stats";
import type {
  EntryLibrary,
  EntryLibraryGroup,
  EntryLibraryMarks,
  MarkedLibraryGroup,
} from "./props";

export const joinDoneKey = (parts: readonly string[]): string => parts.join(" · ");

/** Without levels, everything is open. */
export const isUnlockedAtLevel = (
  { minLevel = 1 }: { minLevel?: number },
  level: number | null,
): boolean => level === null || minLevel <= level;

/** Marks what is done by the server's account, and what the trainer's level still locks. */
export function buildEntryLibrary(
  library: EntryLibrary,
  stats: EntryStats | undefined,
  level: number | null,
): EntryLibraryMarks {
  // Keys built here must match the strings in `stats.done` exactly: by default ids "a" and "b"
  // give "a · b".
  const { countBy, doneKey = (groupId, itemId) => joinDoneKey([groupId, itemId]) } = library;
  const doneItems = new Set(stats?.done);
  const doneGroups = new Set(stats?.doneGroups);

  function mark(group: EntryLibraryGroup): MarkedLibraryGroup {
    // A locked group locks its items too, whatever their own level.
    const locked = Boolean(group.lockText) || !isUnlockedAtLevel(group, level);
    const items = group.items.map((item) => ({
      ...item,
      done: doneItems.has(doneKey(group.id, item.id)),
      locked: locked || !isUnlockedAtLevel(item, level),
    }));
    const done = items.filter((item) => item.done).length;
    // With 4 items listed, a `count` of 10 gives 10 and a `count` of 2 gives 4, so `done` can't
    // exceed `total`.
    const total = Math.max(group.count ?? 0, items.length);
    return {
      ...group,
      items,
      done,
      total,
      locked,
      practised: done > 0 || doneGroups.has(group.id),
    };
  }

  const groups = library.groups.map(mark);
  const sum = (countOf: (group: MarkedLibraryGroup) => number) =>
    groups.reduce((total, group) => total + countOf(group), 0);
  const counts =
    countBy === "groups"
      ? { done: groups.filter((group) => group.practised).length, total: groups.length }
      : { done: sum((group) => group.done), total: sum((group) => group.total) };
  return { groups, ...counts, known: stats !== undefined };
}
