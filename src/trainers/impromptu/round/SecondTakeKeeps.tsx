import { RetryOnScreenText } from "../retry/RetryOnScreenText";
import type { ImpromptuSession } from "../session/session";

/** What a second attempt keeps in sight of the first one. */
export function SecondTakeKeeps({ session }: { session: ImpromptuSession }) {
  const { isSecondTake, keeps } = session;
  if (!isSecondTake) return null;
  return <>{keeps.text && <RetryOnScreenText {...keeps.text} />}</>;
}
