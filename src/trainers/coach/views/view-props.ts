import type { Coach } from "../session/use-coach";

export interface CoachViewProps {
  coach: Coach;
  goBack: () => void;
  openHistory: () => void;
}

/** For the pieces of a view. */
export interface CoachProps {
  coach: Coach;
}
