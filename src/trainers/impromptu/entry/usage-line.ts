import { gateCopy, quotaOutLine, quotaState } from "../../framework/quota";
import type { ImpromptuSession } from "../session/session";

/** Empty while there are topics left. The last one is still to be spoken on: until then the day isn't over. */
export function spinUsageLine({ spin, state }: ImpromptuSession): string {
  const line = spin.counter ? quotaOutLine(quotaState("spin", spin.counter)) : "";
  if (!line || state.phase !== "drawn") return line;
  const { title, body } = gateCopy("spin", "blocked", spin.counter);
  return body ?? title;
}
