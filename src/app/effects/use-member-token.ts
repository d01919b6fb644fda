import { isGuestSession } from "../../core/session/scope";
import { useField } from "../root/fields";
import { useRoot } from "../root/root";

/**
 * For what the server knows of members only. Asked about a guest of the phone apps, it answers that
 * they have to sign in, and they would be asked to, out of the blue.
 */
export function useMemberToken(): string | undefined {
  const session = useField(useRoot().boot, "session");
  return session && !isGuestSession() ? session.accessToken : undefined;
}
