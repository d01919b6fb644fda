/* The levels' challenges show nothing yet. */

const Nothing = () => null;

export const ChallengeResultHost = Nothing;
export const TrainerChallengeCard = Nothing;
