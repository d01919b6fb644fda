import type { SpeechDoneProps } from "./props";

export const SpeechDoneV2 = (_props: SpeechDoneProps) => null;
