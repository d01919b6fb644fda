/*
 * Holds the stateless rules of the diploma form: its texts, how forms are merged and tidied, what
 * counts as valid, and how a failed send is worded. diplomaRequest gives values the shape in which
 * they are sent, and validateDiplomaForm checks that same shape, so what passes is what goes out.
 */
import { DIPLOMA_ADDRESS_MAX } from "../../../api/text-limits";
import { isApiError } from "../../../core/api/errors";
import type { DiplomaApplication, DiplomaApplicationState, DiplomaRequest } from "../records";

export const DIPLOMA_DELIVERY_NOTE =
  "Оригинал диплома отправим из Москвы в течение 5 рабочих дней. Доставка СДЭК оплачивается при получении.";
export const DIPLOMA_CLOSED_NOTE =
  "Заявка обработана. Если с дипломом что-то не так, напишите в поддержку.";

export const DIPLOMA_STATUS_TITLES: Record<DiplomaApplication["status"], string> = {
  open: "Заявка на диплом принята",
  in_progress: "Заявка в работе",
  closed: "Заявка закрыта",
  rejected: "Заявка отклонена",
};

export const isDiplomaEditable = (status: DiplomaApplication["status"]) =>
  status === "open" || status === "in_progress";

/** As typed. What is sent of it is a `DiplomaRequest`. */
export type DiplomaForm = DiplomaRequest;
export type DiplomaField = keyof DiplomaForm;
type Prefill = DiplomaApplicationState["prefill"];

export const EMPTY_DIPLOMA_FORM: DiplomaForm = {
  fullName: "",
  phone: "",
  email: "",
  cdekAddress: "",
};

/**
 * Nulls become empty strings, which both the inputs and mergeDiplomaForm work with. The address
 * has no source here and starts empty.
 */
export const diplomaFormFromPrefill = (prefill?: Prefill): DiplomaForm => ({
  fullName: prefill?.fullName ?? "",
  phone: prefill?.phone ?? "",
  email: prefill?.email ?? "",
  cdekAddress: "",
});

/** Field by field, the second form fills what the first has left empty. */
export const mergeDiplomaForm = (first: DiplomaForm, second: DiplomaForm): DiplomaForm => ({
  fullName: first.fullName || second.fullName,
  phone: first.phone || second.phone,
  email: first.email || second.email,
  cdekAddress: first.cdekAddress || second.cdekAddress,
});

/**
 * Picking the four fields keeps the status and the dates of the application out of the form.
 */
export const diplomaFormFromApplication = (
  { fullName, phone, email, cdekAddress }: DiplomaApplication,
  prefill?: Prefill,
): DiplomaForm =>
  mergeDiplomaForm({ fullName, phone, email, cdekAddress }, diplomaFormFromPrefill(prefill));

const inOneLine = (text: string) => text.trim().replace(/\s+/g, " ");

export const diplomaRequest = (form: DiplomaForm): DiplomaRequest => ({
  fullName: inOneLine(form.fullName),
  phone: form.phone.trim(),
  email: form.email.trim(),
  cdekAddress: inOneLine(form.cdekAddress),
});

/** "Римский-Корсаков", "О'Нил" */
const NAME_WORD = /^[\p{L}\p{M}]+(?:[-'’][\p{L}\p{M}]+)*$/u;

/**
 * Relies on single spaces between words: a double one would give an empty word, which NAME_WORD
 * refuses. "Анна" fails for having one word, "Анна 2" for its digit.
 */
function isFullName(name: string): boolean {
  const words = name.split(" ");
  return words.length >= 2 && name.length <= 160 && words.every((word) => NAME_WORD.test(word));
}

function isRussianPhone(phone: string): boolean {
  // "+7 (900) 123-45-67" becomes 79001234567 and passes, as do ten digits without a prefix;
  // 99001234567 has eleven but begins with 9. The length is measured on the text itself, since
  // separators no longer count in digits.
  const digits = phone.replace(/\D/g, "");
  return phone.length <= 32 && /^(?:[78]\d{10}|\d{10})$/.test(digits);
}

/**
 * Measures the address after tidying: "Мира,    5" has ten characters as typed but seven here, and
 * is too short. Both limits themselves are allowed.
 */
function addressFault({ length }: string): string | undefined {
  if (length < 10) return "Укажите адрес пункта СДЭК: город, улица и дом.";
  if (length > DIPLOMA_ADDRESS_MAX)
    return `Адрес пункта СДЭК — не длиннее ${DIPLOMA_ADDRESS_MAX} символов.`;
}

/** What is wrong, by field; nothing when all can be sent. */
export function validateDiplomaForm(form: DiplomaForm): Partial<Record<DiplomaField, string>> {
  const { fullName, phone, email, cdekAddress } = diplomaRequest(form);
  const faults: Partial<Record<DiplomaField, string>> = {};
  if (!isFullName(fullName)) {
    faults.fullName = "Укажите фамилию и имя — минимум два слова буквами.";
  }
  if (!isRussianPhone(phone)) faults.phone = "Укажите российский номер из 11 цифр.";
  if (email.length > 254 || !/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)) {
    faults.email = "Укажите email в формате name@example.com.";
  }
  const fault = addressFault(cdekAddress);
  // The key is set only for a real fault, because send counts the keys and would take one holding
  // undefined for an error.
  if (fault) faults.cdekAddress = fault;
  return faults;
}

const REFUSALS = {
  COURSE_NOT_COMPLETED: "Сначала завершите все уроки курса.",
  DIPLOMA_NOT_AVAILABLE: "Диплом для этого курса недоступен.",
  INVALID_DIPLOMA_APPLICATION: "Проверьте ФИО, телефон, email и адрес СДЭК.",
  RATE_LIMITED: "Слишком много попыток, попробуйте через минуту.",
};

/**
 * Known codes go first, whatever the status. A 429 without such a code still gets the rate
 * message, and everything else, a lost connection included, gets the general one.
 */
export function diplomaErrorMessage(error: unknown): string {
  for (const [code, message] of Object.entries(REFUSALS)) {
    if (isApiError(error, { code })) return message;
  }
  return isApiError(error, { status: 429 })
    ? REFUSALS.RATE_LIMITED
    : "Не удалось отправить заявку. Проверьте соединение и попробуйте ещё раз.";
}
