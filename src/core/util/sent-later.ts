import { isSignInLapsed } from "../session/sign-in-lapse";

/** Ends a sentence about what waits on this device: "Сохранено — отправим, …". */
export function whenSentLater(): string {
  if (navigator.onLine === false) return "когда появится сеть";
  return isSignInLapsed() ? "когда вход восстановится" : "когда ответит сервер";
}
