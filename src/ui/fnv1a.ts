import { asRecord, numberValue } from "../api/readers";
import { clamp } from "../core/util/clamp";

/** 32-bit FNV-1a over UTF-16 code units: for Russian text not the hash of its bytes. */
export function fnv1aHash(text: string): number {
  let hash = 2166136261;
  for (let index = 0; index < text.length; index += 1) {
    hash = Math.imul(hash ^ text.charCodeAt(index), 16777619);
  }
  return hash >>> 0;
}

/** Whether an account is among the given share of all accounts. Each feature draws its own share. */
export const isInRollout = (feature: string, accountId: string, percent: unknown) =>
  fnv1aHash(`${feature}:${accountId}`) % 100 < wholePercent(percent);

/** "b" for the share of new members who get no first run. */
export function firstRunV9Variant(accountId: string, config: unknown): "a" | "b" {
  const { variantBPercent } = asRecord(config);
  return isInRollout("first_run_v9", accountId, variantBPercent) ? "b" : "a";
}

/** 0 for anything that is no number. */
const wholePercent = (value: unknown) => clamp(Math.round(numberValue(value) ?? 0), 0, 100);
