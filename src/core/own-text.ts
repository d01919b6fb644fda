/** How long a speech may be that someone brings along to read aloud. */
const OWN_TEXT_READING_WPM = 140;
/** `support.json` names it too. */
const OWN_TEXT_MAX_READING_SEC = 600;
export const OWN_TEXT_MAX_MINUTES = OWN_TEXT_MAX_READING_SEC / 60;
export const OWN_TEXT_MAX_WORDS = OWN_TEXT_MAX_MINUTES * OWN_TEXT_READING_WPM;
export const OWN_TEXT_MAX_CHARS = 16_000;

export const countOwnTextWords = (text: string) => text.match(/\S+/gu)?.length ?? 0;

export const ownTextReadingSeconds = (words: number) =>
  Math.round((words / OWN_TEXT_READING_WPM) * 60);

export const isOwnTextTooLong = (text: string) =>
  text.length > OWN_TEXT_MAX_CHARS || countOwnTextWords(text) > OWN_TEXT_MAX_WORDS;
