import type { HostKind } from "../../core/host/kind";

export type BootStep = "signin" | "bootstrap" | "ready";

/** How full the mark is. */
export const BOOT_PROGRESS: Record<BootStep, number> = { signin: 0.34, bootstrap: 0.72, ready: 1 };

export const BOOT_COPY = {
  opening: "Открываем Sanvel",
  openingSaved: "Открываем сохранённое",
  slow: "Связь медленная. Ещё пробуем…",
  retry: "Повторить",
  openSaved: "Открыть сохранённое",
  signInAgain: "Войти заново",
  progress: "Загрузка",
};

/** What helps a slow start, in the words of the place where the app runs. */
export const networkHint = (host: HostKind) => NETWORK_HINTS[host];

const NETWORK_HINTS: Record<HostKind, string> = {
  telegram: "Если не открывается, проверьте интернет и перезайдите в Telegram",
  native: "Если не открывается, проверьте интернет и откройте приложение снова",
  web: "Если не открывается, проверьте интернет и обновите страницу",
};

export const bootCaption = (step: BootStep, saved: boolean) =>
  step === "ready" && saved ? BOOT_COPY.openingSaved : BOOT_COPY.opening;
