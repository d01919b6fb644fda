/*
 * Requests the export of a person's data and follows it until the link runs out. The request runs
 * in useAction and ends as a limit with its text, an expired link or the ready ticket. A timer
 * then notes which ticket ran out, and the returned state turns to "expired" without another
 * request.
 */
import { useEffect, useState } from "react";
import { type DataExportTicket, requestDataExport } from "../../../api/account/privacy";
import { exportLimitText, isExportLinkExpired } from "../../../api/account/privacy-copy";
import { serverNow } from "../../../core/server-time";
import { useAction } from "../../../core/session/use-action";

export type ReadyExport = Extract<DataExportTicket, { status: "ready" }>;

export type ExportState =
  | { status: "idle" | "busy" | "expired" | "error" }
  | { status: "limited"; line: string }
  | ReadyExport;

/** A longer timer would fire at once. */
const LONGEST_TIMER_MS = 2_147_000_000;

/** The file with all of a person's data, from the request until its link runs out. */
export function useDataExport(token: string): [ExportState, () => void] {
  const [asking, ask] = useAction(token, async (): Promise<ExportState> => {
    const ticket = await requestDataExport(token);
    if (ticket.status === "limited") {
      const line = exportLimitText(ticket.limit, ticket.retryAt, new Date());
      return { status: "limited", line };
    }
    // Without an end time the link never counts as late. Otherwise the server's clock decides, as
    // the device's own may be wrong.
    const isLate =
      ticket.expiresAt !== "" && isExportLinkExpired(ticket.expiresAt, new Date(serverNow()));
    return isLate ? { status: "expired" } : ticket;
  });
  const answer = asking.stage === "ready" ? asking.data : null;
  // Keeps the ticket itself and not a flag, so a new ticket is not taken for expired.
  const [expired, setExpired] = useState<ReadyExport | null>(null);

  useEffect(() => {
    if (answer?.status !== "ready" || !answer.expiresAt) return;
    // If the end has just passed, the delay is negative and the timer fires at once.
    const leftMs = Math.min(Date.parse(answer.expiresAt) - serverNow(), LONGEST_TIMER_MS);
    const timer = setTimeout(() => setExpired(answer), leftMs);
    return () => clearTimeout(timer);
  }, [answer]);

  if (asking.stage === "ready") {
    return [answer === expired ? { status: "expired" } : asking.data, ask];
  }
  const statuses = { idle: "idle", running: "busy", failed: "error" } as const;
  return [{ status: statuses[asking.stage] }, ask];
}
