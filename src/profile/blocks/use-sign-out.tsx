/*
 * Gives a profile its sign-out action together with the dialog that may stand before it. A press
 * looks for losses: with none it leaves at once, otherwise the loss is kept in state, which opens
 * the dialog, and only its confirmation leaves.
 */
import { useState } from "react";
import { listOnlyCopies } from "../../core/session/data-owner";
import { currentSession, isGuestSession } from "../../core/session/scope";
import { ConfirmDialog } from "../../ui/kit/ConfirmDialog";
import type { ProfileLayoutProps } from "../profile-props";
import { useSignOutHandler } from "./use-host";

interface Loss {
  title: string;
  text: string;
}

const GUEST_LOSS =
  "Вы занимаетесь без входа, поэтому серия и разборы пропадут. Чтобы сохранить их, сначала войдите.";

/** What nobody could bring back after signing out. */
function findLoss(): Loss | null {
  const session = currentSession();
  const onlyCopies = session && listOnlyCopies(session);
  const fromDevice = onlyCopies && `При выходе удалятся ${onlyCopies}.`;
  // A guest is asked even when the device holds nothing unsent, since the streak and reviews go
  // anyway.
  if (isGuestSession()) {
    const text = fromDevice ? `${GUEST_LOSS} ${fromDevice}` : GUEST_LOSS;
    return { title: "Выйти без сохранения?", text };
  }
  if (!fromDevice) return null;
  const text = `${fromDevice} Они есть только на этом устройстве.`;
  return { title: "Выйти из аккаунта?", text };
}

/** The way out, where there is one. It asks first if something would be lost; `question` has to be drawn. */
export function useSignOut({ onWebSignOut }: Pick<ProfileLayoutProps, "onWebSignOut">) {
  // The phone app's handler comes before the page's. With neither, `signOut` is undefined and
  // callers can leave the button out.
  const leave = useSignOutHandler() ?? onWebSignOut;
  const [loss, setLoss] = useState<Loss | null>(null);

  function press() {
    // Looked up at the press, so a draft written since the last render counts.
    const found = findLoss();
    if (found) setLoss(found);
    else leave?.();
  }
  const question = (
    <ConfirmDialog
      open={loss !== null}
      tone="danger"
      title={loss?.title ?? ""}
      confirmLabel="Выйти"
      cancelLabel="Остаться"
      onConfirm={() => {
        setLoss(null);
        leave?.();
      }}
      onCancel={() => setLoss(null)}
    >
      {loss?.text}
    </ConfirmDialog>
  );
  return { signOut: leave && press, question };
}
