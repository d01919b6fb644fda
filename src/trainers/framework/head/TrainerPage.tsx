import type { ReactNode } from "react";
import { TRAINER_HUE } from "../../../ui/trainer-hue";
import { EXTRA_TRAINERS, type ExtraTrainerKey } from "../extra-trainers";
import { type QuotaLine, TrainerMiniShell } from "./TrainerMiniShell";
import "./TrainerPage.css";

interface TrainerPageProps {
  trainer: ExtraTrainerKey;
  /** What the trainer's screen was opened with. */
  screen: {
    accessToken: string;
    showHelp?: boolean;
    showInlineBack?: boolean;
    onBack: () => void;
  };
  description?: string | null;
  quota?: QuotaLine | null;
  /** What stands under the head. A frame among them fills the rest. */
  children: ReactNode;
}

/** A page under the trainer's head, where its rounds have no frame of their own. */
export const TrainerPage = ({
  trainer,
  screen,
  description,
  quota,
  children,
}: TrainerPageProps) => (
  <div className="sv-trainer-page" data-hue={TRAINER_HUE[trainer]}>
    <TrainerMiniShell
      trainer={trainer}
      title={EXTRA_TRAINERS[trainer].title}
      description={description}
      quota={quota}
      accessToken={screen.accessToken}
      helpSection={trainer}
      showHelp={screen.showHelp}
      showInlineBack={screen.showInlineBack}
      onBack={screen.onBack}
    />
    {children}
  </div>
);
