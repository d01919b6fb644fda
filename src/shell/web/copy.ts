/*
 * Holds the Russian texts of signing in on the site, along with two helpers for their variable
 * parts. The reasons for standing at the door again sit in a table of their own; its keys make the
 * type of an alert, and the table is spread into the full copy, so labels and alerts are looked up
 * in one object. One helper names the identity in a link offer, in the case that the surrounding
 * phrases need. The other rounds the time left up to whole seconds before formatting: 544,200 ms
 * becomes 545 seconds, shown as "9:05", and the countdown reaches zero only when no time is left.
 */
import { formatDuration } from "../../voice/mic/audio";
import type { WebLinkOffer } from "./auth";

/** Why the person stands at the door again. */
const ALERTS = {
  declined: "Вход отменён.",
  expired: "Время на вход вышло. Попробуйте ещё раз.",
  closed: "Этот Telegram привязан к закрытому аккаунту. Войдите в Sanvel на iPhone.",
  busy: "Слишком много попыток. Попробуйте через несколько минут.",
  teamOnly:
    "Сайт Sanvel пока открыт только для команды. Занимайтесь в приложении Sanvel в Telegram.",
  failed: "Не получилось начать вход. Проверьте интернет и попробуйте ещё раз.",
  googleNotLinked:
    "Этот Google пока не связан с аккаунтом Sanvel. Войдите через Telegram: прогресс уже на месте.",
  googleFailed: "Не получилось войти через Google. Попробуйте ещё раз.",
  googleClosed: "Этот Google привязан к закрытому аккаунту. Войдите через Telegram.",
  emailInvalid: "Проверьте адрес почты.",
  emailFailed: "Не получилось отправить письмо. Попробуйте позже или войдите через Telegram.",
  emailClosed: "Эта почта привязана к закрытому аккаунту. Войдите через Telegram.",
  codeNotOpened: "Сначала откройте ссылку из письма — она покажет код.",
  linkInvalid: "Ссылка устарела или уже открыта. Попросите новую.",
  linkDenied: "Хорошо, ничего не произошло. Без кода в аккаунт не войти — страницу можно закрыть.",
  linkTaken: "Это уже привязано к другому аккаунту Sanvel. Ничего не меняли.",
  linkExpired: "Время на привязку вышло. Войдите тем способом ещё раз — предложим снова.",
  linkFailed: "Не получилось привязать. Попробуйте позже.",
} as const;

/**
 * Taken from the keys of the table, so a new reason becomes a valid alert once its text is added,
 * and renaming a key turns its old uses into type errors. Because the table is also spread into
 * the copy below, `WEB_SIGN_IN_COPY[alert]` has a text for each alert: "busy", for instance, gives
 * the one about too many attempts.
 */
export type WebSignInAlert = keyof typeof ALERTS;

/**
 * Some sentences are cut in pieces around a value, and the spaces and full stops at the cuts
 * belong to the text: `sentLead`, an address and `sentLeadEnd` join into one line, and trimming a
 * piece would glue words together. `notLinkedLead` and `confirmTitle` end in «привязать », so what
 * follows must be in the accusative, as `linkOfferTarget` returns it. The 15 minutes in
 * `sentLeadEnd` are fixed words, not computed from an attempt's `expiresAt`. The alerts are spread
 * last, so a key present in both places would get the alert's text.
 */
export const WEB_SIGN_IN_COPY = {
  title: "Вход в Sanvel",
  lead: "Войдите через Telegram: прогресс и курсы уже на месте.",
  leadWithGoogle: "Войдите так же, как в Telegram или на iPhone: прогресс уже на месте.",
  leadWithoutTelegram:
    "Прогресс и курсы живут в приложении внутри Telegram. Откройте его: всё на месте.",
  signInTelegram: "Войти через Telegram",
  or: "или",
  signInGoogle: "Войти через Google",
  googleHint: "Уже занимаетесь в Telegram? Войдите через Telegram, чтобы не было второго аккаунта.",
  signInEmail: "Войти по почте",
  downloadIos: "Скачать для iPhone",
  telegram: "Открыть в Telegram",
  legalBefore: "Входя, вы принимаете ",
  terms: "условия",
  legalAnd: " и ",
  privacy: "политику конфиденциальности",
  sideTitle: "Минута практики в день",
  sideText:
    "Отвечайте голосом, смотрите разбор и пробуйте ещё раз. Всё, что вы сделали в Telegram или на iPhone, уже здесь.",

  waitTitle: "Подтвердите вход в Telegram",
  waitSideTitle: "Подтвердите в Telegram",
  waitSideText:
    "Бот Sanvel спросит «Войти в Sanvel на сайте?». Нажмите «Войти» — и эта страница откроется сама.",
  stepOpenPhone: "Нажмите «Открыть Telegram».",
  stepOpenComputer: "Наведите камеру телефона на код или нажмите «Открыть Telegram».",
  stepConfirm: "В чате с ботом нажмите «Войти».",
  stepReturn: "Вернитесь сюда — вход завершится сам.",
  openBot: "Открыть Telegram",
  linkWorks: "Ссылка работает ",
  cancel: "Отмена",
  back: "Назад",
  warning: "Если ссылку вам кто-то прислал, ничего не нажимайте в боте.",
  qrLabel: "QR-код ссылки на бота Sanvel",
  starting: "Готовим ссылку…",
  signingIn: "Входим…",

  emailTitle: "Вход по почте",
  emailLead: "Пришлём ссылку для входа. Пароль не нужен.",
  emailLabel: "Почта",
  emailPlaceholder: "anna@example.com",
  emailSend: "Прислать ссылку",
  emailSending: "Отправляем…",
  sentTitle: "Проверьте почту",
  sentLead: "Ссылка для входа придёт на ",
  sentLeadEnd: ". Она работает 15 минут.",
  sentSpam: "Нет письма? Посмотрите в «Спаме» или отправьте ещё раз.",
  resend: "Отправить ещё раз",
  resendIn: "Отправить ещё раз через ",
  codeLabel: "Открыли письмо на другом устройстве? Введите код оттуда",
  codeSubmit: "Войти по коду",
  codeWrong: "Код не подошёл. Осталось попыток: ",
  otherEmail: "Другая почта",

  linkAskTitle: "Это вы входите в Sanvel?",
  linkAskLead:
    "Ссылку из письма открыли не там, где просили вход. Если вход начали вы на другом устройстве, покажем код для той страницы.",
  linkAskYes: "Да, показать код",
  linkAskNo: "Нет, это не я",
  linkCodeTitle: "Код для входа",
  linkCodeLead:
    "Введите его на странице Sanvel, где вы просили письмо. Здесь ничего больше делать не нужно.",
  codeWarning: "Никому не сообщайте этот код — даже тем, кто представится поддержкой Sanvel.",

  notLinkedEmailTitle: "Почта пока не связана с Sanvel",
  notLinkedGoogleTitle: "Google пока не связан с Sanvel",
  notLinkedLead: "Войдите через Telegram: там ваш прогресс. После входа предложим привязать ",
  notLinkedLeadEnd: ", и в следующий раз войти можно будет и так.",
  notNow: "Не сейчас",
  matchTitle: "Нашли ваш аккаунт",
  matchLead: "К аккаунту Sanvel уже привязана почта ",
  matchLeadEnd: ". Войти в него и привязать этот Google?",
  matchAccept: "Войти и привязать",
  matchDecline: "Войти иначе",
  confirmTitle: "Привязать ",
  confirmLead:
    "Тогда на сайте можно будет входить и так. Без вашего «Привязать» ничего не меняется.",
  confirmButton: "Привязать",
  continue: "Продолжить",

  ...ALERTS,
} as const;

/** What is to be joined to the account, in the accusative: «Привязать …». */
export const linkOfferTarget = ({ provider, hint }: WebLinkOffer) =>
  provider === "google" ? "этот Google" : ["почту", hint].filter(Boolean).join(" ");

/** "9:05"; the second that has begun counts whole. */
export const formatCountdown = (ms: number) => formatDuration(Math.ceil(ms / 1000));
