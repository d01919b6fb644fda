import { createLateModule } from "../late-module";

/** "durable" asks for an answer that the person gave and the server has kept. */
export type AiConsentMode = "legacy" | "durable";

/** Decides whether somebody's speech and texts may be sent to AI. */
export interface AiConsentGate {
  /** Returns when the call may be sent, after asking the person if need be. Throws when it may not. */
  ensureAiConsent(
    path: string,
    method: string,
    token?: string | null,
    mode?: AiConsentMode,
  ): Promise<void>;
}

/** While nobody has plugged it in, `load` fails: without the gate nothing may leave the phone. */
export const aiConsentGate = createLateModule<AiConsentGate>();
