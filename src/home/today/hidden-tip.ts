import { asRecord, numberValue, stringValue } from "../../api/readers";
import { DAY_MS } from "../../core/app-day";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import { subjectKey } from "../../core/token-subject";
import type { WeakestCriterion } from "../../practice/history/weakest-criterion";
import { SUGGESTED_TRAINER_KEY } from "../suggested-trainer";
import type { TodayView } from "./view";

/* A tip that somebody doesn't want to see. There is one at a time: the next one brings it back. */

export const DISMISS_TIP_COPY = {
  label: "Скрыть",
  action: "Не показывать этот совет",
  toast: "Совет скрыт",
} as const;

const KEY = "sanvel.home.dismissedTip.v1";
const VALID_MS = 14 * DAY_MS;

export const weakestTipKey = ({ criterion }: Pick<WeakestCriterion, "criterion">) =>
  `weakest:${criterion}`;

/** What hiding the tip of this view would hide; null when there is none in it. */
export function dismissableTipKey(
  { kind, action }: TodayView,
  weakest: WeakestCriterion | null,
  dismissed: string | null = null,
): string | null {
  if (kind !== "next" || action.kind !== "trainer") return null;
  if (weakest && SUGGESTED_TRAINER_KEY[weakest.trainerId] === action.trainer) {
    const key = weakestTipKey(weakest);
    if (key !== dismissed) return key;
  }
  return `goal:${action.trainer}`;
}

export function readDismissedTip(token: string, now = Date.now()): string | null {
  const { key, savedAt } = readStoredJson(subjectKey(KEY, token), asRecord);
  const isValid = now - (numberValue(savedAt) ?? Number.NaN) <= VALID_MS;
  return isValid ? (stringValue(key) ?? null) : null;
}

/** Null shows it again. */
export const writeDismissedTip = (token: string, key: string | null, now = Date.now()) =>
  writeStoredJson(subjectKey(KEY, token), key && { key, savedAt: now });
