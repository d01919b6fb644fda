/*
 * Holds the Russian wording of the share sheet in one object: fixed strings, and two functions
 * that put a title or a number into a phrase. The results of sending come in two sets with the
 * same keys, one that suggests Telegram and one that doesn't, so a caller can pick a set first and
 * then look up the outcome.
 */
import type { CardFormat } from "./share-links";

/** How a share turned out, as the sheet tells it. Without the messenger it offers only what is left. */
type Told = "cancelled" | "shared" | "unavailable" | "failed";

/**
 * The satisfies checks make the compiler refuse a new card format or outcome that has no words
 * here, and a key that isn't one of them.
 */
export const SHARE_COPY = {
  title: "Поделиться с друзьями",
  formats: { story: "Для сторис", card: "Для поста" } satisfies Record<CardFormat, string>,
  formatsLabel: "Формат карточки",
  cardAlt: (title: string) => `Карточка Sanvel: ${title}`,
  pending: "Готовим карточку…",
  missing: "Карточка пока недоступна",
  // The number is printed as given, with no rounding: 58 becomes "58 с практики". The short "с"
  // spares the plural forms.
  practised: (seconds: number) => `${seconds} с практики`,
  captionInApp: "Такую карточку увидят друзья. Ссылка ведёт на скачивание Sanvel.",
  caption: "Такую карточку увидят друзья. Ссылка откроет Sanvel.",
  captionWithoutCard: "Публичная карточка Sanvel — без личных данных.",
  privacyCourse:
    "Друзья увидят название курса и отметку о завершении. Ваши данные останутся у вас.",
  privacyTimed: "Друзья увидят тему и время. Запись и разбор останутся у вас.",
  privacy: "Друзья увидят тему. Запись и разбор останутся у вас.",
  retry: "Повторить загрузку карточки",
  sendCard: "Отправить карточку",
  telegram: "В Telegram",
  sendLink: "Отправить ссылку",
  copyLink: "Скопировать ссылку",
  download: "Скачать PNG",
  linkLabel: "Ссылка для друзей",
  statusIdle: "Если отправка файлов недоступна, отправим ссылку.",
  sent: {
    cancelled: "Отправка отменена",
    shared: "Отправлено",
    unavailable: "Системная отправка недоступна. Выберите Telegram или скопируйте ссылку.",
    failed: "Не удалось отправить. Попробуйте Telegram или скопируйте ссылку.",
  } satisfies Record<Told, string>,
  sentWithoutTelegram: {
    cancelled: "Отправка отменена",
    shared: "Отправлено",
    unavailable: "Системная отправка недоступна. Скопируйте ссылку.",
    failed: "Не удалось отправить. Скопируйте ссылку.",
  } satisfies Record<Told, string>,
  telegramOpened: "Открыли Telegram",
  telegramFailed: "Не удалось открыть Telegram. Скопируйте ссылку.",
  copied: "Ссылка скопирована",
  copyFailed: "Не удалось скопировать. Выделите ссылку ниже и скопируйте её вручную.",
  downloaded: "Карточка подготовлена для скачивания",
};
