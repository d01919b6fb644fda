import type { RetellResultProps } from "./props";

export const RetellResultV2 = (_props: RetellResultProps) => null;
