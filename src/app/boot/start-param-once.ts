import { parseSupportStartParam } from "../../core/start-param";
import { readStoredText, sessionStorageOrNull, writeStoredText } from "../../core/storage";
import { startParamScreen } from "../../ui/first-run-routing";

/*
 * The messenger hands over the same start parameter each time the page loads. It leads to its screen
 * once; after a reload the person stays where reloading brings them.
 */

const SCREEN_KEY = "sanvel.handledStartParam";
const SUPPORT_KEY = "sanvel.handledSupportStartParam";

type StartParam = string | null | undefined;

/** Links to one particular thing always open it. */
const ALWAYS_OPENED = /^(lead_|trainer__|situation__)/;

function startParamNeedsOnce(param: StartParam): param is string {
  const screen = startParamScreen(param);
  return (
    Boolean(param && screen) &&
    screen !== "welcome" &&
    screen !== "quiz" &&
    !ALWAYS_OPENED.test(param as string)
  );
}

const wasHandled = (key: string, param: string) =>
  readStoredText(key, sessionStorageOrNull()) === param;

export const shouldHandleStartParam = (param: StartParam): boolean =>
  !startParamNeedsOnce(param) || !wasHandled(SCREEN_KEY, param);

export function markStartParamHandled(param: StartParam): void {
  if (startParamNeedsOnce(param)) writeStoredText(SCREEN_KEY, param, sessionStorageOrNull());
}

export const shouldHandleSupportStartParam = (param: StartParam): boolean =>
  Boolean(param) &&
  (Boolean(parseSupportStartParam(param)?.ticketId) || !wasHandled(SUPPORT_KEY, param as string));

export function markSupportStartParamHandled(param: StartParam): void {
  if (param) writeStoredText(SUPPORT_KEY, param, sessionStorageOrNull());
}

const OWN_PRACTICE = /^my_practice__([\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12})$/i;

export const myPracticeRunFromStartParam = (param: StartParam): string | null =>
  OWN_PRACTICE.exec(param ?? "")?.[1]?.toLowerCase() ?? null;

export const isWeekStepStartParam = (param: StartParam): boolean =>
  param === "week_step" || Boolean(param?.startsWith("week_step__"));
