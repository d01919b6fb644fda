import { ResultV2 } from "../../frame/ResultV2";
import type { CoachCompareProps } from "./props";

export const CoachCompareV2 = ({ hue }: CoachCompareProps) => <ResultV2 hue={hue} />;
