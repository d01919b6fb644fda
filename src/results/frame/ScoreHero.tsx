export interface ScoreHeroProps {
  /** Overall, from 0 to 100. */
  score: number;
  /** What went well; classic layout only. */
  got?: string | null;
  /** A small line about the take. */
  meta?: string | null;
  /** The first attempt's overall score. */
  before?: number | null;
  animate?: boolean;
}

/** Where somebody stands: a ring with the score and what it means. */
export function ScoreHero({ score }: ScoreHeroProps) {
  return <b>{score}</b>;
}
