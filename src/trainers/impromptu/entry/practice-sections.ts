/*
 * Turns library groups with their progress marks into the titled sections of the practice
 * catalogue. Groups are split by whether their id is a research category, and each section's title
 * carries the sum of its topics. Until progress is known, groups show only their size.
 */
import { libraryToTopicPath } from "../../framework/art";
import type { EntryLibraryMarks, EntryPracticeSection } from "../../framework/entry/props";
import { countTopics } from "../modes";
import { RESEARCH_MARK } from "../practice-library";
import { categoriesOf } from "../topics";

/** The catalogue of topics: those to speak about at once, and those to study before. */
export function practiceSections({ groups, known }: EntryLibraryMarks): EntryPracticeSection[] {
  const researched = new Set(categoriesOf("research").map(({ id }) => id));
  const isResearched = ({ id }: { id: string }) => researched.has(id);

  // Two groups of 10 and 12 topics put 22 in the title. With known progress, 3 done of 12 gives a
  // share of 0.25; an empty group gets no share, which avoids dividing by zero.
  const section = (name: string, ofSection: typeof groups): EntryPracticeSection => ({
    title: `${name} · ${countTopics(ofSection.reduce((sum, { total }) => sum + total, 0))}`,
    groups: ofSection.map(({ id, label, cover, done, total, practised, items }) => ({
      id,
      label: label.replace(RESEARCH_MARK, ""),
      art: cover,
      artLarge: libraryToTopicPath(cover),
      line: known ? `${done} из ${total}` : countTopics(total),
      ...(known && total > 0 && { share: done / total }),
      ...(known && !practised && { badge: "новое" }),
      items: items.map((item) => ({
        id: item.id,
        label: item.label,
        ...(known && { done: item.done }),
      })),
    })),
  });

  // The research section is left out when empty, while the first section is always returned.
  const toStudy = groups.filter(isResearched);
  return [
    section(
      "Разделы",
      groups.filter((group) => !isResearched(group)),
    ),
    ...(toStudy.length > 0 ? [section("Изучить и рассказать", toStudy)] : []),
  ];
}
