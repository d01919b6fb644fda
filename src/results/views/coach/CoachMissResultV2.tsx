import { ResultV2 } from "../../frame/ResultV2";
import type { CoachMissProps } from "./props";

export const CoachMissResultV2 = ({ hue }: CoachMissProps) => <ResultV2 hue={hue} />;
