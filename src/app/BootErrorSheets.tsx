import { HostBack } from "./HostBack";
import { DailyCap } from "./Overlays";
import { BugReportSheet } from "./SupportSheets";

/** What may open over the page that says why nobody could sign in. */
export const BootErrorSheets = () => (
  <>
    <BugReportSheet />
    <DailyCap />
    <HostBack />
  </>
);
