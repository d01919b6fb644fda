/* One piece of late code: what the ports of the entries and of the app get. */

export { ChallengeResultHost } from "./result/ChallengeResultHost";
export { TrainerChallengeCard } from "./TrainerChallengeCard";
