import { useState } from "react";
import { isNameAskDismissed, rememberDismissed } from "../../api/account/name-ask";
import { NameSheet } from "../shared/NameSheet";

interface NameAskHostProps {
  session: { accessToken: string; profile: { id: string } };
  /** False: not yet. Undefined: something else holds the screen, and an open sheet steps aside. */
  active: boolean | undefined;
  onSaved: (name: string) => void;
}

/** Asks somebody without a name for one, once, on the home screen. */
export function NameAskHost({ session, active, onSaved }: NameAskHostProps) {
  const accountId = session.profile.id;
  const [dismissedFor, setDismissedFor] = useState<string | null>(null);
  const [isArmed, setArmed] = useState(false);
  if (active && !isArmed) setArmed(true);
  if (dismissedFor === accountId || isNameAskDismissed(accountId)) return null;

  function dismiss() {
    rememberDismissed(accountId);
    setDismissedFor(accountId);
  }

  return (
    <NameSheet
      open={isArmed && active !== undefined}
      accessToken={session.accessToken}
      lead="Так и будем — в приветствии и разборах."
      saveLabel="Сохранить"
      onSaved={onSaved}
      onDismiss={dismiss}
    />
  );
}
