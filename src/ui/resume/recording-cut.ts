import { writeStoredText } from "../../core/storage";

/** Read again by the next start of the page. */
export const RECORDING_CUT_KEY = "sanvel.resume.recording-cut.v1";

/** The app went to the background while somebody was speaking, and may not come back. */
export const markRecordingCut = (): void =>
  void writeStoredText(RECORDING_CUT_KEY, String(Date.now()));

export const clearRecordingCut = (): void => void writeStoredText(RECORDING_CUT_KEY, null);
