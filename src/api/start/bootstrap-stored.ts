import * as v from "valibot";
import { persistResponseCopy, readPersistedCopy } from "../../core/api/cache";
import { resolveSession } from "../../core/session/scope";
import type { BootstrapBundle } from "./bootstrap";
import { SAFE_FEATURE_DEFAULTS } from "./flags";
import { THEME_PREFERENCES } from "./member";

const STORAGE_KEY = "sanvel.bootstrap.v2";
/** Stands where other copies name a token: this one outlives it. */
const ANY_TOKEN = "local";

const text = v.string();
const number = v.number();

const profileSchema = v.looseObject({
  firstName: v.optional(text),
  photoUrl: v.optional(text),
  onboardingCompleted: v.boolean(),
  onboardingAnswers: v.record(text, v.union([text, v.array(text)])),
  themePreference: v.nullable(v.picklist(THEME_PREFERENCES)),
  createdAt: v.nullable(text),
  identityProfile: v.optional(v.looseObject({ id: text, status: text, locale: text })),
  isAdmin: v.optional(v.boolean()),
  firstRunReoffer: v.optional(v.literal(true)),
  analysisDone: v.optional(v.boolean()),
  firstAnalysisAt: v.optional(text),
});

const counter = v.object({
  allowed: v.boolean(),
  reason: v.picklist(["ok", "free_limit", "hard_cap"]),
  remaining: v.nullable(number),
  used: number,
  limit: v.nullable(number),
  period: v.optional(v.picklist(["lifetime", "day"])),
});

const quotasSchema = v.object({
  counters: v.object({
    tongue: counter,
    spin: counter,
    diagnosis: counter,
    persuasion: counter,
    speech: counter,
    impromptu: counter,
    retell: counter,
  }),
  erudition: v.optional(counter),
  prompterFollow: v.optional(counter),
  today: text,
  openedTongueIds: v.array(text),
  schedule: v.optional(v.record(text, v.array(text))),
});

const featuresSchema = v.object({
  // The version that wrote the copy may have known fewer switches.
  flags: v.pipe(
    v.record(text, v.boolean()),
    v.transform((flags) => ({ ...SAFE_FEATURE_DEFAULTS, ...flags })),
  ),
  config: v.record(text, v.unknown()),
});

const stepSchema = v.object({
  id: text,
  eyebrow: text,
  title: text,
  body: text,
  prompt: text,
  options: v.array(v.object({ id: text, label: text })),
  kind: v.optional(v.picklist(["prompt", "choice", "phrase", "checklist"])),
});

const practiceSchema = v.object({
  sessionId: text,
  title: text,
  focus: text,
  durationMinutes: number,
  currentStep: number,
  completedToday: v.boolean(),
  steps: v.array(stepSchema),
  progress: v.object({
    completed: number,
    total: number,
    streak: number,
    freeMissRemaining: v.optional(number),
  }),
});

/** The bundle as the app holds it, which is not how the server sends it. */
const bundleSchema: v.GenericSchema<unknown, BootstrapBundle> = v.object({
  profile: profileSchema,
  quotas: quotasSchema,
  features: featuresSchema,
  todayPractice: v.nullable(practiceSchema),
});

/** Keeps the bundle for the next start of the same day. */
export function persistBootstrap(token: string, bundle: BootstrapBundle): void {
  resolveSession(token);
  persistResponseCopy(STORAGE_KEY, ANY_TOKEN, bundle);
}

/** Before anybody is signed in, today's copy of any owner will do for the first paint. */
export function peekBootstrapCopy(token: string): BootstrapBundle | null {
  try {
    resolveSession(token);
  } catch {
    // The token's account has left; what lies here is somebody else's.
    return null;
  }
  return readPersistedCopy(STORAGE_KEY, ANY_TOKEN, (stored) => v.parse(bundleSchema, stored));
}
