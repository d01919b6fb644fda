/** The small pictures on the actions of entries and results. */
export type EntryActionIconName =
  "spin" | "pick" | "more" | "again" | "new-topic" | "save" | "more-text";
