/* What both looks of the profile say. */

export const RATE_APP_COPY = {
  title: "Оценить приложение",
  subtitle: "Полминуты: оценка и пара слов",
};

/** Whoever sends the mailings keeps to this; nothing here does. */
export const MAILINGS_COPY = {
  title: "Маркетинговые сообщения и материалы",
  howOften: "Не больше двух сообщений в день, с перерывом не меньше четырёх часов",
  line: "Полезные материалы и новости в Telegram — не больше двух сообщений в день с перерывом не меньше четырёх часов. Системные уведомления и уведомления о полученных достижениях сюда не входят.",
};
