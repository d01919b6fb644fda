/*
 * Fetches the bundle that the app starts with and turns it into the form the screens use. Web and
 * native sessions ask for it in the same way, but their person and practice are read by different
 * functions; counters and switches then take a common path. Reading the switches also sets state
 * elsewhere, in the host shell, the routing and the launch code. Only a complete bundle seeds the
 * quota cache and is stored for the next start.
 */
import * as v from "valibot";
import { applySmartRouteSwitch } from "../../core/api/route-memory";
import { setAndroidPush, setIosPush, setNotifyPrivacy } from "../../core/host/shell-switches";
import { getStoredAccessToken, storeAccessToken } from "../../core/session/access-token";
import { currentSession, StaleSessionError } from "../../core/session/scope";
import { ask, isNativeSession } from "../endpoint";
import { normalizeTodayPractice, type TodayPractice } from "../practice/practice";
import { asRecord } from "../readers";
import { normalizeUsageCounters, seedQuotaCache, type UsageCounters } from "../trainers/usage";
import { persistBootstrap } from "./bootstrap-stored";
import { type FeatureFlag, type FeatureFlags, SAFE_FEATURE_DEFAULTS } from "./flags";
import {
  setFirstRunRecordClarity,
  setFirstRunWow,
  setImpromptuTaskHint,
  setLaunchHapticSwitch,
} from "./launch-switches";
import { type BootstrapProfile, bootstrapProfileFromMember, memberProfileSchema } from "./member";

/** All that the first screens need, in one answer. */
export interface BootstrapBundle {
  profile: BootstrapProfile & {
    identityProfile?: { id: string; status: string; locale: string };
    isAdmin?: boolean;
    /** An onboarded person is offered the first run once more. */
    firstRunReoffer?: true;
    /**
     * Missing when the server sent no boolean, which is not the same as false.
     */
    analysisDone?: boolean;
    firstAnalysisAt?: string;
  };
  quotas: UsageCounters;
  features: FeatureFlags;
  todayPractice: TodayPractice | null;
}

/** Takes the server's switches, and passes on those that something below the screens waits for. */
export function normalizeFeatureFlags(features: unknown): FeatureFlags {
  const sent = asRecord(asRecord(features).flags);
  const config = asRecord(asRecord(features).config);
  // Gets the raw values, as this switch is not among the flags that are returned.
  applySmartRouteSwitch(sent.smart_route_v1, config.smart_route_v1);

  // A copy, because the loop below writes into it and the defaults are shared with other code.
  const flags = { ...SAFE_FEATURE_DEFAULTS };
  for (const name of Object.keys(flags) as FeatureFlag[]) {
    const value = sent[name];
    // Anything but a boolean leaves the default. Going through the known names instead of the sent
    // ones also keeps unknown switches out.
    if (typeof value === "boolean") flags[name] = value;
  }

  // The setters get the final flags rather than the sent ones, so a missing or malformed switch
  // passes on its default.
  setNotifyPrivacy(flags.notify_privacy_v1);
  setIosPush(flags.ios_push_v1);
  setFirstRunWow(flags.firstrun_wow_v1, config.firstrun_wow_v1);
  setFirstRunRecordClarity(flags.firstrun_record_clarity_v1);
  setAndroidPush(flags.android_push_v1);
  setLaunchHapticSwitch(flags.launch_haptic_v1);
  setImpromptuTaskHint(flags.impromptu_task_hint_v1);
  return { flags, config };
}

/**
 * Throws when the member doesn't fit its schema, which fails the whole bundle. The extra fields
 * are more lenient: a malformed one is left out, and `isAdmin` becomes false unless it is exactly
 * true.
 */
function readWebProfile(value: unknown): BootstrapBundle["profile"] {
  const { isAdmin, firstRunReoffer, analysisDone, firstAnalysisAt } = asRecord(value);
  // `Date.parse` gives NaN for text it can't read. The date is only tested here and kept as the
  // string that was sent.
  const isDate = typeof firstAnalysisAt === "string" && !Number.isNaN(Date.parse(firstAnalysisAt));
  return {
    ...bootstrapProfileFromMember(v.parse(memberProfileSchema, value)),
    isAdmin: isAdmin === true,
    ...(firstRunReoffer === true && { firstRunReoffer }),
    ...(typeof analysisDone === "boolean" && { analysisDone }),
    ...(isDate && { firstAnalysisAt }),
  };
}

/** Today's practice can wait; a broken one must not keep the app from starting. */
function readWebPractice(value: unknown): TodayPractice | null {
  try {
    return value == null ? null : normalizeTodayPractice(value);
  } catch {
    return null;
  }
}

/**
 * The native reader is imported on demand, so a web start doesn't have to load it.
 */
async function readNativeAnswer(answer: unknown) {
  const { memberProfileFromNativeBootstrap, nativeBootstrapSchema } = await import(
    "../native/facade"
  );
  const parsed = v.parse(nativeBootstrapSchema, answer);
  // The request and the import both took time, in which the session may have changed. With no
  // session left the ids differ as well, and the answer is refused.
  if (parsed.me.profile.id !== currentSession()?.accountId) {
    throw new StaleSessionError("boot.account");
  }
  const { todayPractice } = parsed;
  return {
    profile: memberProfileFromNativeBootstrap(parsed),
    todayPractice: todayPractice && normalizeTodayPractice(todayPractice),
  };
}

/**
 * Writes only when no token is stored, so one that is already there is never replaced.
 */
function keepTokenForNextStart(token: string): void {
  if (!getStoredAccessToken()) storeAccessToken(token);
}

/**
 * The order matters. The person is read first, so a wrong one throws before the switches are
 * applied, and the cache and the stored copy are touched only once all parts have been read.
 */
export async function getBootstrap(token: string): Promise<BootstrapBundle> {
  keepTokenForNextStart(token);
  const answer = asRecord(await ask(token, "GET /v1/bootstrap", undefined, { cache: "no-store" }));
  const person = isNativeSession(token)
    ? await readNativeAnswer(answer)
    : { profile: readWebProfile(answer.me), todayPractice: readWebPractice(answer.todayPractice) };
  const bundle: BootstrapBundle = {
    ...person,
    quotas: normalizeUsageCounters(answer.quotas),
    features: normalizeFeatureFlags(answer.features),
  };
  seedQuotaCache(token, bundle.quotas);
  persistBootstrap(token, bundle);
  return bundle;
}

/** The person alone, for a start on which the bundle could not be read. */
export async function getMemberProfile(token: string): Promise<BootstrapProfile> {
  // Takes the whole bundle in a native session, with all that this sets and stores. Other sessions
  // ask for the member alone, so a broken bundle doesn't stand in their way.
  if (isNativeSession(token)) return (await getBootstrap(token)).profile;
  keepTokenForNextStart(token);
  const member = v.parse(memberProfileSchema, await ask(token, "GET /v1/me"));
  return bootstrapProfileFromMember(member);
}
