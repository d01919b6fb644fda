import { runsInNativeShell } from "../../../core/host/kind";
import { accountScopedKey } from "../../../core/session/scope";
import { readStoredText, writeStoredText } from "../../../core/storage";

/** For each account: it counts as a consent, and one person's must not send another's speech. */
const key = () => accountScopedKey("sanvel.mentor.consent.v1");

/** Whether the mentor's notice has to be accepted before the first conversation. */
export const mentorConsentRequired = () => runsInNativeShell();

export const mentorConsentAccepted = () => readStoredText(key()) === "1";

export const recordMentorConsent = (): void => void writeStoredText(key(), "1");
