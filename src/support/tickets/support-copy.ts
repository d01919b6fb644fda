/*
 * Makes the short texts around support messages: the count of characters left, one-line previews
 * and date labels. The date helpers take ISO strings and give an empty label for one that dateOf
 * can't read.
 */
import { SUPPORT_MESSAGE_MAX } from "../../api/text-limits";
import { clockTimeRu, dateOf, formatDayMonth, formatRecentDay } from "../../core/dates-ru";
import { upperFirst } from "../../core/first-letter";
import { countLeftRu } from "../../core/plural-ru";
import { SUPPORT_ASSISTANT_NAME } from "../../core/texts";
import { truncateWithEllipsis } from "../../core/truncate";
import type { SupportMessage } from "./thread-api";

export const SUPPORT_NAME = "Поддержка Sanvel";
export const USUAL_ANSWER_TIME = "Обычно отвечаем в течение дня";

const LIMIT_WARNING_FROM = 3900;
const PREVIEW_MAX = 90;

/**
 * Silent below the threshold. With a limit of 4000, a length of 3998 leaves 2 and gives "Осталось
 * 2 знака"; a length over the limit counts as 0 left.
 */
export function charsLeftLine(length: number): string | null {
  if (length < LIMIT_WARNING_FROM) return null;
  const left = Math.max(0, SUPPORT_MESSAGE_MAX - length);
  return upperFirst(countLeftRu(left, "остался", "знак", "знака", "знаков"));
}

export function systemMessageText({ event, body }: SupportMessage): string {
  if (event === "closed") return "Обращение закрыто";
  return event === "rejected" ? "Обращение отклонено" : body;
}

/**
 * Unless showAssistant is set, the assistant's messages are signed as the team's. The signature
 * counts towards the 90 characters.
 */
export function messagePreviewLine(message: SupportMessage, showAssistant = false): string {
  if (message.author === "system") {
    return truncateWithEllipsis(systemMessageText(message), PREVIEW_MAX);
  }
  // Line breaks and runs of spaces become single spaces. A message with no words but a picture is
  // shown as "Скриншот".
  const text =
    message.body.replace(/\s+/g, " ").trim() || (message.hasAttachment ? "Скриншот" : "");
  const operator = showAssistant && message.assistant ? SUPPORT_ASSISTANT_NAME : SUPPORT_NAME;
  return truncateWithEllipsis(
    `${message.author === "user" ? "Вы" : operator}: ${text}`,
    PREVIEW_MAX,
  );
}

/** "9 марта", with the year when it is another one. */
export function dateLabel(iso: string, now = new Date()): string {
  const date = dateOf(iso);
  return date ? formatDayMonth(date, now) : "";
}

/**
 * A key for comparing days, not for showing. "unknown" equals no real day, so an unreadable date
 * never passes for today.
 */
export function calendarDayOf(iso: string): string {
  const date = dateOf(iso);
  return date ? date.toDateString() : "unknown";
}

export function dayLabel(iso: string, now = new Date()): string {
  const date = dateOf(iso);
  return date ? formatRecentDay(date, now) : "";
}

export function timeLabel(iso: string): string {
  const date = dateOf(iso);
  return date ? clockTimeRu(date) : "";
}

export const listTimeLabel = (iso: string, now = new Date()) =>
  calendarDayOf(iso) === now.toDateString() ? timeLabel(iso) : dayLabel(iso, now);
