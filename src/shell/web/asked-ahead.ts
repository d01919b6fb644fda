import { withDeadline } from "../../core/api/wall-clock";

/** What the page has asked the site before the app had come. Each answer is taken once. */
interface AskedAhead {
  options?: Promise<Response>;
  /** Null when it was another tab's turn to ask. */
  refresh?: Promise<{ answer: Promise<Response> } | null>;
  /** The server has just said so, though the device is new to them. */
  isSignedIn?: true;
}

declare global {
  interface Window {
    __sanvelAsked?: AskedAhead;
  }
}

export const isKnownToSite = () => window.__sanvelAsked?.isSignedIn === true;

export function takeAhead<Call extends "options" | "refresh">(call: Call): AskedAhead[Call] {
  const asked = globalThis.window?.__sanvelAsked;
  const answer = asked?.[call];
  delete asked?.[call];
  return answer;
}

/** One that hangs counts as lost, as it does for a call of the app's own. */
export async function answerInTime(answer: Promise<Response>, timeoutMs: number) {
  const outcome = await withDeadline(answer, Date.now() + timeoutMs);
  if (outcome.timedOut) throw new Error("The site doesn't answer.");
  return outcome.value;
}
