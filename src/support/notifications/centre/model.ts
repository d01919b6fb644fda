/*
 * Sorts notices into categories by their type, works out which category filters to offer, and
 * groups a list by calendar day for display. The functions keep no state and leave the given list
 * as it is. Offering filters and applying them rest on the same category test, so an offered
 * filter matches at least one notice of that list.
 */
import type { NotificationRecord } from "../../../api/account/inbox";
import { clockTimeRu, dateOf, formatRecentDay } from "../../../core/dates-ru";
import { lookupTable } from "../../../core/util/lookup-table";

/**
 * The order here is the order of the filter buttons. The types below are derived from it, so a new
 * category also needs a label.
 */
const CATEGORIES = ["analysis", "support", "courses", "calendar", "achievements", "other"] as const;
export type NotificationCategory = (typeof CATEGORIES)[number];
export type NotificationFilter = NotificationCategory | "all";

export const NOTIFICATION_CATEGORY_LABELS: Record<NotificationFilter, string> = {
  all: "Все",
  analysis: "Разборы",
  support: "Поддержка",
  courses: "Курсы",
  calendar: "Календарь",
  achievements: "Достижения",
  other: "Другое",
};

const CATEGORY_OF_TYPE = lookupTable<NotificationCategory>({
  coach_analysis_ready: "analysis",
  coach_analysis_failed: "analysis",
  ai_training_recommendation: "analysis",
  support_message: "support",
  support_answer: "support",
  curator_answer: "support",
  support_ticket_created: "support",
  course_open: "courses",
  module_open: "courses",
  diploma_application_created: "courses",
  event_changed: "calendar",
  event_cancelled: "calendar",
  achievement: "achievements",
});

/**
 * A type that the table doesn't know, such as `generic`, falls to `other` and so stays in the
 * list.
 */
export const notificationCategory = (type: string): NotificationCategory =>
  CATEGORY_OF_TYPE[type] ?? "other";

/** None while there is nothing to choose between. */
export function notificationFilterGroups(list: NotificationRecord[]): NotificationFilter[] {
  // Categories count, not notices: five notices of type `course_open` make one group and so no
  // filters, while one more of type `achievement` gives `all`, `courses`, `achievements`.
  const groups = CATEGORIES.filter((group) => filterNotifications(list, group).length > 0);
  return groups.length > 1 ? ["all", ...groups] : [];
}

export const filterNotifications = (list: NotificationRecord[], filter: NotificationFilter) =>
  list.filter(({ type }) => filter === "all" || notificationCategory(type) === filter);

export interface NotificationDayGroup {
  key: string;
  label: string;
  items: { item: NotificationRecord; time: string | null }[];
}

/** By the device's days, in the order of the list; those without a date come last. */
export function groupNotificationsByDay(
  list: NotificationRecord[],
  now: Date,
): NotificationDayGroup[] {
  // A Map keeps the order of insertion, so a day stands where its first notice does, and a later
  // notice of that day joins it even when others lie between. Nothing is sorted here.
  const days = new Map<string, NotificationDayGroup>();
  const earlier: NotificationDayGroup = { key: "earlier", label: "Раньше", items: [] };
  for (const item of list) {
    const date = dateOf(item.createdAt);
    if (!date) {
      earlier.items.push({ item, time: null });
      continue;
    }
    const key = dayKey(date);
    const day = days.get(key) ?? { key, label: formatRecentDay(date, now), items: [] };
    day.items.push({ item, time: clockTimeRu(date) });
    days.set(key, day);
  }
  return [...days.values(), earlier].filter(({ items }) => items.length > 0);
}

/**
 * Local getters make the day change at the device's midnight, not at UTC's. The month counts from
 * 0, which does no harm as the key only tells days apart and isn't shown.
 */
const dayKey = (date: Date) => `${date.getFullYear()}-${date.getMonth()}-${date.getDate()}`;
