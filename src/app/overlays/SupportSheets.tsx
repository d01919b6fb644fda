import { useRef, useState } from "react";
import { createSupportTicket } from "../../api/account/inbox";
import { reportUserProblem } from "../../core/telemetry/issues";
import { enqueueToast } from "../../ui/toast/toast-queue";
import { openSupportRoute } from "../navigation/navigation";
import type { SupportSheetProps } from "../rooms/SupportSheet";
import { useField } from "../root/fields";
import { useRoot } from "../root/root";
import { SupportSheet } from "../screens/lazy-screens";
import { sendBugReport } from "./send-bug-report";

type Send = SupportSheetProps["onSubmit"];

/** One message at a time: a second press while the first is on its way gets no answer. */
function useSending(send: Send) {
  const [submitting, setSubmitting] = useState(false);
  const isSending = useRef(false);

  const onSubmit: Send = async (...message) => {
    if (isSending.current) return undefined;
    isSending.current = true;
    setSubmitting(true);
    try {
      return await send(...message);
    } finally {
      isSending.current = false;
      setSubmitting(false);
    }
  };
  return { submitting, onSubmit };
}

/** The code of a sheet comes when it first opens; what was written in it stays when it closes. */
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
  const { support_chat: hasSupportScreen } = useField(root.data, "flags");
  /** A second try is not a second problem. */
  const lastReported = useRef("");
  const close = () => root.sheets.set({ bugScreen: null });

  const sending = useSending((_, message, attachmentAssetId) => {
    const report = { screen: screen ?? "unknown", message, attachmentAssetId };
    if (message !== lastReported.current) reportUserProblem(report);
    lastReported.current = message;
    return sendBugReport(token, report);
  });

  return (
    <OnceOpened
      variant="bug"
      open={screen !== null}
      chatEnabled={hasSupportScreen}
      hint={token ? undefined : "Отправим, когда вход восстановится."}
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

  const sending = useSending(async (chosenKind, message, attachmentAssetId) => {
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

  return <OnceOpened open={open} initialKind={kind} onClose={close} {...sending} />;
}
