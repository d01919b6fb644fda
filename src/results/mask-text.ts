import { maskProfanity } from "../voice/marks/profanity";

/** For what people said and what a model quotes of it, where there may be nothing. */
export const maskText = (text: string | null): string | null => text && maskProfanity(text);
