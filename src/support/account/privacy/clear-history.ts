import { clearAnalysisHistory } from "../../../api/account/privacy";
import { clearHistoryResultText } from "../../../api/account/privacy-copy";
import { dropKeptSpeech, listOnlyCopies } from "../../../core/session/data-owner";
import { holdSession } from "../../../core/session/hold-session";
import { currentSession } from "../../../core/session/scope";
import { dropTakesOfLeaver } from "../../../voice/offline/offline-take-flush";
import { clearPendingSecondAttempt } from "../../../voice/second-attempt/pending-second";

/** What only this device has of somebody's speech, as `listOnlyCopies` says it. */
export function listKeptSpeech(): string {
  const session = currentSession();
  return session ? listOnlyCopies(session, { onlySpeech: true }) : "";
}

/** Has the server and this device forget what was said. Gives what people read then. */
export async function clearHistory(token: string): Promise<string> {
  const sameSession = holdSession(token);
  const cleared = sameSession(await clearAnalysisHistory(token));
  const wasOnDevice = listKeptSpeech() !== "";
  // What still waits to be sent would come back as a new analysis.
  sameSession(await dropTakesOfLeaver({ force: true }));
  const session = currentSession();
  if (session) dropKeptSpeech(session);
  // Home would invite to a second recording of what is gone.
  clearPendingSecondAttempt(token);
  return clearHistoryResultText(cleared, wasOnDevice);
}
