/*
 * Keeps one record of where a link should lead, copied into session and local storage. Every
 * access goes through one read that merges both copies with the older single-value keys and writes
 * the result back, so even looking can change storage. Setters and takers change fields on top of
 * that read and write both copies again; a field cleared in just one would be refilled from the
 * other by the next read. A taker reads before it clears, so a target is handed out once.
 */
import {
  readStoredJson,
  readStoredText,
  sessionStorageOrNull,
  writeStoredJson,
  writeStoredText,
} from "./storage";

/**
 * Where a link wanted to lead somebody who first has to sign in or answer questions. It survives a
 * reload and the way through the messenger; the root opens it when the time has come.
 */
export interface PendingIntent {
  pendingScreen: PendingScreen | null;
  courseId: string | null;
  /** A text to read, and the tab of the library that it stands in. */
  leadContentId: string | null;
  leadKnowledgeTab: LeadTab | null;
}

export type PendingScreen = (typeof PENDING_SCREENS)[number];
export type LeadTab = (typeof LEAD_TABS)[number];
export interface LeadContentIntent {
  contentUnitId: string;
  tab: LeadTab;
}

/**
 * The types and the runtime check share these lists: a stored screen that is missing here is read
 * back as null.
 */
const PENDING_SCREENS = ["trainer", "ai_mentor", "situation", "speech", "practice_hub"] as const;
const LEAD_TABS = ["books", "materials"] as const;

const KEY = "sanvel.deeplinkIntent";

/** Earlier versions kept each value by itself. */
const FORMER_SCREEN_KEY = "sanvel.pendingScreen";
const FORMER_COURSE_KEY = "sanvel.openCourseId";
const FORMER_LEAD_KEY = "sanvel.pendingLeadContentId";

/**
 * Merges field by field: course "a" in the session and course "b" with screen "speech" in local
 * storage give course "a" with screen "speech".
 */
export function readPendingIntent(): PendingIntent {
  // Earlier entries win. Former values come last, and this call removes them from storage even
  // when a newer copy overrules them.
  const copies = [
    readStoredJson(KEY, normalize, sessionStorageOrNull()),
    readStoredJson(KEY, normalize),
    takeFormerValues(),
  ];
  const firstOf = <Field extends keyof PendingIntent>(field: Field) =>
    copies.find((copy) => copy[field] !== null)?.[field] ?? null;

  const intent: PendingIntent = {
    pendingScreen: firstOf("pendingScreen"),
    courseId: firstOf("courseId"),
    leadContentId: firstOf("leadContentId"),
    leadKnowledgeTab: firstOf("leadKnowledgeTab"),
  };
  // The former keys are already emptied here, so without this write their targets would be lost to
  // the next read.
  if (Object.values(intent).some(Boolean)) write(intent);
  return intent;
}

function clearPendingIntentFields(fields: readonly (keyof PendingIntent)[]): PendingIntent {
  return change(Object.fromEntries(fields.map((field) => [field, null])));
}

export function hasPendingIntent(): boolean {
  const { pendingScreen, courseId, leadContentId } = readPendingIntent();
  return Boolean(pendingScreen || courseId || leadContentId);
}

export const setPendingScreen = (pendingScreen: PendingScreen) => void change({ pendingScreen });

export function takePendingScreen(): PendingScreen | null {
  const { pendingScreen } = readPendingIntent();
  clearPendingIntentFields(["pendingScreen"]);
  return pendingScreen;
}

export const setPendingCourseId = (courseId: string) => void change({ courseId });

export function takePendingCourseId(): string | null {
  const { courseId } = readPendingIntent();
  clearPendingIntentFields(["courseId"]);
  return courseId;
}

export const setLeadContentIntent = (leadContentId: string, leadKnowledgeTab: LeadTab) =>
  void change({ leadContentId, leadKnowledgeTab });

export function peekLeadContentIntent(): LeadContentIntent | null {
  const { leadContentId, leadKnowledgeTab } = readPendingIntent();
  if (!leadContentId) return null;
  return { contentUnitId: leadContentId, tab: leadKnowledgeTab ?? "materials" };
}

function takeLeadContentIntent(): LeadContentIntent | null {
  const lead = peekLeadContentIntent();
  // Both go together: a tab left alone would still make write keep the record.
  clearPendingIntentFields(["leadContentId", "leadKnowledgeTab"]);
  return lead;
}

export type NextIntent =
  ({ kind: "lead" } & LeadContentIntent) | { kind: "course"; courseId: string } | { kind: "none" };

/** One target at a time: a text to read goes before a course. */
export function takeNextPendingIntent(): NextIntent {
  // Returning early leaves the course stored for the next call. A pending screen isn't handed out
  // here; it waits for takePendingScreen.
  const lead = takeLeadContentIntent();
  if (lead) return { kind: "lead", ...lead };
  const courseId = takePendingCourseId();
  return courseId ? { kind: "course", courseId } : { kind: "none" };
}

function change(fields: Partial<PendingIntent>): PendingIntent {
  const intent = { ...readPendingIntent(), ...fields };
  write(intent);
  return intent;
}

/** In both storages: the messenger drops one or the other when it closes the app. */
function write(intent: PendingIntent) {
  const kept = Object.values(intent).some(Boolean) ? intent : null;
  writeStoredJson(KEY, kept, sessionStorageOrNull());
  writeStoredJson(KEY, kept);
}

function normalize(value: unknown): PendingIntent {
  // Anything but an object, null included, becomes an empty record, so taking fields out of it
  // can't throw.
  const record = (typeof value === "object" && value) || {};
  const { pendingScreen, courseId, leadContentId, leadKnowledgeTab } = record as PendingIntent;
  return {
    pendingScreen: PENDING_SCREENS.find((screen) => screen === pendingScreen) ?? null,
    courseId: textOrNull(courseId),
    leadContentId: textOrNull(leadContentId),
    leadKnowledgeTab: LEAD_TABS.find((tab) => tab === leadKnowledgeTab) ?? null,
  };
}

function takeFormerValues(): PendingIntent {
  const session = sessionStorageOrNull();
  const former = normalize({
    pendingScreen: readStoredText(FORMER_SCREEN_KEY),
    courseId: readStoredText(FORMER_COURSE_KEY, session),
    leadContentId: readStoredText(FORMER_LEAD_KEY, session),
  });
  // Only values that normalize accepted are removed; an unknown screen such as "home" stays where
  // it is.
  if (former.pendingScreen) writeStoredText(FORMER_SCREEN_KEY, null);
  if (former.courseId) writeStoredText(FORMER_COURSE_KEY, null, session);
  if (former.leadContentId) writeStoredText(FORMER_LEAD_KEY, null, session);
  return former;
}

const textOrNull = (value: unknown) => (typeof value === "string" && value ? value : null);
