import type { MicPermissionAdapter } from "../../voice/mic/mic-permission";

export interface MicGate {
  /** On "go" the recorder may start; the platform may still ask then. */
  ensure(): Promise<"go" | "refused">;
}

interface MicGatePlan {
  port: Pick<MicPermissionAdapter, "read" | "request">;
  /** Says why before the platform asks. False: the explanation was dismissed. */
  explain(): Promise<boolean>;
  refused(): void;
}

/** Between a newcomer's first press and the platform's own question. */
export function createMicGate({ port, explain, refused }: MicGatePlan): MicGate {
  let isRunning = false;

  async function pass() {
    let permission = await port.read();
    if (permission === "ask") {
      if (!(await explain())) return "refused";
      permission = await port.request();
    }
    if (permission !== "refused") return "go";
    refused();
    return "refused";
  }

  return {
    async ensure() {
      if (isRunning) return "refused";
      isRunning = true;
      try {
        return await pass();
      } finally {
        isRunning = false;
      }
    },
  };
}
