/** The section whose help the header offers, in the phone shell; null when the screen shows its own. */
export const useHeaderHelp = (): string | null => null;
