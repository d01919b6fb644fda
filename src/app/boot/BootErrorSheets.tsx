import { HostBack } from "../navigation/HostBack";
import { DailyCap } from "../overlays/Overlays";
import { BugReportSheet } from "../overlays/SupportSheets";

/** What may open over the page that says why nobody could sign in. */
export const BootErrorSheets = () => (
  <>
    <BugReportSheet />
    <DailyCap />
    <HostBack />
  </>
);
