/*
 * Shows where a data export stands and lets the person fetch the file once it is ready.
 * ExportPanel picks a view by the status, and a ready ticket goes to ReadyFile, which chooses
 * between a plain link, the messenger's own download and opening the address outside. Panels
 * scroll themselves into view through bringIntoView, which ClearHistoryPanel uses too.
 */
import { useState } from "react";
import { PRIVACY_COPY as COPY, exportLinkNote } from "../../../api/account/privacy-copy";
import { exportDeliveryMode } from "../../../core/host/file-delivery";
import { getHost } from "../../../core/host/host";
import { getHostKind, runsInNativeShell } from "../../../core/host/kind";
import { messengerWebApp } from "../../../core/host/platform";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { ErrorNotice } from "../../../ui/kit/ErrorNotice";
import type { ExportState, ReadyExport } from "./use-data-export";

export function ExportPanel({ state, onExport }: { state: ExportState; onExport: () => void }) {
  switch (state.status) {
    case "ready":
      return <ReadyFile ticket={state} />;
    case "expired":
      return (
        <div className="sv-privacy__panel" ref={bringIntoView}>
          <p className="sv-small">{COPY.exportExpired}</p>
          <Button size="sm" variant="secondary" onClick={onExport}>
            {COPY.exportAgain}
          </Button>
        </div>
      );
    case "limited":
      return (
        <p className="sv-privacy__panel sv-small" role="alert" ref={bringIntoView}>
          {state.line}
        </p>
      );
    case "error":
      return (
        <div ref={bringIntoView}>
          <ErrorNotice text={COPY.exportError} onRetry={onExport} />
        </div>
      );
    // Idle and busy have no panel here.
    default:
      return null;
  }
}

/** The row that was pressed stays at the sheet's edge, and its answer may lie far below. */
export function bringIntoView(panel: HTMLElement | null): void {
  // React calls a ref with null when the element goes, hence `?.`. The function keeps its identity
  // between renders, so a panel scrolls when it appears and not with each update. "nearest" moves
  // nothing if the panel is already in full view.
  panel?.scrollIntoView({ block: "nearest" });
}

function ReadyFile({ ticket: { url, fileName, expiresAt } }: { ticket: ReadyExport }) {
  const [isCancelled, setCancelled] = useState(false);
  // Undefined outside Telegram, which sends openLink to the host.
  const telegram = getHostKind() === "telegram" ? messengerWebApp() : undefined;
  const mode = exportDeliveryMode({ shell: runsInNativeShell(), telegram });

  function download() {
    // A new try takes away the note about the last cancelled one.
    setCancelled(false);
    if (mode !== "telegram-file") return openLink();
    try {
      // The answer comes later, through the callback: false means the person declined, and the
      // note appears.
      telegram?.downloadFile?.({ url, file_name: fileName }, (accepted) => setCancelled(!accepted));
    } catch {
      // The messenger refuses to download from some addresses that it still opens.
      openLink();
    }
  }

  function openLink() {
    // The messenger's own opener goes first, and the host's serves where there is none.
    if (telegram?.openLink) telegram.openLink(url);
    else getHost().openExternal(url);
  }

  return (
    <div className="sv-privacy__panel is-ready" ref={bringIntoView}>
      <div>
        <b role="status">{COPY.exportReady}</b>
        <p className="sv-small">
          <BoundText text={exportLinkNote(expiresAt)} />
        </p>
      </div>
      {mode === "link" ? (
        <a className="sv-button sv-button-primary sv-button-md" href={url} download={fileName}>
          {COPY.exportDownload}
        </a>
      ) : (
        <Button onClick={download}>{COPY.exportDownload}</Button>
      )}
      {isCancelled && (
        <p className="sv-small" role="status">
          {COPY.exportCancelled}
        </p>
      )}
    </div>
  );
}
