/*
 * Fetches calendar events, trainer topics, favourite words and legal documents, and signs somebody
 * up for an event. The lists take one path: the JSON comes in, `items` is picked out, and a reader
 * turns each entry into a full object or into nothing, so a broken entry costs only itself. Topics
 * alone are cached; the other lists are asked for anew with each call.
 */
import { request } from "../../core/api/request";
import { ask, cachedRead, send } from "../endpoint";
import { trainerTopicsCacheKey } from "../keys";
import { asRecord, listOf, numberValue, oneOf, stringValue } from "../readers";
import { readWordOfDay, type WordOfDay } from "./home";

/** Something on a day: a live lesson, or lessons that open. */
export interface CalendarEvent {
  id: string;
  title: string;
  startsAt: string;
  type: string;
  description: string | null;
  endsAt: string | null;
  courseId: string | null;
  courseTitle: string | null;
  cohortNumber: number | null;
  meetUrl: string | null;
  /** The link to the meeting comes closer to its start. */
  meetLocked: boolean;
  /**
   * True only when the server says exactly `true`; a missing value counts as false.
   */
  registered: boolean;
  visibility: string;
  /**
   * Present only on a release of lessons, together with `moduleId`. On other events both keys are
   * absent, not null.
   */
  source?: "module_release";
  moduleId?: string | null;
}

function readEvent(value: unknown): CalendarEvent | undefined {
  const event = asRecord(value);
  const text = (name: string) => stringValue(event[name]) ?? null;
  const id = stringValue(event.id);
  const title = stringValue(event.title);
  const startsAt = stringValue(event.startsAt);
  // These three have no fallback, so an event without one of them is dropped whole. The other
  // fields make do with null, false or a default.
  if (!id || !title || !startsAt) return undefined;
  return {
    id,
    title,
    startsAt,
    type: text("type") ?? "webinar",
    description: text("description"),
    endsAt: text("endsAt"),
    courseId: text("courseId"),
    courseTitle: text("courseTitle"),
    cohortNumber: numberValue(event.cohortNumber) ?? null,
    meetUrl: text("meetUrl"),
    meetLocked: event.meetLocked === true,
    registered: event.registered === true,
    visibility: text("visibility") ?? "all",
    ...(event.source === "module_release" && {
      source: event.source,
      moduleId: text("moduleId"),
    }),
  };
}

/** The query of those that are given: "?from=…", or nothing. */
function queryOf(values: Record<string, string | undefined>): string {
  // Leaves out undefined and empty values alike: `{ from: "", to: "5" }` gives "?to=5", and `{}`
  // gives an empty string without a lone question mark.
  const given = Object.entries(values).filter((entry): entry is [string, string] => !!entry[1]);
  // `URLSearchParams` also escapes the values, so the "+" of a time zone isn't read as a space.
  return given.length > 0 ? `?${new URLSearchParams(given)}` : "";
}

export async function listCalendarEvents(
  token: string,
  { from, to }: { from?: string; to?: string } = {},
): Promise<CalendarEvent[]> {
  const { items } = asRecord(await ask(token, `GET /v1/calendar${queryOf({ from, to })}`));
  return listOf(items, readEvent);
}

/**
 * Events that a screen already holds keep their old `registered`; `listCalendarEvents` has to be
 * called again to see the new one.
 */
export async function registerCalendarEvent(token: string, eventId: string): Promise<void> {
  await send(token, `POST /v1/calendar/${encodeURIComponent(eventId)}/register`, {});
}

/**
 * Serves both as the check at run time and as the source of the `mode` type, so a mode added here
 * is let through for topics and categories at once.
 */
const TOPIC_MODES = ["cuff", "research"] as const;

/** What to speak about: off the cuff, or after a look at the facts. */
export interface TrainerTopic {
  id: string;
  title: string;
  categoryId: string;
  mode: (typeof TOPIC_MODES)[number];
}

export type TrainerTopicCategory = Pick<TrainerTopic, "id" | "mode"> & { label: string };

export interface TrainerTopics {
  items: TrainerTopic[];
  categories: TrainerTopicCategory[];
}

/**
 * Kept for the default 90 seconds of `cachedRead`. Callers share one object in that time, so
 * nobody may sort or change its lists in place.
 */
const topics = cachedRead({
  key: trainerTopicsCacheKey,
  load: async (token): Promise<TrainerTopics> => {
    const { items, categories } = asRecord(await ask(token, "GET /v1/trainer/topics"));
    return {
      items: listOf(items, (value) => {
        const topic = asRecord(value);
        const id = stringValue(topic.id);
        const title = stringValue(topic.title);
        const categoryId = stringValue(topic.categoryId);
        const mode = oneOf(topic.mode, TOPIC_MODES);
        // Gives the finished topic, or the first value that is missing, which `listOf` drops. The
        // category isn't looked up: a topic can name one that is not in `categories`.
        return id && title && categoryId && mode && { id, title, categoryId, mode };
      }),
      categories: listOf(categories, (value) => {
        const category = asRecord(value);
        const id = stringValue(category.id);
        const label = stringValue(category.label);
        const mode = oneOf(category.mode, TOPIC_MODES);
        return id && label && mode && { id, label, mode };
      }),
    };
  },
});
export const getTrainerTopics = (token: string): Promise<TrainerTopics> => topics.get(token);

/** The words of the day that somebody marked with a heart. */
export async function listWordOfDayFavorites(token: string): Promise<WordOfDay[]> {
  // A word without a usage hint stays in this list, with an empty hint, though `getWordOfDayToday`
  // would give null for it.
  const { items } = asRecord(await ask(token, "GET /v1/word-of-day/favorites"));
  return listOf(items, readWordOfDay);
}

/** The terms, what happens to personal data, and their like. */
export interface LegalDocument {
  id: string;
  documentType: string;
  title: string;
  body: string;
  locale: string;
  version: string;
  publishedAt: string | null;
  /**
   * Empty when the server gives none, whereas `publishedAt` is null then. `Date.parse` makes NaN
   * of an empty string.
   */
  updatedAt: string;
}

/** Open to everybody, so it needs no token. */
export async function listLegalDocuments({
  locale,
  documentType,
}: {
  locale?: string;
  documentType?: string;
} = {}): Promise<LegalDocument[]> {
  const path = `/v1/legal${queryOf({ locale, documentType })}`;
  // Goes to `request` directly, because `ask` wants a token. The check for web pages in `send` is
  // passed by as well, so such a page fails one line later, when it is parsed as JSON.
  const answer = await request(path, {}, null, { silent: true });
  const { items } = asRecord(await answer.json());
  return listOf(items, (value) => {
    const document = asRecord(value);
    const id = stringValue(document.id);
    const type = stringValue(document.documentType);
    const title = stringValue(document.title);
    const body = stringValue(document.body);
    return (
      id &&
      type &&
      title &&
      body && {
        id,
        documentType: type,
        title,
        body,
        locale: stringValue(document.locale) ?? "ru",
        version: stringValue(document.version) ?? "",
        publishedAt: stringValue(document.publishedAt) ?? null,
        updatedAt: stringValue(document.updatedAt) ?? "",
      }
    );
  });
}
