import type { ReactNode } from "react";
import type { HomeModelInput } from "../home-model";
import type { HomeV11Options, PullState } from "../home-props";

/** What the newer home gets on top of what all layouts share. */
export interface HomeV3Props extends HomeModelInput {
  /** Stands at the top, beside the streak. */
  help?: ReactNode;
  /** Support can be talked to in the app. */
  supportChat: boolean;
  /** The title of what support has answered, maybe empty; null while nothing is unread. */
  supportAnswer: string | null;
  pull?: PullState;
  /** Brings the first week, the training of the day and what belongs to them. */
  v11?: HomeV11Options;
}
