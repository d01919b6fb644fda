/*
 * Holds the common questions and fits them to the place where the app runs. SUPPORT_FAQ is the
 * fixed list, and filterFaqEntries turns it into what one host should see: it drops entries that
 * don't apply, fills in answers that depend on the context and removes an action that leads
 * nowhere. The answer functions below are reached through answerFor, so their text is chosen when
 * the list is filtered, not when the module loads.
 */
import { type HostKind, isAndroidShell, isComputer } from "../../../core/host/kind";
import type { BrandIconId } from "../../../ui/brand/brand-icon-id";
import type { IconName } from "../../../ui/icons/icon-name";
import { phonePushRemindersAvailable } from "../phone-shell";

interface FaqContext {
  platformKind: HostKind;
  hasHomeScreen: boolean;
  notifyPrivacy: boolean;
}

export interface FaqEntry {
  /**
   * Must be unique in the list: it serves as the React key, marks the open row and forms the DOM
   * id of the answer.
   */
  id: string;
  question: string;
  icon: IconName;
  /** In the icon's place while brand icons are on. */
  art: { brand: BrandIconId } | { still: string };
  answer: string[];
  /**
   * When present, its result replaces answer, which is why such entries keep an empty array there.
   */
  answerFor?: (context: FaqContext) => string[];
  action?: { label: string; href: string };
  /** A browser has nothing where the action leads. */
  actionInApp?: boolean;
  /**
   * Draws the widget after the paragraphs. The entry is hidden where the host has no home screen
   * support.
   */
  widget?: "home-screen";
  telegramOnly?: boolean;
}

const OPEN_PROFILE = { href: "profile", label: "Открыть Профиль" };

/**
 * The order here is the order on screen, as filtering keeps it. The answer functions are named
 * before they are declared, which works because function declarations are hoisted; as const arrows
 * they would throw when the module loads.
 */
export const SUPPORT_FAQ: FaqEntry[] = [
  {
    id: "trainers",
    question: "Как устроены тренажёры",
    icon: "mic",
    art: { brand: "row-prep" },
    answer: [
      "Тренажёр даёт короткое задание: тему, фразу или карточку. Вы говорите вслух, запись занимает пару минут.",
      "Выбирайте тренажёр на вкладке «Практика». Можно повторять сколько хочется: от раза к разу речь становится увереннее.",
    ],
    action: { href: "practice_hub", label: "Открыть Практику" },
  },
  {
    id: "review",
    question: "Как работает разбор речи",
    icon: "wave",
    art: { brand: "analysis-papers" },
    answer: [
      "После записи Sanvel слушает вас и показывает, что получилось хорошо, а что стоит поправить: темп, паузы, слова-паразиты, ясность мысли.",
      "Разбор занимает немного времени. Если он не получился, запись можно отправить ещё раз.",
    ],
  },
  {
    id: "progress",
    question: "Как сохраняется прогресс",
    icon: "check",
    art: { brand: "row-path" },
    answer: [],
    answerFor: progressAnswer,
  },
  {
    id: "delete-account",
    question: "Как удалить аккаунт",
    icon: "lock",
    art: { still: "/ui-kit/dialog-delete.webp" },
    answer: [],
    answerFor: deletionAnswer,
    action: OPEN_PROFILE,
    actionInApp: true,
  },
  {
    id: "contact",
    question: "Как связаться с нами",
    icon: "message",
    art: { brand: "faq-contact" },
    answer: [
      "Нажмите «Написать в поддержку» внизу этого экрана и опишите, что случилось. Если можно, добавьте, на каком экране это произошло.",
      "Мы отвечаем здесь же, в приложении. Ответ появится в этом разделе.",
    ],
  },
  {
    id: "home-screen",
    question: "Как добавить Sanvel на экран",
    icon: "phone",
    art: { brand: "faq-home-screen" },
    answer: [],
    widget: "home-screen",
  },
  {
    id: "reminders",
    question: "Не приходят напоминания",
    icon: "bell",
    art: { still: "/empty/notifications.webp" },
    answer: [],
    answerFor: remindersAnswer,
    action: OPEN_PROFILE,
  },
  {
    id: "microphone",
    question: "Приложение не слышит микрофон",
    icon: "mic",
    art: { still: "/ui-kit/dialog-microphone-off.webp" },
    answer: [],
    answerFor: microphoneAnswer,
    telegramOnly: true,
  },
];

/**
 * Each kept entry is copied, so SUPPORT_FAQ stays intact for the next call with another context.
 * On "web" without a home screen, the eight entries become six: "home-screen" and "microphone"
 * drop out. "delete-account" loses its action there, while "reminders" keeps the same one because
 * it has no actionInApp. An empty array from answerFor would stand, since only null or undefined
 * falls back to answer.
 */
export const filterFaqEntries = (entries: FaqEntry[], context: FaqContext): FaqEntry[] =>
  entries
    .filter(({ widget }) => widget !== "home-screen" || context.hasHomeScreen)
    .filter(({ telegramOnly }) => !telegramOnly || context.platformKind === "telegram")
    .map((entry) => ({
      ...entry,
      answer: entry.answerFor?.(context) ?? entry.answer,
      action: entry.actionInApp && context.platformKind === "web" ? undefined : entry.action,
    }));

/**
 * Needs no context, as its entry is telegramOnly and the text can speak of Telegram throughout.
 * Only the last word depends on the device.
 */
function microphoneAnswer(): string[] {
  return [
    "Разрешите Telegram доступ к микрофону. На iPhone: Настройки → Telegram → Микрофон. На Android: Настройки → Приложения → Telegram → Разрешения → Микрофон. На компьютере разрешите микрофон для Telegram в настройках системы.",
    `Потом закройте Sanvel и откройте снова. Если не помогло, напишите нам, какой у вас ${isComputer() ? "компьютер" : "телефон"}.`,
  ];
}

/** On the site people can only sign out. */
function deletionAnswer({ platformKind }: FaqContext): string[] {
  // The "web" text sends people elsewhere and goes together with actionInApp on the entry, which
  // takes the button away on the same host. Change the two together.
  return [
    platformKind === "web"
      ? "Откройте Sanvel в Telegram или в приложении на телефоне: в Профиле есть кнопка «Удалить аккаунт». Мы объясним, что будет удалено, и попросим подтвердить."
      : "Откройте Профиль и нажмите «Удалить аккаунт». Мы объясним, что будет удалено, и попросим подтвердить.",
    "Если не получается, напишите нам, и мы поможем.",
  ];
}

function progressAnswer({ platformKind }: FaqContext): string[] {
  // Only the "native" text speaks of reinstalling and of the way to sign in. Every other host
  // shares one paragraph, where isComputer picks the word for the other device.
  return platformKind === "native"
    ? [
        "Занятия, серия дней и результаты хранятся в вашем аккаунте. Если переустановить приложение и войти снова, всё будет на месте.",
        "Чтобы не потерять прогресс при смене телефона, входите тем же способом, что и в первый раз.",
      ]
    : [
        `Занятия, серия дней и результаты хранятся в вашем аккаунте. Откройте Sanvel с другого ${isComputer() ? "устройства" : "телефона"} под тем же входом, и всё будет на месте.`,
      ];
}

function remindersAnswer({ platformKind, notifyPrivacy }: FaqContext): string[] {
  // Built before the host is looked at because two paths use it: alone outside the native app, and
  // after the phone's own line on Android. notifyPrivacy changes the wording of both paragraphs.
  const byBot = notifyPrivacy
    ? [
        "Проверьте в Профиле, что напоминание о практике включено и выбрано время. Напоминания приходят только с 09:00 до 22:00 по вашему времени.",
        "Если вы останавливали бота Sanvel, откройте чат с ним и нажмите «Перезапустить бота».",
      ]
    : [
        "Проверьте в Профиле, что включено ежедневное напоминание и выбрано удобное время. Ночью мы не пишем.",
        "Если выключена «Рассылка и материалы», напоминания тоже не приходят. Если вы останавливали бота Sanvel, откройте чат с ним и нажмите «Перезапустить бота».",
      ];
  if (platformKind !== "native") return byBot;
  // A native shell that isn't Android is taken for an iPhone. It returns here without the bot
  // paragraphs.
  if (!isAndroidShell()) {
    return [
      "Напоминание о практике на iPhone включается в Профиле, там же выбирается время.",
      "Если уведомления не приходят, проверьте, что они разрешены для Sanvel в настройках iPhone.",
    ];
  }
  const onAndroid = phonePushRemindersAvailable(false)
    ? "Напоминания приходят уведомлениями на телефон. Проверьте, что уведомления Sanvel разрешены в настройках телефона, а в Профиле включено напоминание и выбрано удобное время."
    : "В приложении напоминания пока не приходят, только в Telegram. Если ещё не связали с ним приложение, сделайте это в Профиле: «Один аккаунт на двух устройствах».";
  // The bot paragraphs follow in both Android cases, also when notifications on the phone are
  // available.
  return [onAndroid, ...byBot];
}
