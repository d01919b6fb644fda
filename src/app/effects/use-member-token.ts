import { useGuestMode } from "../../core/session/use-guest-mode";
import { useField } from "../root/fields";
import { useRoot } from "../root/root";

/**
 * For what the server knows of members only. Asked about a guest of the phone apps, it answers that
 * they have to sign in, and they would be asked to, out of the blue.
 */
export function useMemberToken(): string | undefined {
  const session = useField(useRoot().boot, "session");
  const isGuest = useGuestMode();
  return session && !isGuest ? session.accessToken : undefined;
}
