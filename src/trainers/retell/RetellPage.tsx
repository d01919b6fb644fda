/*
 * Puts the small trainer head above the children it is given, on a page in the retelling's hue.
 * The token, the help and back flags and the back handler come from the screen props, while the
 * caller may add a description and a quota line or leave them out.
 */
import type { ReactNode } from "react";
import { type QuotaLine, TrainerMiniShell } from "../framework/head/TrainerMiniShell";
import { TrainerPage } from "../framework/head/TrainerPage";
import { RETELL_TITLE } from "./retell-copy";
import type { RetellScreenProps } from "./retell-props";

interface RetellPageProps {
  screen: RetellScreenProps;
  description?: string;
  quota?: QuotaLine | null;
  children: ReactNode;
}

/** A page under the trainer's head, where rounds have no frame of their own. */
export const RetellPage = ({ screen, description, quota, children }: RetellPageProps) => (
  <TrainerPage hue="retell">
    <TrainerMiniShell
      trainer="retell"
      title={RETELL_TITLE}
      description={description}
      quota={quota}
      accessToken={screen.accessToken}
      helpSection="retell"
      showHelp={screen.showHelp}
      showInlineBack={screen.showInlineBack}
      onBack={screen.onBack}
    />
    {children}
  </TrainerPage>
);
