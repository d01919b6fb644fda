/*
 * Holds the Russian texts for linking two accounts and picks the one that fits. LINK_ACCOUNT_COPY
 * has a set for each LinkSide, in which "mine" is the account where the sheet runs and "theirs"
 * the one on the other side. linkErrorText turns a caught error into a sentence, and
 * candidateReasonsText sums up what an account holds when the person has to choose.
 */
import { errorCodeOf } from "../../core/util/error-fields";
import { lookupTable } from "../../core/util/lookup-table";
import type { LinkAccountCandidate } from "./link-api";

/** Where the sheet runs: in the phone app, or anywhere else. */
export type LinkSide = "telegram" | "native";

const lead = "Один аккаунт в приложении и в Telegram: практики и серия — общие.";

export const LINK_ACCOUNT_COPY = {
  telegram: {
    title: "Связать с приложением",
    lead,
    mineTitle: "Код для приложения",
    mineHint:
      "Откройте приложение Sanvel → Профиль → «Один аккаунт на двух устройствах» и введите этот код.",
    theirsTitle: "Код из приложения",
    theirsHint: "Код из приложения — сюда.",
    mineLabel: "Аккаунт в Telegram",
    theirsLabel: "Аккаунт в приложении",
  },
  native: {
    title: "Привязать Telegram",
    lead,
    mineTitle: "Код для Telegram",
    mineHint:
      "Откройте Sanvel в Telegram → Профиль → «Один аккаунт на двух устройствах» и введите этот код.",
    theirsTitle: "Код из Telegram",
    theirsHint: "Код из Telegram — сюда.",
    mineLabel: "Аккаунт в приложении",
    theirsLabel: "Аккаунт в Telegram",
  },
} as const;

export const LINK_CONFLICT_LEAD =
  "В обоих аккаунтах есть ваша работа. Перенести её нельзя, поэтому выберите, каким пользоваться дальше. Второй останется в архиве — поддержка сможет его вернуть.";

/**
 * The 10 minutes named here have to match how long the server accepts a code.
 */
const LINK_ERROR_COPY = lookupTable<string>({
  CODE_INVALID: "Код не подошёл. Проверьте буквы или получите новый — код действует 10 минут.",
  SAME_ACCOUNT: "Это код этого же аккаунта. Нужен код со второго устройства.",
  ACCOUNT_NOT_LINKABLE: "Этот аккаунт связать нельзя. Напишите в поддержку — разберёмся.",
  RATE_LIMITED: "Слишком много попыток. Подождите пару минут.",
});

/**
 * A code without an entry, or an error without a code, gets the general sentence.
 */
export const linkErrorText = (error: unknown): string =>
  LINK_ERROR_COPY[String(errorCodeOf(error))] ??
  "Не получилось связать аккаунты. Попробуйте ещё раз.";

/**
 * Four reasons are cut to "a · b · c". An empty list joins to an empty text, which `||` replaces.
 */
export const candidateReasonsText = ({ reasons }: LinkAccountCandidate): string =>
  reasons.slice(0, 3).join(" · ") || "Пока пусто";
