/*
 * Holds the Russian texts of the entry screens, grouped by where they are needed: a guest's
 * welcome, signing in and out, Telegram, and the request that a guest sign in. They are plain
 * constants apart from one sentence that takes its number of seconds from the trainers.
 */
import { FIRST_RUN_PHRASE_MAX_SEC } from "../../api/trainers/trainer-constants";

/**
 * The seconds in welcomeLead follow the constant, but the word after them is fixed: «секунд» fits
 * 20, while 21 or 22 would need another form. The startFailed texts differ in the way in that they
 * suggest.
 */
export const GUEST_ENTRY_COPY = {
  welcomeTitle: "Говорите ясно.",
  welcomeGold: "Проверим прямо сейчас.",
  welcomeLead: `Одна фраза о себе, ${FIRST_RUN_PHRASE_MAX_SEC} секунд — и сразу увидите, как вы звучите: темп, паузы, первые слова.`,
  speak: "Скажите фразу о себе",
  signIn: "Уже есть аккаунт? Войти",
  back: "Попробовать без входа",
  startFailed: "Без входа сейчас не получилось. Войдите с Apple.",
  startFailedGoogle: "Без входа сейчас не получилось. Войдите с Google.",
  startFailedLater: "Без входа сейчас не получилось. Попробуйте позже.",
} as const;

/**
 * Shared by the gate, which sets signedOut, revokeFailed and cancelFailed as errors itself.
 */
export const SIGN_IN_COPY = {
  title: "Говорите ясно.",
  gold: "Даже без подготовки.",
  restore: "Уже заходили?",
  cancel: "Отменить",
  signOutAgain: "Повторить выход",
  signedOut: "Вы вышли из аккаунта. Войдите снова.",
  revokeFailed:
    "На этом телефоне вы вышли. Сервер не ответил — нажмите «Выйти» ещё раз, когда появится связь.",
  cancelFailed: "Не получилось отменить. Попробуйте ещё раз.",
  timedOut: "Вход не завершился. Проверьте связь и попробуйте ещё раз.",
  bootstrapSlow: "Вы вошли, но данные не загрузились. Попробуйте ещё раз.",
  failed: "Не получилось войти. Попробуйте ещё раз.",
  googleFailed: "Не получилось войти с Google. Попробуйте ещё раз.",
  googleMissing: "На этом телефоне нет сервисов Google, поэтому вход через Google не работает.",
  tryAsGuest: "Попробуйте без входа.",
  unconfigured: "В этой версии вход недоступен. Обновите Sanvel.",
  notOpened: "Не открылось. Попробуйте ещё раз.",
  openAgain: "Попробовать ещё раз",
  restoreRefused: "Не получилось войти автоматически. Войдите снова.",
  restoreLater: "Не получилось войти автоматически. Попробуйте позже.",
} as const;

/**
 * The two closed texts differ because the Android one names Google alone; readShell doesn't offer
 * Apple there.
 */
export const TELEGRAM_SIGN_IN_COPY = {
  expired: "Время на вход вышло. Попробуйте ещё раз.",
  closed: "Этот Telegram привязан к закрытому аккаунту. Войдите с Apple или Google.",
  closedAndroid: "Этот Telegram привязан к закрытому аккаунту. Войдите через Google.",
  failed: "Не получилось войти через Telegram. Попробуйте ещё раз.",
} as const;

/**
 * The iPhone lead makes the same promise without mentioning Telegram, so a change to one usually
 * concerns both.
 */
export const GUEST_ASK_COPY = {
  title: "Войдите, чтобы продолжить",
  lead: "Так тренировки, серия и разборы будут с вами на всех устройствах и в Telegram.",
  leadIphone: "Так тренировки, серия и разборы будут с вами на всех ваших устройствах.",
} as const;
