import { writeStoredText } from "../../core/storage";

/** Read again by the next start of the page. */
const KEY = "sanvel.resume.recording-cut.v1";

/** The app went to the background while somebody was speaking, and may not come back. */
export const markRecordingCut = (): void => void writeStoredText(KEY, String(Date.now()));

export const clearRecordingCut = (): void => void writeStoredText(KEY, null);
