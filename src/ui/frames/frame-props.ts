import type { ComponentProps, ReactNode } from "react";
import type { TrainerHue } from "../trainer-hue";

/** What the three frames have in common. Whatever else is passed lands on the frame's section. */
export interface FrameProps extends Omit<ComponentProps<"section">, "title"> {
  /** A `FrameBar`. Leave it out under the app's header, and inside `TrainerRoundScreen`. */
  bar?: ReactNode;
  /** Always in view: a large full button, and under it a second one, an `sv-link` or a `<p>`. */
  action?: ReactNode;
  hue?: TrainerHue;
}
