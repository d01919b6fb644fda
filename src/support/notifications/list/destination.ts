import type { NotificationRecord } from "../../../api/account/inbox";
import { outsideLinkAllowed } from "../../../core/outside-links";
import { notificationSupportHref } from "../../tickets/ticket-model";

type Notice = Pick<NotificationRecord, "type" | "href">;

/** Where a notice leads: a place in the app, an outside link, or nowhere. */
export function notificationDestination({ type, href }: Notice, supportChat: boolean) {
  const target = notificationSupportHref(type, href, supportChat);
  if (!target) return null;
  if (/^https?:/i.test(target) && !outsideLinkAllowed(target)) return null;
  if (type !== "coach_analysis_ready") return target;
  // Older notices name the trainer, which would begin a new take instead of showing the analysis.
  if (target === "speech_diagnosis") return "coach_history__diagnosis";
  return target.startsWith("situation__") ? "coach_history__persuasion" : target;
}

export const isOldAnalysis = ({ type }: Notice, destination: string | null) =>
  type === "coach_analysis_ready" && destination?.startsWith("coach_history__") === true;
