/*
 * Leaves the press to its caller, since views start Telegram differently, but rests by itself
 * while isStarting holds.
 */
import { Button } from "../../../ui/kit/Button";
import { WEB_SIGN_IN_COPY } from "../copy";
import { useSignIn } from "./use-sign-in";

export function TelegramButton({ onClick }: { onClick: () => void }) {
  const { isStarting } = useSignIn();
  return (
    <Button size="lg" full icon="send" disabled={isStarting} onClick={onClick}>
      {isStarting ? WEB_SIGN_IN_COPY.starting : WEB_SIGN_IN_COPY.signInTelegram}
    </Button>
  );
}
