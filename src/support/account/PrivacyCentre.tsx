/*
 * Shows what is stored about a person and offers the export, the clearing of the history and the
 * deletion of the account. The two sections at the top load through a common hook, while export
 * and clearing each have a hook whose state drives both a row and the panel under it. In a web
 * session the export and deletion rows are disabled and carry the app-only hint, but the history
 * can still be cleared.
 */
import { getSpeechDisclosure, listPrivacyConsents } from "../../api/account/privacy";
import { PRIVACY_COPY as COPY } from "../../api/account/privacy-copy";
import { hapticSelection } from "../../core/bridge/haptics";
import { hasWebSessionProvider } from "../../core/host/web-session";
import { forMembers } from "../../shell/guest/guest-sign-in";
import { LayeredArt } from "../../ui/brand/LayeredArt";
import { classNames } from "../../ui/class-names";
import { Chevron } from "../../ui/icons/Chevron";
import { BoundText } from "../../ui/kit/BoundText";
import { Sheet } from "../../ui/sheet/Sheet";
import { ClearHistoryPanel } from "./privacy/ClearHistoryPanel";
import { ExportPanel } from "./privacy/ExportPanel";
import { AiSection, Consents, StoredData } from "./privacy/sections";
import { useDataExport } from "./privacy/use-data-export";
import { useHistoryClearing } from "./privacy/use-history-clearing";
import { usePrivacySectionLoad } from "./privacy/use-privacy-section-load";
import "../../ui/kit/Row.css";
import "./PrivacyCentre.css";

export interface PrivacyCentreProps {
  open: boolean;
  accessToken: string;
  onClose: () => void;
  /** Opens the question, once this sheet has closed. */
  onDeleteAccount?: () => void;
}

/** What is kept about a person, and the ways to take it along or have it deleted. */
export function PrivacyCentre({ open, accessToken, onClose, onDeleteAccount }: PrivacyCentreProps) {
  // The hooks run while the sheet is closed too, so the loads are told about `open` as well.
  const disclosure = usePrivacySectionLoad(open, accessToken, getSpeechDisclosure);
  const consents = usePrivacySectionLoad(open, accessToken, listPrivacyConsents);
  const [exported, requestExport] = useDataExport(accessToken);
  const clearing = useHistoryClearing(accessToken);
  // Text and flag in one: when it isn't null, it replaces the hints of two rows, disables them,
  // and shows the deletion row even without `onDeleteAccount`.
  const appOnlyHint = hasWebSessionProvider() ? COPY.appOnlyHint : null;
  const isExporting = exported.status === "busy";

  function deleteAccount() {
    onClose();
    // Without the callback the row is either missing or disabled, so a press doesn't get this far.
    onDeleteAccount?.();
  }

  return (
    <Sheet open={open} title={COPY.title} height="full" className="sv-privacy" onClose={onClose}>
      <StoredData />
      <AiSection section={disclosure} />
      <Consents section={consents} />
      <h3>{COPY.dataHead}</h3>
      <div className={classNames(!appOnlyHint && "sv-privacy__export")}>
        <PrivacyRow
          art="privacy-export"
          title={COPY.exportTitle}
          hint={appOnlyHint ?? (isExporting ? COPY.exportBusy : COPY.exportHint)}
          disabled={isExporting || appOnlyHint !== null}
          onPress={requestExport}
        />
      </div>
      <ExportPanel state={exported} onExport={requestExport} />
      <PrivacyRow
        title={COPY.clearTitle}
        hint={COPY.clearHint}
        expanded={clearing.isAsking}
        onPress={forMembers(clearing.toggle)}
      />
      <ClearHistoryPanel {...clearing} />
      {(appOnlyHint || onDeleteAccount) && (
        <PrivacyRow
          art="privacy-delete"
          title={COPY.deleteAccount}
          hint={appOnlyHint ?? COPY.deleteAccountHint}
          danger={!appOnlyHint}
          disabled={appOnlyHint !== null}
          onPress={deleteAccount}
        />
      )}
    </Sheet>
  );
}

interface PrivacyRowProps {
  art?: string;
  title: string;
  hint: string;
  danger?: boolean;
  disabled?: boolean;
  /**
   * Left out by rows that unfold nothing; `undefined` then keeps `aria-expanded` off the button.
   */
  expanded?: boolean;
  onPress: () => void;
}

function PrivacyRow({ art, title, hint, danger, disabled, expanded, onPress }: PrivacyRowProps) {
  // A disabled button fires no click, so such a row gives neither the haptic nor the action.
  function press() {
    hapticSelection();
    onPress();
  }
  return (
    <button
      type="button"
      className={classNames("sv-row", danger && "is-danger")}
      disabled={disabled}
      aria-expanded={expanded}
      onClick={press}
    >
      <LayeredArt files={art ? [`/profile/art/${art}.webp`] : []} />
      <span className="sv-row-text">
        <b>{title}</b>
        <small>
          <BoundText text={hint} />
        </small>
      </span>
      {!disabled && <Chevron />}
    </button>
  );
}
