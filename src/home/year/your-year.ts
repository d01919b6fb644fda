/*
 * Loads the signed-in person's year and keeps it for five minutes. Each loaded payload passes
 * through readYourYear, so a malformed one ends in an error instead of reaching the slides.
 * Callers either ask for the year with getYourYear or look at what is held with cachedYourYear.
 */
import { ask, cachedRead } from "../../api/endpoint";
import { yourYearCacheKey } from "../../api/keys";
import { asRecord } from "../../api/readers";
import { ApiRequestError } from "../../core/api/errors";
import type { YourYearView } from "../../trainers/league/your-year";

/** Only an active year has something to show; of the others nothing is asked. */
function readYourYear(payload: unknown): YourYearView {
  const { status, month, season, year, seasons, periodLabel } = asRecord(payload);
  // typeof also says "object" for null and arrays, so both are ruled out by hand.
  const isObject = (value: unknown) =>
    typeof value === "object" && value !== null && !Array.isArray(value);
  // "empty" and "locked" pass on status alone; any status not named here is refused. For an active
  // year only the outer shape is checked, not the numbers inside.
  const isWhole =
    status === "empty" ||
    status === "locked" ||
    (status === "active" &&
      [month, season, year].every(isObject) &&
      Array.isArray(seasons) &&
      typeof periodLabel === "string");
  if (isWhole) return payload as YourYearView;
  throw new ApiRequestError(502, "Unexpected your-year payload", "YOUR_YEAR_SHAPE");
}

const year = cachedRead({
  key: yourYearCacheKey,
  load: async (token) => readYourYear(await ask(token, "GET /v1/me/your-year")),
  ttlMs: 5 * 60_000,
});
export const getYourYear = year.get;
export const cachedYourYear = year.peek;
