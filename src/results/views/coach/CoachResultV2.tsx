import { ResultV2 } from "../../frame/ResultV2";
import type { CoachResultProps } from "./props";

export const CoachResultV2 = ({ hue }: CoachResultProps) => <ResultV2 hue={hue} />;
