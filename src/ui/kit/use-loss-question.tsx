import { useEffect, useState } from "react";
import { useHideChrome } from "../state/chrome-hide";
import { useBackCloses } from "../state/use-back-closes";
import { ConfirmDialog } from "./ConfirmDialog";

interface Unsent {
  /** There is a recording that would be lost. */
  isHeld: boolean;
  /** It waits on the device as well: leaving loses nothing, and only what takes its place asks. */
  isKept?: boolean;
  onBack: () => void;
  title: string;
  text: string;
}

/**
 * Asks before a recording that wasn't sent is thrown away: on back by itself, elsewhere through
 * `beforeLoss(act)`, and for buttons that leave through `leave`. Tabs, which would ask nobody, are away
 * meanwhile. The `question` has to be drawn.
 */
export function useLossQuestion({ isHeld, isKept = false, onBack, title, text }: Unsent) {
  const [loss, setLoss] = useState<{ act: () => void } | null>(null);
  const beforeLoss = (act: () => void) => () => (isHeld ? setLoss({ act }) : act());
  const isLostOnBack = isHeld && !isKept;
  const leave = isLostOnBack ? beforeLoss(onBack) : onBack;
  useBackCloses(leave, isLostOnBack);
  useHideChrome(isLostOnBack, false, isLostOnBack);

  // It may go by itself while somebody is still being asked.
  useEffect(() => {
    if (!isHeld) setLoss(null);
  }, [isHeld]);

  const question = (
    <ConfirmDialog
      open={loss !== null}
      tone="danger"
      title={title}
      confirmLabel="Удалить"
      cancelLabel="Оставить"
      onConfirm={() => {
        setLoss(null);
        loss?.act();
      }}
      onCancel={() => setLoss(null)}
    >
      {text}
    </ConfirmDialog>
  );
  return { beforeLoss, leave, question };
}
