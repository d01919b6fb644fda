import { createSupportTicket } from "../../api/account/inbox";
import { isGuestSession } from "../../core/session/scope";
import type { BugReportResult } from "../../support/tickets/support-sheet-copy";
import { bugTicketTag } from "../../ui/state/support/support-tickets";
import { keepReport } from "./waiting-reports";

interface BugReport {
  /** Where it happened. */
  screen: string;
  message: string;
  attachmentAssetId?: string;
}

/** Without an account there is nobody to write a ticket for: it then waits for the sign-in. */
export async function sendBugReport(
  token: string | undefined,
  { screen, message, attachmentAssetId }: BugReport,
): Promise<BugReportResult> {
  if (!token || isGuestSession())
    return { status: keepReport({ screen, message }) ? "queued" : "failed" };
  try {
    const { ticketId } = await createSupportTicket(token, {
      kind: "support",
      message,
      tag: bugTicketTag(screen),
      ...(attachmentAssetId && { attachmentAssetId }),
    });
    return { status: "sent", ticketId };
  } catch {
    return { status: "failed" };
  }
}
