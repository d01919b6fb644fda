/*
 * Holds the Russian texts of the privacy screens and the small functions that fit dates, counts
 * and consent records into them. Nothing here sends requests or keeps state; the current time
 * comes in as an argument where a text depends on it. Dates from the server pass through `dateOf`,
 * and one that can't be read leads to a shorter text, a skipped record or an expired link, not to
 * an error. The list of consent documents also decides which answers the request code looks for
 * beyond the first page.
 */
import { clockTimeRu, dateOf, dayMonthRu } from "../../core/dates-ru";
import { pluralRu } from "../../core/plural-ru";
import type { ConsentRecord } from "./consents";
import type { AiDisclosure, HistoryClearResult } from "./privacy";

export const PRIVACY_COPY = {
  title: "Приватность и данные",
  storedHead: "Что мы храним",
  aiHead: "Что уходит в AI",
  consentsHead: "Согласия",
  dataHead: "Ваши данные",
  loading: "Загружаем",
  retry: "Повторить",
  aiError: "Не получилось узнать, кому уходят записи. Проверьте интернет.",
  consentsError: "Не получилось загрузить согласия. Проверьте интернет.",
  consentsEmpty: "Записей о согласиях пока нет.",
  aiMore: "Подробнее",
  exportTitle: "Скачать мои данные",
  exportHint: "Профиль, практика, разборы, обращения и согласия — одним файлом",
  exportBusy: "Готовим файл…",
  exportReady: "Файл готов",
  exportDownload: "Скачать",
  exportCancelled: "Скачивание отменено",
  exportExpired: "Ссылка больше не работает. Запросите файл ещё раз.",
  exportAgain: "Запросить снова",
  exportError: "Не получилось подготовить файл. Попробуйте ещё раз.",
  clearTitle: "Удалить историю разборов",
  clearHint: "Расшифровки и тексты разборов",
  clearQuestion:
    "Удалим расшифровки и тексты разборов, пересказов и диалогов с наставником. Вернуть их не получится.",
  // The caller passes the finished noun phrase, which has to fit the plural verb before it.
  clearFromDevice: (onlyCopies: string) => `С этого устройства удалятся ${onlyCopies}.`,
  clearKeeps: "Останутся оценки, уровни, серия и награды.",
  clearConfirm: "Удалить",
  clearCancel: "Не удалять",
  clearDone: "Готово, тексты разборов удалены.",
  clearNothing: "Удалять нечего: текстов разборов нет.",
  clearError: "Не получилось удалить. Проверьте интернет и попробуйте ещё раз.",
  deleteAccount: "Удалить аккаунт",
  deleteAccountHint: "Аккаунт и личные данные — навсегда",
  appOnlyHint: "В приложении Sanvel в Telegram",
} as const;

export const STORED_DATA_SECTIONS = [
  {
    id: "profile",
    title: "Профиль",
    text: "Имя, способ входа, цель, почта и настройки.",
  },
  {
    id: "progress",
    title: "Занятия",
    text: "Практики, оценки, уровни, серия и награды.",
  },
  {
    id: "analyses",
    title: "Разборы",
    text: "Расшифровки ваших записей и тексты разборов. Сам голос после разбора не храним: он ждёт в очереди, только пока идёт разбор или при сбое.",
  },
  {
    id: "contacts",
    title: "Контакты в заявках",
    text: "Телефон, почта, имя и адрес СДЭК, если вы оставляли их в заявке или обращении.",
  },
  {
    id: "support",
    title: "Задания и поддержка",
    text: "Файлы к заданиям курсов, ваши сообщения и скриншоты в поддержку.",
  },
  {
    id: "activity",
    title: "Действия в приложении",
    text: "Что вы открывали и нажимали, какие были ошибки и что мы вам отправили.",
  },
] as const;

/** What people are asked to agree to, in the order in which it is shown. */
export const CONSENT_DOCUMENTS = [
  { documentType: "terms", label: "Условия использования" },
  { documentType: "privacy", label: "Обработка персональных данных" },
  { documentType: "marketing_notifications", label: "Рассылки о новом" },
  { documentType: "ai_processing", label: "Разбор записей с помощью AI" },
] as const;

/** The answer to each document that counts today. */
export function latestConsentsByDocument(records: ConsentRecord[]) {
  // An unreadable date becomes 0, and the filter below drops it, so a record without a date can't
  // win.
  const timeOf = ({ acceptedAt }: ConsentRecord) => dateOf(acceptedAt)?.getTime() ?? 0;
  // The result follows the order of `CONSENT_DOCUMENTS`, not that of the records. Documents
  // without a dated answer are left out, and types that aren't in the list are ignored.
  return CONSENT_DOCUMENTS.flatMap(({ documentType, label }) => {
    // `filter` makes a new array, so sorting leaves the caller's records in place. With an
    // acceptance of 1 March and a refusal of 5 March, the refusal comes first and is taken: the
    // latest answer counts, whichever it is.
    const [latest] = records
      .filter((record) => record.documentType === documentType && timeOf(record) > 0)
      .sort((a, b) => timeOf(b) - timeOf(a));
    return latest ? [{ ...latest, label }] : [];
  });
}

/**
 * The keys must match the `source` values of a consent record; a record with no source gets no
 * label.
 */
const SOURCE_LABELS = { user: "ваш выбор", automatic: "записано автоматически" };

/** "Согласие · 9 марта 2026 · версия 1.1 · ваш выбор" */
export function consentRecordLine(record: ConsentRecord): string {
  const { accepted, acceptedAt, documentVersion, source } = record;
  const date = dateOf(acceptedAt);
  const parts = [
    accepted ? "Согласие" : "Отказ",
    date && `${dayMonthRu(date)} ${date.getFullYear()}`,
    `версия ${documentVersion}`,
    source && SOURCE_LABELS[source],
  ];
  // Drops parts that have no value, with their separator. An undated record without a source reads
  // "Согласие · версия 1.1".
  return parts.filter(Boolean).join(" · ");
}

export const aiRecipientNote = () =>
  "Запись и её расшифровку получает AI-сервис-партнёр по договору — только для разбора.";

/**
 * Gives null when no such request is made, so the caller can leave the line out.
 */
export const zeroRetentionNote = ({
  zeroDataRetentionRequested,
}: Pick<AiDisclosure, "zeroDataRetentionRequested">): string | null =>
  zeroDataRetentionRequested ? "Мы просим AI-сервис не хранить эти данные." : null;

/** How long the link to the copy of one's data works. */
export const EXPORT_LINK_MINUTES = 15;

/**
 * The minutes are the fixed constant and aren't worked out from `expiresAt`; only the closing time
 * comes from the server. Changing the link's lifetime there means changing the constant too.
 */
export function exportLinkNote(expiresAt: string): string {
  const end = dateOf(expiresAt);
  return end
    ? `Ссылка работает ${EXPORT_LINK_MINUTES} минут и один раз — до ${clockTimeRu(end)}.`
    : `Ссылка работает ${EXPORT_LINK_MINUTES} минут и один раз.`;
}

/**
 * A missing or unreadable date counts as expired, so a link of unknown age isn't offered. The end
 * itself is already too late: at 14:00 a link until 14:00 is expired, one until 14:01 isn't.
 */
export function isExportLinkExpired(expiresAt: string | null | undefined, now: Date): boolean {
  const end = dateOf(expiresAt);
  return !end || end <= now;
}

export function exportLimitText(limit: number, retryAt: string | null, now: Date): string {
  const next = dateOf(retryAt);
  // The three forms serve 1, 3 and 12 in turn: "1 раз", "3 раза", "12 раз". 22 takes the second
  // form again.
  const rule = `Файл можно запросить ${limit} ${pluralRu(limit, "раз", "раза", "раз")} за сутки.`;
  return next ? `${rule} Следующий — ${momentAfter(now, next)}.` : `${rule} Попробуйте позже.`;
}

/** "в 14:05", "завтра в 09:00", "12 марта в 09:00" */
function momentAfter(now: Date, moment: Date): string {
  const time = `в ${clockTimeRu(moment)}`;
  // Built from calendar parts, not by adding 24 hours, so a day with a clock change still counts
  // as one. Day 32 of March rolls over to 1 April.
  const tomorrow = new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1);
  // Compares local calendar days, not distance. From 14:00 on 9 March, 18:05 that day gives only
  // the time, 00:30 on the 10th gives "завтра", and 09:00 on the 12th gives the date.
  if (moment.toDateString() === now.toDateString()) return time;
  if (moment.toDateString() === tomorrow.toDateString()) return `завтра ${time}`;
  return `${dayMonthRu(moment)} ${time}`;
}

/** `wasOnDevice`: something lay on this device alone. */
export function clearHistoryResultText(cleared: HistoryClearResult, wasOnDevice = false): string {
  const { analyses, retellRounds, recordings, mentorDialogs } = cleared;
  // The four counts only decide between two texts. One analysis is enough for "done", and so are
  // zeros on the server if `wasOnDevice` says that local copies went.
  const count = analyses + retellRounds + recordings + mentorDialogs;
  return count > 0 || wasOnDevice ? PRIVACY_COPY.clearDone : PRIVACY_COPY.clearNothing;
}
