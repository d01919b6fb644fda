import { type TargetBand, targetBand } from "../../voice/criteria";

const LABELS: Readonly<Record<TargetBand, string>> = {
  in: "Хорошо",
  near: "Почти у цели",
  low: "Есть куда расти",
};

export const resultBandKey: (score: number) => TargetBand = targetBand;
export const resultBandLabel = (score: number) => LABELS[targetBand(score)];
