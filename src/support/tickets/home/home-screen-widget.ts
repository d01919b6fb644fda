/*
 * Decides what the home screen offer says and whether it has a button. homeScreenWidgetState
 * reduces the host's facts to one state, and homeScreenWidgetLines turns that state into
 * paragraphs. Both are pure, so the component keeps the changing facts itself.
 */
import type { DeviceHint, HostKind } from "../../../core/host/kind";

export const HOME_SCREEN_WIDGET_COPY = {
  intro:
    "Иконка Sanvel появится рядом с другими приложениями, и Sanvel будет открываться сразу, без поиска бота.",
  button: "Добавить на экран",
  done: "Готово! Иконка Sanvel на экране телефона.",
  already: "Иконка Sanvel уже на экране телефона.",
  telegramUpdate:
    "В этой версии Telegram кнопка не работает. Обновите Telegram и откройте Sanvel снова.",
  manualIos: "Или вручную: нажмите ⋯ вверху справа и выберите «Добавить на экран „Домой“».",
  manualAndroid: "Или вручную: нажмите ⋮ вверху справа и выберите «Добавить на главный экран».",
  desktop:
    "На компьютере иконку не добавить. Откройте Sanvel в Telegram на телефоне, там будет кнопка «Добавить на экран».",
  iosBrowser: "В Safari нажмите «Поделиться» внизу экрана и выберите «На экран „Домой“».",
  androidBrowser: "В Chrome нажмите ⋮ вверху справа и выберите «Добавить на главный экран».",
} as const;

export type HomeScreenStatus = "checking" | "added" | "missed" | "unknown" | "unsupported";

type HomeScreenWidgetState =
  | "hidden"
  | "checking"
  | "button"
  | "done"
  | "already"
  | "desktop"
  | "telegram-update"
  | "ios-browser"
  | "android-browser";

/**
 * The order of the checks is the rule, as the first match wins. An icon just added beats any
 * status, so a late answer from the check can't undo "done".
 */
export function homeScreenWidgetState(facts: {
  available: boolean;
  platformKind: HostKind;
  deviceHint: DeviceHint;
  status: HomeScreenStatus;
  justAdded: boolean;
}): HomeScreenWidgetState {
  const { status, deviceHint } = facts;
  if (!facts.available) return "hidden";
  if (facts.justAdded) return "done";
  if (status === "checking") return "checking";
  if (status === "added") return "already";
  // Stands before "missed" so that a computer gets the explanation and never the button.
  if (deviceHint === "desktop") return "desktop";
  if (status === "missed") return "button";
  // In Telegram an "unknown" status still offers the button, while "unsupported" asks for an
  // update. On other hosts both lead to browser instructions.
  if (facts.platformKind === "telegram") return status === "unknown" ? "button" : "telegram-update";
  if (deviceHint === "ios") return "ios-browser";
  return deviceHint === "android" ? "android-browser" : "desktop";
}

export function homeScreenWidgetLines(state: HomeScreenWidgetState, deviceHint: DeviceHint) {
  const copy = HOME_SCREEN_WIDGET_COPY;
  // Any hint but "android" takes the iOS text. Only "telegram-update" uses it, and "desktop" has
  // been sorted out before that state.
  const manual = deviceHint === "android" ? copy.manualAndroid : copy.manualIos;
  // The Record type makes a new state fail to compile until it has its lines.
  const lines: Record<HomeScreenWidgetState, string[]> = {
    hidden: [],
    checking: [copy.intro],
    button: [copy.intro],
    done: [copy.done],
    already: [copy.already],
    desktop: [copy.desktop],
    "telegram-update": [copy.telegramUpdate, manual],
    "ios-browser": [copy.intro, copy.iosBrowser],
    "android-browser": [copy.intro, copy.androidBrowser],
  };
  return lines[state];
}
