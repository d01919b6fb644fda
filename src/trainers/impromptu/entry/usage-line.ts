import { quotaOutLine, quotaState } from "../../framework/quota";
import type { ImpromptuSession } from "../session/session";

/** Empty while there are topics left. */
export const spinUsageLine = ({ spin }: ImpromptuSession): string =>
  spin.counter ? quotaOutLine(quotaState("spin", spin.counter)) : "";
