import { useEffect } from "react";
import { onSignInBack } from "../../core/session/sign-in-lapse";
import { sendWaitingReports } from "../overlays/waiting-reports";
import { useField } from "../root/fields";
import { type Root, tokenOf, useRoot } from "../root/root";
import { refreshSupportTickets } from "./support-tickets";
import { useMemberToken } from "./use-member-token";

/** Problems told before the sign-in become tickets after it, or once the line is back. */
export function useWaitingReports(): void {
  const root = useRoot();
  const isMember = useMemberToken() !== undefined;
  const isReady = useField(root.boot, "phase") === "ready";

  useEffect(() => {
    if (!isMember || !isReady) return undefined;
    let sending = Promise.resolve();
    const send = () => {
      sending = sending.then(() => sendNow(root));
    };
    send();
    window.addEventListener("online", send);
    const forgetSignIn = onSignInBack(send);
    return () => {
      window.removeEventListener("online", send);
      forgetSignIn();
    };
  }, [root, isMember, isReady]);
}

async function sendNow(root: Root) {
  const token = tokenOf(root);
  try {
    if (token && (await sendWaitingReports(token))) {
      await refreshSupportTickets(root, { force: true });
    }
  } catch {
    // They wait for the next start, or the next connection.
  }
}
