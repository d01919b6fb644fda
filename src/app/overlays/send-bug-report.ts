import { createSupportTicket } from "../../api/account/inbox";
import type { BugReportResult } from "../rooms/SupportSheet";

const TAG_MAX = 64;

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
  if (!token) return { status: "queued" };
  try {
    const { ticketId } = await createSupportTicket(token, {
      kind: "support",
      message,
      tag: `bug:${screen}`.slice(0, TAG_MAX),
      ...(attachmentAssetId && { attachmentAssetId }),
    });
    return { status: "sent", ticketId };
  } catch {
    return { status: "failed" };
  }
}
