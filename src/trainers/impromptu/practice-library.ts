/*
 * Builds the topic list that practice and the game both show, as groups of topics with a cover, a
 * counted intro and a press handler. The callback in `picks` decides both the closing words of the
 * intro and what a press resolves to, while `hasResearch` decides which sections are listed at
 * all.
 */
import { countWithPluralRu } from "../../core/plural-ru";
import { libraryCoverPath } from "../framework/art";
import type { EntryLibrary, EntryLibraryGroup } from "../framework/entry/props";
import { countTopics } from "./modes";
import {
  categoriesOf,
  categoryCover,
  findTopic,
  stripLeadingEmoji,
  type TopicMode,
  type TrainerTopic,
  type TrainerTopicCategory,
  topicsOf,
} from "./topics";

const ABOUT = {
  practice: "Выберите конкретную тему.",
  game: "Тема выпадает на «Крутить»; раздел можно выбрать здесь.",
};

/** Follows the spheres whose topics are studied first, where both kinds stand in one list. */
export const RESEARCH_MARK = " · изучить";

const groupOf = ({ id, label, mode }: TrainerTopicCategory): EntryLibraryGroup => ({
  id,
  label: `${stripLeadingEmoji(label)}${mode === "research" ? RESEARCH_MARK : ""}`,
  cover: libraryCoverPath(categoryCover(id)),
  items: topicsOf(mode, id).map((topic) => ({ id: topic.id, label: topic.title })),
});

type Picks =
  | { onTopic: (topic: TrainerTopic) => string }
  | { onSection: (section: TrainerTopicCategory) => string };

/**
 * All topics by their spheres. Practice takes the one that was pressed, the game its sphere; both
 * answer with what to say about it.
 */
export function impromptuPracticeLibrary(hasResearch: boolean, picks: Picks): EntryLibrary {
  // The order matters: off-the-cuff sections come first and research ones follow, in the groups as
  // well as in the lookup below.
  const modes: TopicMode[] = hasResearch ? ["cuff", "research"] : ["cuff"];
  const sections = modes.flatMap(categoriesOf);
  const groups = sections.map(groupOf);
  const total = groups.reduce((sum, { items }) => sum + items.length, 0);
  const about = "onTopic" in picks ? ABOUT.practice : ABOUT.game;

  // An id that matches nothing gives undefined instead of calling the callback.
  function noteOf(sectionId: string, topicId: string) {
    if ("onTopic" in picks) {
      const topic = findTopic(topicId);
      return topic && picks.onTopic(topic);
    }
    const section = sections.find(({ id }) => id === sectionId);
    return section && picks.onSection(section);
  }
  return {
    intro: `${countTopics(total)} в ${countWithPluralRu(groups.length, "разделе", "разделах", "разделах")}. ${about}`,
    countBy: "items",
    groups,
    // An empty or missing note becomes undefined, so the caller gets either an object with text or
    // nothing.
    onPick(group, item) {
      const note = noteOf(group.id, item.id);
      return note ? { note } : undefined;
    },
  };
}
