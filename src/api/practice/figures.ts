import { invalidateCache } from "../../core/api/cache";
import { practiceProgressCacheKey, profileStatsCacheKey } from "../keys";

/** After a practice: home, the practice tab and the profile count the same days. */
export function dropPracticeFigures(token: string): void {
  invalidateCache(practiceProgressCacheKey(token));
  invalidateCache(profileStatsCacheKey(token));
}
