import { NAME_MAX_LENGTH } from "../../api/text-limits";

/** For an input that asks what to call somebody. */
export const NAME_FIELD = {
  type: "text",
  autoComplete: "given-name",
  autoCapitalize: "words",
  autoCorrect: "off",
  spellCheck: false,
  enterKeyHint: "done",
  maxLength: NAME_MAX_LENGTH,
} as const;
