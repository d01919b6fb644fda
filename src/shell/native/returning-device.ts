import { readStoredText, writeStoredText } from "../../core/storage";
import { clearResumePlace } from "../../ui/resume/resume-place";

const RETURNING_KEY = "sanvel.native.returning";

/** Somebody has been signed in here, and is probably known to the phone still. */
export const isReturningDevice = () => readStoredText(RETURNING_KEY) === "1";
export const markReturningDevice = () => void writeStoredText(RETURNING_KEY, "1");

/** Whoever comes next doesn't find the place of those before. */
export function forgetDeviceSignIn(): void {
  writeStoredText(RETURNING_KEY, null);
  clearResumePlace();
}
