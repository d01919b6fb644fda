import type { SynonymResultProps } from "./props";

export const SynonymResultV2 = (_props: SynonymResultProps) => null;
