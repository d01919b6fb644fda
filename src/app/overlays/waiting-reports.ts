import * as v from "valibot";
import { createSupportTicket } from "../../api/account/inbox";
import { listOf } from "../../api/readers";
import { isApiError, isRefusal } from "../../core/api/errors";
import { holdSession } from "../../core/session/hold-session";
import { accountScopedKey } from "../../core/session/scope";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import { randomUuid } from "../../core/util/random-uuid";
import { bugTicketTag } from "../../ui/state/support/support-tickets";

/*
 * Problems that somebody told of without an account. A guest's lie under the guest's name, and go along
 * into the account that they sign in to. Those of a time when nobody could be signed in have no name, and
 * belong to whoever the device's other texts belong to: another account's sign-in removes them unsent.
 */

const KEY = "sanvel.draft.problems";

const reportSchema = v.object({ id: v.string(), screen: v.string(), message: v.string() });
type WaitingReport = v.InferOutput<typeof reportSchema>;

const read = (key: string): WaitingReport[] =>
  readStoredJson(key, (stored) =>
    listOf(stored, (report) => (v.is(reportSchema, report) ? report : null)),
  );

const write = (key: string, reports: WaitingReport[]) =>
  writeStoredJson(key, reports.length > 0 ? reports : null);

/** False: the device has no room for it. */
export function keepReport({ screen, message }: Omit<WaitingReport, "id">): boolean {
  const key = accountScopedKey(KEY);
  const waiting = read(key);
  if (waiting.some((report) => report.message === message)) return true;
  return write(key, [...waiting, { id: randomUuid(), screen, message }]);
}

/** Makes tickets of them, and tells whether there were any. What fails waits for the next time. */
export async function sendWaitingReports(token: string): Promise<boolean> {
  const keys = [KEY, accountScopedKey(KEY)];
  const waiting = keys.flatMap((key) => read(key).map((report) => ({ key, ...report })));
  if (waiting.length === 0) return false;
  const sameSession = holdSession(token);
  for (const { key, id, screen, message } of waiting) {
    try {
      const ticket = { kind: "support", message, tag: bugTicketTag(screen), clientMessageId: id };
      await createSupportTicket(token, ticket);
    } catch (error) {
      // What the server can't read, it won't read tomorrow either.
      if (!isApiError(error, { status: 400 }) || !isRefusal(error)) throw error;
    }
    sameSession();
    write(
      key,
      read(key).filter((report) => report.id !== id),
    );
  }
  return true;
}
