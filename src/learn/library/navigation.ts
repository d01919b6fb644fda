/*
 * Decides which tabs the library has and which materials belong in them. Settings of unknown shape
 * are validated as a whole and laid over built-in defaults, so callers always get a complete,
 * ordered set of tabs. Materials are assigned by the shared predicates in two ways: a link needs
 * exactly one home, while a tab's listing may overlap with another's.
 */
import * as v from "valibot";
import type { KnowledgeItem } from "../../api/learn/knowledge";
import {
  isArticleMaterial,
  isBookMaterial,
  isPodcastMaterial,
  isPracticeMaterial,
} from "./material";

/**
 * These tuples feed both the id types and the validation, so a new id needs an entry in the
 * defaults and, for main tabs, in BELONGS.
 */
const TAB_IDS = ["materials", "podcasts", "books", "practices"] as const;
const PRACTICE_TAB_IDS = ["tongue", "diction", "other"] as const;

export type KnowledgeTab = (typeof TAB_IDS)[number];
export type KnowledgePracticeTab = (typeof PRACTICE_TAB_IDS)[number];

interface NavigationTab<Id> {
  id: Id;
  label: string;
  enabled: boolean;
  position: number;
}

interface KnowledgeNavigation {
  tabs: NavigationTab<KnowledgeTab>[];
  practiceTabs: NavigationTab<KnowledgePracticeTab>[];
}

const KNOWLEDGE_NAVIGATION_DEFAULTS: KnowledgeNavigation = {
  tabs: [
    { id: "materials", label: "Чек-листы", enabled: true, position: 10 },
    { id: "podcasts", label: "Подкасты", enabled: true, position: 20 },
    { id: "books", label: "Книги", enabled: false, position: 30 },
    { id: "practices", label: "Упражнения", enabled: false, position: 40 },
  ],
  practiceTabs: [
    { id: "tongue", label: "Скороговорки", enabled: false, position: 10 },
    { id: "diction", label: "Дикция", enabled: false, position: 20 },
    { id: "other", label: "Другое", enabled: false, position: 30 },
  ],
};

/**
 * Only the id is required in an entry. A list left out becomes empty, which leaves the defaults
 * untouched.
 */
const entriesOf = <const Id extends string>(ids: readonly Id[]) =>
  v.optional(
    v.pipe(
      v.array(
        v.object({
          id: v.picklist(ids),
          label: v.optional(v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(40))),
          enabled: v.optional(v.boolean()),
          position: v.optional(v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(1000))),
        }),
      ),
      v.maxLength(20),
    ),
    [],
  );

const navigationSchema = v.object({
  tabs: entriesOf(TAB_IDS),
  practiceTabs: entriesOf(PRACTICE_TAB_IDS),
});

/** What the settings leave out is as usual; when anything in them is wrong, everything is. */
export function parseKnowledgeNavigation(input: unknown): KnowledgeNavigation {
  // safeParse reports failure instead of throwing, so null or a malformed value ends in the
  // defaults for both lists.
  const { success, output } = v.safeParse(navigationSchema, input);
  const { tabs, practiceTabs } = KNOWLEDGE_NAVIGATION_DEFAULTS;
  return {
    tabs: mergeNavigationTabs(tabs, success ? output.tabs : []),
    practiceTabs: mergeNavigationTabs(practiceTabs, success ? output.practiceTabs : []),
  };
}

/** Entries that give an id twice are heard in their order, so the last one decides. */
function mergeNavigationTabs<Id extends string>(
  defaults: readonly NavigationTab<Id>[],
  entries: readonly ({ id: Id } & { [Field in keyof NavigationTab<Id>]?: unknown })[],
): NavigationTab<Id>[] {
  // Starts from the defaults, so no tab can be lost or added. Copying into a fresh object keeps
  // the shared defaults unchanged. An entry with only books and enabled keeps its label and
  // position 30. Equal positions are ordered by id.
  return defaults
    .map((tab) => Object.assign({}, tab, ...entries.filter(({ id }) => id === tab.id)))
    .sort((a, b) => a.position - b.position || (a.id < b.id ? -1 : 1));
}

/** Where a link to a material leads. */
export function materialHomeTab(material: KnowledgeItem): KnowledgeTab {
  // The order settles overlaps: a book first, then a podcast, so a podcast known by its tag goes
  // to podcasts although materials lists it too.
  if (isBookMaterial(material)) return "books";
  if (isPodcastMaterial(material)) return "podcasts";
  return isPracticeMaterial(material) ? "practices" : "materials";
}

const BELONGS: Record<KnowledgeTab, (material: KnowledgeItem) => boolean> = {
  books: isBookMaterial,
  podcasts: isPodcastMaterial,
  practices: isPracticeMaterial,
  materials: isArticleMaterial,
};

/** A material may belong to two tabs. */
export const belongsToKnowledgeTab = (material: KnowledgeItem, tab: KnowledgeTab) =>
  BELONGS[tab](material);
