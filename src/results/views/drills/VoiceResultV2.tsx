import type { VoiceResultProps } from "./props";

export const VoiceResultV2 = (_props: VoiceResultProps) => null;
