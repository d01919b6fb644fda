import { useEffect } from "react";
import { reportUnsentPractice } from "../../api/trainers/rounds";
import { dropReportsOfLeaver } from "../../api/trainers/unsent-reports";
import { registerSignOutTask } from "../../core/bridge/sign-out";
import { currentSession } from "../../core/session/scope";
import { onSignInBack } from "../../core/session/sign-in-lapse";
import { onReturn } from "../../core/util/on-return";
import { hasEndedTalks } from "../../trainers/live-talk/live-talk-chunk";
import { dropTakesOfLeaver, keepSendingQueuedTakes } from "../../voice/offline/offline-take-flush";

/**
 * Recordings, reports of rounds and the ends of live talks that wait for a network are sent from any
 * screen. They go with their speaker.
 */
export function useQueuedTakes(): void {
  useEffect(keepSendingQueuedTakes, []);
  useEffect(() => registerSignOutTask(() => dropTakesOfLeaver()), []);
  useEffect(() => registerSignOutTask(dropReportsOfLeaver), []);
  useEffect(keepReportingPractice, []);
}

/** A server that has stumbled tells nobody when it is up again. */
const ASK_EVERY_MS = 300_000;

function keepReportingPractice() {
  const report = () => {
    const session = currentSession();
    if (!session || !navigator.onLine) return;
    reportUnsentPractice(session.accessToken).catch(() => {});
    if (hasEndedTalks()) endTalks(session.accessToken).catch(() => {});
  };
  report();
  const timer = setInterval(report, ASK_EVERY_MS);
  window.addEventListener("online", report);
  const forgetPage = onReturn(report);
  const forgetSignIn = onSignInBack(report);
  return () => {
    clearInterval(timer);
    window.removeEventListener("online", report);
    forgetPage();
    forgetSignIn();
  };
}

async function endTalks(token: string) {
  const { endLeftTalks } = await import("../../trainers/live-talk/ended-talks");
  await endLeftTalks(token);
}
