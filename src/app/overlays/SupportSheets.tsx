import { useMemo, useRef, useState } from "react";
import { createSupportTicket } from "../../api/account/inbox";
import { stringValue } from "../../api/readers";
import { createKeptDraft } from "../../core/session/kept-draft";
import { currentSession } from "../../core/session/scope";
import { useGuestMode } from "../../core/session/use-guest-mode";
import { reportUserProblem } from "../../core/telemetry/issues";
import type { SupportSheetProps } from "../../support/tickets/SupportSheet";
import { bugReportQueued } from "../../support/tickets/support-sheet-copy";
import { enqueueToast } from "../../ui/toast/toast-queue";
import { openSupportRoute } from "../navigation/navigation";
import { useField } from "../root/fields";
import { useRoot } from "../root/root";
import { loadSupportUpload, SupportSheet } from "../screens/lazy-screens";
import { sendBugReport } from "./send-bug-report";

type Send = SupportSheetProps["onSubmit"];

const uploadFor = (token: string) => async (picture: File) =>
  (await loadSupportUpload()).uploadSupportScreenshot(token, picture);

/** What couldn't be sent: it is there again when the sheet next opens. */
const unsentReport = createKeptDraft("bug", stringValue);
const unsentMessage = createKeptDraft("support", stringValue);

const useUnsent = (unsent: typeof unsentReport, isOpen: boolean) =>
  useMemo(() => (isOpen && unsent.load()) || undefined, [unsent, isOpen]);

/** One message at a time: a second press while the first is on its way gets no answer. */
function useSending(unsent: typeof unsentReport, send: Send) {
  const [submitting, setSubmitting] = useState(false);
  const isSending = useRef(false);

  const onSubmit: Send = async (kind, text, assetId) => {
    if (isSending.current) return null;
    isSending.current = true;
    setSubmitting(true);
    const author = currentSession()?.epoch;
    try {
      const result = await send(kind, text, assetId);
      const isAuthorHere = currentSession()?.epoch === author;
      if (isAuthorHere) unsent.save(result?.status === "failed" ? text : null);
      return result;
    } finally {
      isSending.current = false;
      setSubmitting(false);
    }
  };
  return { submitting, onSubmit, onEdited: (text: string | null) => void unsent.save(text) };
}

/** The code of a sheet comes when it first opens. */
function OnceOpened(sheet: SupportSheetProps) {
  const [wasOpened, setOpened] = useState(sheet.open);
  if (sheet.open && !wasOpened) setOpened(true);
  return wasOpened && <SupportSheet {...sheet} />;
}

/** Reachable from every screen, and from the page that says why nobody could sign in. */
export function BugReportSheet() {
  const root = useRoot();
  const screen = useField(root.sheets, "bugScreen");
  const token = useField(root.boot, "session")?.accessToken;
  const isGuest = useGuestMode();
  const hasSupportScreen = useField(root.data, "flags").support_chat;
  /** A second try is not a second problem. */
  const lastReported = useRef("");
  const close = () => root.sheets.set({ bugScreen: null });
  const isOpen = screen !== null;
  const unsent = useUnsent(unsentReport, isOpen);

  const sending = useSending(unsentReport, async (_, message, attachmentAssetId) => {
    const report = { screen: screen ?? "unknown", message, attachmentAssetId };
    if (message !== lastReported.current) reportUserProblem(report);
    lastReported.current = message;
    const result = await sendBugReport(token, report);
    if (result.status === "sent") lastReported.current = "";
    return result;
  });

  return (
    <OnceOpened
      variant="bug"
      open={isOpen}
      initialMessage={unsent}
      chatEnabled={hasSupportScreen}
      hint={token && !isGuest ? undefined : bugReportQueued()}
      onUploadScreenshot={token && !isGuest ? uploadFor(token) : undefined}
      onClose={close}
      onOpenThread={(ticketId) => {
        close();
        openSupportRoute(root, { view: "thread", ticketId });
      }}
      {...sending}
    />
  );
}

/** The short way to write to support, as long as support has no screen of its own. */
export function SupportFormSheet({ token }: { token: string }) {
  const root = useRoot();
  const { open, kind } = useField(root.sheets, "supportSheet");
  const close = () => root.sheets.set({ supportSheet: { open: false, kind } });
  const unsent = useUnsent(unsentMessage, open);

  const sending = useSending(unsentMessage, async (chosenKind, message, attachmentAssetId) => {
    try {
      const ticket = { kind: chosenKind, message, ...(attachmentAssetId && { attachmentAssetId }) };
      const { ticketId } = await createSupportTicket(token, ticket);
      close();
      return { status: "sent", ticketId };
    } catch {
      enqueueToast({ message: "Не удалось отправить обращение", tone: "error" });
      return { status: "failed" };
    }
  });

  return (
    <OnceOpened
      open={open}
      initialKind={kind}
      initialMessage={unsent}
      {...sending}
      // The sheet doesn't wait for the server: a failure is told by a toast.
      onSubmit={(...message) => void sending.onSubmit(...message)}
      onUploadScreenshot={uploadFor(token)}
      onClose={close}
    />
  );
}
