/** People only hear of levels where they have one. */
export const withLevelNote = (intro: string, note: string, levelsKnown: boolean): string =>
  levelsKnown ? `${intro} ${note}` : intro;
