/* Levels and their challenges show nothing yet. */

const Nothing = () => null;

export const LevelCeremonyHost = Nothing;
export const ProfileLevelsBlock = Nothing;
export const TrainerPathSection = Nothing;
export const TrainerLevelTop = Nothing;
export const ChallengeResultHost = Nothing;
export const TrainerChallengeCard = Nothing;
