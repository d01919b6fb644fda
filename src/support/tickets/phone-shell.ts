import { isAndroidShell, runsInNativeShell } from "../../core/host/kind";
import { isAndroidSiteBuild, nativeShellInfo } from "../../core/host/shell-info";
import { androidPushEnabled } from "../../core/host/shell-switches";

/** In the phone apps, answers and reminders don't come through the messenger's bot. */
export const PHONE_SHELL_COPY = {
  supportInApp: "Ответим здесь, в приложении.",
  supportInAppRow: "Ответим здесь, в приложении",
  remindersNeedTelegram:
    "Напоминания и рассылка приходят только в Telegram. Если ещё не связали с ним приложение, сделайте это в «Один аккаунт на двух устройствах».",
  remindersOnPhone: "Напоминания приходят уведомлениями на iPhone, если они включены.",
  remindersOnAndroidPhone: "Напоминания приходят уведомлениями на телефон, если они включены.",
} as const;

/** Whether reminders of practice reach the phone as its own notifications. */
export function phonePushRemindersAvailable(iosPushOn: boolean): boolean {
  if (!runsInNativeShell()) return false;
  if (!isAndroidShell()) return iosPushOn;
  const canPush = nativeShellInfo()?.capabilities.push === true;
  return isAndroidSiteBuild() && androidPushEnabled() && canPush;
}

export const phoneRemindersLine = () =>
  isAndroidShell() ? PHONE_SHELL_COPY.remindersOnAndroidPhone : PHONE_SHELL_COPY.remindersOnPhone;
