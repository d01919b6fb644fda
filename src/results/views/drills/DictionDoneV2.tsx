import type { DictionDoneProps } from "./props";

export const DictionDoneV2 = (_props: DictionDoneProps) => null;
