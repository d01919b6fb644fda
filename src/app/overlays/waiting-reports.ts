import * as v from "valibot";
import { createSupportTicket } from "../../api/account/inbox";
import { listOf } from "../../api/readers";
import { isApiError } from "../../core/api/errors";
import { holdSession } from "../../core/session/hold-session";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import { randomUuid } from "../../core/util/random-uuid";
import { bugTicketTag } from "../../ui/state/support/support-tickets";

/*
 * Problems that somebody told of while nobody could be signed in. They belong to whoever the device's
 * other texts belong to: another account's sign-in removes them unsent.
 */

const KEY = "sanvel.draft.problems";

const reportSchema = v.object({ id: v.string(), screen: v.string(), message: v.string() });
type WaitingReport = v.InferOutput<typeof reportSchema>;

const readWaitingReports = (): WaitingReport[] =>
  readStoredJson(KEY, (stored) =>
    listOf(stored, (report) => (v.is(reportSchema, report) ? report : null)),
  );

const write = (reports: WaitingReport[]) =>
  writeStoredJson(KEY, reports.length > 0 ? reports : null);

/** False: the device has no room for it. */
export function keepReport({ screen, message }: Omit<WaitingReport, "id">): boolean {
  const waiting = readWaitingReports();
  if (waiting.some((report) => report.message === message)) return true;
  return write([...waiting, { id: randomUuid(), screen, message }]);
}

/** Makes tickets of them, and tells whether there were any. What fails waits for the next time. */
export async function sendWaitingReports(token: string): Promise<boolean> {
  const waiting = readWaitingReports();
  if (waiting.length === 0) return false;
  const sameSession = holdSession(token);
  for (const { id, screen, message } of waiting) {
    try {
      const ticket = { kind: "support", message, tag: bugTicketTag(screen), clientMessageId: id };
      await createSupportTicket(token, ticket);
    } catch (error) {
      // What the server can't read, it won't read tomorrow either.
      if (!isApiError(error, { status: 400 })) throw error;
    }
    sameSession();
    write(readWaitingReports().filter((report) => report.id !== id));
  }
  return true;
}
