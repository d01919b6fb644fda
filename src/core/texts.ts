/**
 * Holds Russian wording and the setup of the knowledge section's tabs as plain constants, with no
 * logic of their own. The title has no full stop because the joined text below adds it.
 */
export const DAY_LIMIT_TITLE = "На сегодня всё";
export const DAY_LIMIT_NEXT = "Завтра продолжим.";
export const DAY_LIMIT_TEXT = `${DAY_LIMIT_TITLE}. ${DAY_LIMIT_NEXT}`;

/** Somebody new goes on without a connection. */
export const ANSWERS_NOT_SYNCED =
  "Нет связи для синхронизации. Можно начать практику — сохраним ответы позже.";

/** Who signs the AI's answers in support threads. */
export const SUPPORT_ASSISTANT_NAME = "Помощник Sanvel";

interface NavigationTab<Id extends string> {
  id: Id;
  label: string;
  enabled: boolean;
  position: number;
}

export interface KnowledgeNavigationConfig {
  /**
   * The ids are a closed set, so a new tab needs its id added here before the list below compiles.
   */
  tabs: readonly NavigationTab<"materials" | "podcasts" | "books" | "practices">[];
  practiceTabs: readonly NavigationTab<"tongue" | "diction" | "other">[];
  showLegacyFilters: boolean;
}

/**
 * Array order and `position` agree here; keep them so when a tab moves. "practices" is off, and so
 * are all three tabs in `practiceTabs`.
 */
export const KNOWLEDGE_NAVIGATION: KnowledgeNavigationConfig = {
  tabs: [
    { id: "materials", label: "Материалы", enabled: true, position: 10 },
    { id: "podcasts", label: "Подкасты", enabled: true, position: 20 },
    { id: "books", label: "Книги", enabled: true, position: 30 },
    { id: "practices", label: "Упражнения", enabled: false, position: 40 },
  ],
  practiceTabs: [
    { id: "tongue", label: "Скороговорки", enabled: false, position: 10 },
    { id: "diction", label: "Дикция", enabled: false, position: 20 },
    { id: "other", label: "Другое", enabled: false, position: 30 },
  ],
  showLegacyFilters: false,
};
