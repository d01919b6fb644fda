import { errorStatusOf } from "../util/error-fields";

/** The server knows the person no longer, or not any more from this launch. Trying again won't help. */
export function isSignInRefused(error: unknown): boolean {
  const status = errorStatusOf(error);
  return status === 401 || status === 403;
}

export const SIGN_IN_EXPIRED_TITLE = "Вход устарел";

/** The bot's handle as people know it, with its "@". */
export const signInExpiredHint = (botHandle: string) =>
  `Откройте приложение заново из чата с ботом ${botHandle}.`;
