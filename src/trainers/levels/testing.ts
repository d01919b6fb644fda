import { parseTrainerLevelRow } from "./api";

/** The impromptu trainer at its second level, as the server tells of it. */
export const SECOND_LEVEL = {
  trainer: "trainer",
  title: "Экспромт",
  level: 2,
  tier: "Уверенно",
  progress: 0.6,
  next: { level: 3, tier: "Свободно" },
};

export const levelRow = (changes: object = {}, rulesVersion = 3) =>
  parseTrainerLevelRow({ ...SECOND_LEVEL, ...changes }, rulesVersion);
