import type { ReactNode } from "react";
import { classNames } from "../../../ui/class-names";
import type { TrainerHue } from "../../../ui/trainer-hue";
import "./TrainerPage.css";

interface TrainerPageProps {
  hue: TrainerHue;
  className?: string;
  /** A `TrainerMiniShell`, and what stands under it. A frame among them fills the rest. */
  children: ReactNode;
}

/** A trainer's page where its round has no frame of its own. */
export const TrainerPage = ({ hue, className, children }: TrainerPageProps) => (
  <div className={classNames("sv-trainer-page", className)} data-hue={hue}>
    {children}
  </div>
);
