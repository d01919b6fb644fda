import { useAnswer } from "../../core/session/use-answer";

/** "replies": the assistant's answers are marked as its own. "on": it is also announced and awaited. */
export type SupportAssistantMode = "off" | "replies" | "on";

export function useSupportAssistantMode(flag: boolean, token: string): SupportAssistantMode {
  const [consent] = useAnswer(token, `assistant ${flag}`, async () => {
    if (!flag) return false;
    const { aiConsentRecorded } = await import("../../shell/consent/consent-gate");
    return aiConsentRecorded(token);
  });
  if (!flag) return "off";
  return consent.stage === "ready" && consent.data ? "on" : "replies";
}
