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

/** Without a session there is nobody to write a ticket for: it then waits for the next sign-in. */
export async function sendBugReport(
  token: string | undefined,
  { screen, message, attachmentAssetId }: BugReport,
): Promise<BugReportResult> {
  if (!token) return { status: keepReport({ screen, message }) ? "queued" : "failed" };
  // Nobody could answer a guest. What they wrote has reached the team with the app's own reports.
  if (isGuestSession()) return { status: "sent", ticketId: null };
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
