import { ask } from "../endpoint";
import { asRecord, stringValue } from "../readers";

/** Gives the name as the server has kept it. */
export async function updateDisplayName(token: string, name: string): Promise<string> {
  const answer = await ask(token, "PATCH /v1/me/display-name", { displayName: name });
  const displayName = stringValue(asRecord(answer).displayName);
  if (!displayName) throw new Error("Display name response is incomplete");
  return displayName;
}
