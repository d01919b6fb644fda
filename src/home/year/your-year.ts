import { ask } from "../../api/endpoint";
import { asRecord } from "../../api/readers";
import { ApiRequestError } from "../../core/api/errors";
import type { YourYearView } from "../../trainers/league/your-year";

const KEPT_MS = 5 * 60 * 1000;

let kept: { token: string; at: number; view: YourYearView } | null = null;
let request: { token: string; view: Promise<YourYearView> } | null = null;

/** Only an active year has something to show; of the others nothing is asked. */
function readYourYear(payload: unknown): YourYearView {
  const { status, month, season, year, seasons, periodLabel } = asRecord(payload);
  const isObject = (value: unknown) =>
    typeof value === "object" && value !== null && !Array.isArray(value);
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

export const cachedYourYear = (token: string): YourYearView | null =>
  kept?.token === token && Date.now() - kept.at < KEPT_MS ? kept.view : null;

/** Those who ask together share one call. */
export async function getYourYear(token: string): Promise<YourYearView> {
  const known = cachedYourYear(token);
  if (known) return known;
  if (request?.token === token) return request.view;
  const own = { token, view: loadYourYear(token) };
  request = own;
  try {
    return await own.view;
  } finally {
    if (request === own) request = null;
  }
}

async function loadYourYear(token: string): Promise<YourYearView> {
  const view = readYourYear(await ask(token, "GET /v1/me/your-year"));
  kept = { token, at: Date.now(), view };
  return view;
}
