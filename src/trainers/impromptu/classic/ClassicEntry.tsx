import { BoundText } from "../../../ui/kit/BoundText";
import { PracticeChooser } from "../entry/PracticeChooser";
import type { ImpromptuScreenModel } from "../screen/use-screen";
import { AnalysisCard } from "../settings/AnalysisCard";
import { ClassicSelects } from "../settings/ClassicSelects";
import { SettingsDisclosure } from "../settings/SettingsDisclosure";
import { SettingsFields } from "../settings/SettingsFields";
import { settingsSummary } from "../settings/summary";
import { TopicMachine } from "./TopicMachine";

/** Before a round in the classic layout: what to speak about, and how. */
export function ClassicEntry({ screen }: { screen: ImpromptuScreenModel }) {
  const { isPractice, isSpinning } = screen;
  return (
    <>
      <ClassicSelects screen={screen} />
      {isPractice && !isSpinning && <PracticeChooser screen={screen} />}
      <TopicMachine screen={screen} />
      <AnalysisCard screen={screen} />
      <SettingsDisclosure>
        <SettingsFields screen={screen} />
      </SettingsDisclosure>
      <p className="sv-small">
        <BoundText text={settingsSummary(screen)} />
      </p>
    </>
  );
}
