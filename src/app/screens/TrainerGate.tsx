/*
 * Holds a trainer back until the usage counters are in the root, unless it opens on something
 * uncounted. Meanwhile it shows a loading gate that can ask for the counters or lead back. The
 * answer goes into the root, and the field read here then redraws the gate with its children.
 */
import type { ReactNode } from "react";
import { getQuotas } from "../../api/trainers/usage";
import { holdSession } from "../../core/session/hold-session";
import { TrainerLoadGate } from "../../ui/state/trainers/TrainerLoadGate";
import { trainerExitScreen } from "../navigation/navigation";
import { openScreen } from "../navigation/open-screen";
import { useField } from "../root/fields";
import { useRoot } from "../root/root";
import { ScreenLoadingSection } from "./ScreenLoadingSection";

interface TrainerGateProps {
  token: string;
  /** It opens on something that costs no round. */
  isUncounted?: boolean;
  children: ReactNode;
}

/** Some trainers count their rounds, and open only when it is known how many are left. */
export function TrainerGate({ token, isUncounted = false, children }: TrainerGateProps) {
  const root = useRoot();
  // Null means not yet known; counters that show nothing left still open the gate.
  const isKnown = useField(root.data, "quotas") !== null;
  if (isKnown || isUncounted) return children;

  async function ask() {
    // Taken before the request, so that the answer is held against the session that asked for it.
    const sameSession = holdSession(token);
    const quotas = sameSession(await getQuotas(token));
    root.data.set({ quotas });
  }
  return (
    <TrainerLoadGate
      loading={<ScreenLoadingSection label="Загружаем тренировку…" />}
      onAsk={() => void ask().catch(() => {})}
      onBack={() => openScreen(root, trainerExitScreen(root))}
    />
  );
}
