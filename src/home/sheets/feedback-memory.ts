import { dismissFeedbackPrompt } from "../../api/late";
import { DAY_MS } from "../../core/app-day";
import { readStoredText, writeStoredText } from "../../core/storage";

const SNOOZE_KEY = "sanvel.feedback.snoozeUntil";
const SUBMITTED_KEY = "sanvel.feedback.submitted";
const SNOOZE_MS = 30 * DAY_MS;

/* Kept by the device, until another account's data takes its place. */

export const feedbackPromptSnoozed = (): boolean => Number(readStoredText(SNOOZE_KEY)) > Date.now();
export const feedbackSubmitted = (): boolean => readStoredText(SUBMITTED_KEY) === "1";

export const markFeedbackSubmitted = (): void => void writeStoredText(SUBMITTED_KEY, "1");

/** Not for a month. The server hears of it too, for the other devices. */
export function snoozeFeedbackPrompt(token: string): void {
  writeStoredText(SNOOZE_KEY, String(Date.now() + SNOOZE_MS));
  void dismissFeedbackPrompt(token).catch(() => {});
}
