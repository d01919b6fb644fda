import { readStoredText, sessionStorageOrNull, writeStoredText } from "../../core/storage";

/* What the survey remembers of this launch of the app, over reloads of the page. */

const LAUNCH_ID = "sanvel.appSurvey.launchId";
const COURSE_RATED = "sanvel.appSurvey.courseRated";

export function readLaunchId(): string {
  const known = readStoredText(LAUNCH_ID, sessionStorageOrNull());
  if (known) return known;
  const random = [...crypto.getRandomValues(new Uint8Array(8))];
  const id = `l${Date.now().toString(36)}${random.map((byte) => (byte % 36).toString(36)).join("")}`;
  writeStoredText(LAUNCH_ID, id, sessionStorageOrNull());
  return id;
}

/** One question about stars is enough for a launch. */
export const markCourseRatedThisLaunch = (): void =>
  void writeStoredText(COURSE_RATED, "1", sessionStorageOrNull());

export const courseRatedThisLaunch = (): boolean =>
  readStoredText(COURSE_RATED, sessionStorageOrNull()) === "1";
