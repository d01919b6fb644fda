import type { TrainerTopic, TrainerTopicCategory, TrainerTopics } from "../../api/home/content";
import { TOPIC_TITLES } from "../../api/trainers/topic-titles";
import { createStore, useStore } from "../../core/store";

export type { TrainerTopic, TrainerTopicCategory };
export type TopicMode = TrainerTopic["mode"];

/* What people speak about. The server may send topics of its own; without them these are there. */

type BuiltInCategoryId = keyof typeof TOPIC_TITLES;
interface BuiltInCategory extends TrainerTopicCategory {
  id: BuiltInCategoryId;
  /** Name of its picture. */
  cover: string;
}

const GENERAL_COVER = "cover-impromptu-general";

const CATEGORIES: readonly BuiltInCategory[] = [
  { id: "general", label: "🌐 Общее", mode: "cuff", cover: GENERAL_COVER },
  { id: "work", label: "💼 Работа и карьера", mode: "cuff", cover: "cover-impromptu-career" },
  { id: "subjects", label: "📦 Предметы", mode: "cuff", cover: "cover-impromptu-objects" },
  { id: "personality", label: "👤 Личность", mode: "cuff", cover: "cover-impromptu-personality" },
  { id: "history", label: "📜 История", mode: "cuff", cover: "cover-impromptu-history" },
  { id: "media", label: "🎬 Культура и медиа", mode: "cuff", cover: "cover-impromptu-culture" },
  { id: "growth", label: "🌱 Саморазвитие", mode: "cuff", cover: "cover-impromptu-growth" },
  {
    id: "tech",
    label: "💻 Технологии и нейросети",
    mode: "cuff",
    cover: "cover-impromptu-technology",
  },
  { id: "beauty", label: "💅 Красота и здоровье", mode: "cuff", cover: "cover-impromptu-health" },
  { id: "business", label: "📈 Бизнес", mode: "cuff", cover: "cover-impromptu-business" },
  {
    id: "cognition",
    label: "💡 Мышление и решения",
    mode: "research",
    cover: "cover-learn-thinking",
  },
  { id: "evidence", label: "🧠 Психология", mode: "research", cover: "cover-learn-psychology" },
  {
    id: "econ",
    label: "📈 Экономика и бизнес",
    mode: "research",
    cover: "cover-learn-economics",
  },
  { id: "edu", label: "🎓 Работа и образование", mode: "research", cover: "cover-learn-education" },
  { id: "ai_media", label: "🤖 Нейросети и технологии", mode: "research", cover: "cover-learn-ai" },
  {
    id: "society_sys",
    label: "🏛 Общество и институты",
    mode: "research",
    cover: "cover-learn-society",
  },
  { id: "science", label: "🔬 Наука и здоровье", mode: "research", cover: "cover-learn-science" },
  {
    id: "rhetoric",
    label: "🎯 Риторика и убеждение",
    mode: "research",
    cover: "cover-learn-rhetoric",
  },
  {
    id: "paradoxes",
    label: "♾\uFE0F Парадоксы и теории",
    mode: "research",
    cover: "cover-learn-paradoxes",
  },
];

export const IMPROMPTU_CATEGORIES: readonly TrainerTopicCategory[] = CATEGORIES;

const PREFIXES: Record<TopicMode, string> = { cuff: "cuff", research: "res" };

function topicsOfCategory([id, titles]: [string, readonly string[]]): TrainerTopic[] {
  const mode = CATEGORIES.find((category) => category.id === id)?.mode ?? "cuff";
  // These ids are older than the category's present name.
  const name = id === "paradoxes" ? "paradox" : id;
  return titles.map((title, index) => ({
    id: `${PREFIXES[mode]}_${name}_${String(index + 1).padStart(2, "0")}`,
    title,
    categoryId: id,
    mode,
  }));
}

export const IMPROMPTU_TOPICS: readonly TrainerTopic[] =
  Object.entries(TOPIC_TITLES).flatMap(topicsOfCategory);

export const categoryCover = (categoryId: string): string =>
  CATEGORIES.find(({ id }) => id === categoryId)?.cover ?? GENERAL_COVER;

/** The server's topics and categories, where it has sent any. The whole page draws from the same. */
const fromServer = createStore<{
  topics: readonly TrainerTopic[] | null;
  categories: readonly TrainerTopicCategory[] | null;
}>({ topics: null, categories: null });

/** Redraws a screen when the server's topics arrive. */
export const useTopicCatalog = () => useStore(fromServer);

/** With fewer topics than this a draw would repeat itself. */
const FEWEST_SERVER_TOPICS = 10;

/** Takes over what the server offers; an answer that is too short puts the built-in topics back. */
export const applyServerTopics = ({ items, categories }: TrainerTopics): void =>
  fromServer.set({
    topics: items.length >= FEWEST_SERVER_TOPICS ? items : null,
    categories: categories.length > 0 ? categories : null,
  });

const ofMode = <Item extends { mode: TopicMode }>(items: readonly Item[], mode: TopicMode) =>
  items.filter((item) => item.mode === mode);

/** Those of one category, or all of the mode. */
export function topicsOf(mode: TopicMode, categoryId?: string): readonly TrainerTopic[] {
  const sent = ofMode(fromServer.get().topics ?? [], mode);
  const topics = sent.length > 0 ? sent : ofMode(IMPROMPTU_TOPICS, mode);
  return categoryId ? topics.filter((topic) => topic.categoryId === categoryId) : topics;
}

export const categoriesOf = (mode: TopicMode): readonly TrainerTopicCategory[] =>
  ofMode(fromServer.get().categories ?? IMPROMPTU_CATEGORIES, mode);

export const defaultCategoryId = (mode: TopicMode): string =>
  categoriesOf(mode)[0]?.id ?? (mode === "research" ? "cognition" : "general");

/** Old links and drafts also name topics that the server no longer offers. */
export const findTopic = (id: string | null | undefined): TrainerTopic | null =>
  [...topicsOf("cuff"), ...topicsOf("research"), ...IMPROMPTU_TOPICS].find(
    (topic) => topic.id === id,
  ) ?? null;

/** So many draws pass before a topic may come again. */
export const RECENT_TOPICS_MAX = 8;

export function pickRandomTopic({
  mode,
  categoryId,
  recentIds,
  random = Math.random,
}: {
  mode: TopicMode;
  categoryId?: string;
  recentIds: readonly string[];
  random?: () => number;
}): TrainerTopic | null {
  const ofCategory = topicsOf(mode, categoryId);
  const candidates = ofCategory.length > 0 ? ofCategory : topicsOf(mode);
  const recent = recentIds.slice(-RECENT_TOPICS_MAX);
  const unseen = candidates.filter(({ id }) => !recent.includes(id));
  const pool = unseen.length > 0 ? unseen : candidates;
  return pool[Math.floor(random() * pool.length)] ?? null;
}

/** The topic that somebody picked, while it belongs to what is on the screen. */
export const resolveChosenTopic = (
  mode: TopicMode,
  categoryId: string,
  id: string | null | undefined,
): TrainerTopic | null => topicsOf(mode, categoryId).find((topic) => topic.id === id) ?? null;

const PICTOGRAPH = /\p{Extended_Pictographic}/u;

export const stripLeadingEmoji = (label: string): string =>
  label.replace(/^\p{Extended_Pictographic}\uFE0F?\s*/u, "");

const CATEGORY_EMOJI: Partial<Record<string, string>> = {
  general: "🌍",
  personality: "🧠",
  subjects: "💡",
  history: "🏛\uFE0F",
  tech: "⚙\uFE0F",
  cognition: "🔎",
};

/** Categories of the server may come without theirs. */
export const categoryLabelWithEmoji = ({
  id,
  label,
}: Pick<TrainerTopicCategory, "id" | "label">) =>
  PICTOGRAPH.test(label) ? label : `${CATEGORY_EMOJI[id] ?? "✨"} ${label}`;
