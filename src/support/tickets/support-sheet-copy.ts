/*
 * Picks the words and the button for the outcome of a bug report, and the subtitle of the support
 * sheet. The choice depends on the result, on whether the chat is enabled and, with the chat on,
 * on whether the app runs in the native shell, where Telegram isn't mentioned.
 */
import { runsInNativeShell } from "../../core/host/kind";
import { isGuestSession } from "../../core/session/scope";
import { PHONE_SHELL_COPY } from "./phone-shell";

const BUG_REPORT_SENT_TITLE = "Спасибо! Передали команде";
const BUG_REPORT_SENT_NOTE = "Ответим в приложении, в Telegram пришлём уведомление.";
const BUG_REPORT_SENT_NOTE_SHELL = PHONE_SHELL_COPY.supportInApp;
const BUG_REPORT_FAILED_TITLE = "Не получилось отправить";
const BUG_REPORT_FAILED = "Проверьте интернет и попробуйте ещё раз. Текст сохранён.";
const BUG_REPORT_QUEUED = "Отправим, когда вход восстановится.";
const BUG_REPORT_QUEUED_GUEST = "Отправим, когда вы войдёте.";

export type BugReportResult =
  { status: "sent"; ticketId: string | null } | { status: "queued" } | { status: "failed" };

/** For whoever has no account that an answer could reach. */
export const bugReportQueued = () =>
  isGuestSession() ? BUG_REPORT_QUEUED_GUEST : BUG_REPORT_QUEUED;

interface BugReportResultView {
  /**
   * Null for a queued report and for a sent one with the chat off, where the text stands alone.
   */
  title: string | null;
  text: string;
  action: "retry" | "close" | "open-thread";
}

/**
 * Failed and queued are settled first, so they read the same with the chat on or off. After them
 * only "sent" is left, which is what lets ticketId be read below.
 */
export function bugReportResultView(
  result: BugReportResult,
  chatEnabled: boolean,
): BugReportResultView {
  if (result.status === "failed") {
    return { title: BUG_REPORT_FAILED_TITLE, text: BUG_REPORT_FAILED, action: "retry" };
  }
  if (result.status === "queued") return { title: null, text: bugReportQueued(), action: "close" };
  if (!chatEnabled) return { title: null, text: "Спасибо! Передали команде.", action: "close" };
  // A sent report can come without a ticket id; there is then no thread to open, and the button
  // just closes.
  return {
    title: BUG_REPORT_SENT_TITLE,
    text: runsInNativeShell() ? BUG_REPORT_SENT_NOTE_SHELL : BUG_REPORT_SENT_NOTE,
    action: result.ticketId ? "open-thread" : "close",
  };
}

export function supportSheetSubtitle(chatEnabled: boolean): string {
  if (!chatEnabled) return "Ответим в Telegram, если что-то не получается.";
  return runsInNativeShell()
    ? PHONE_SHELL_COPY.supportInAppRow
    : "Ответим в приложении, уведомим в Telegram";
}
