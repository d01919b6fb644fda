/*
 * Takes a guest through signing in and, if no name is known afterwards, through a second sheet
 * that asks for one. The sign-in sheet shows as long as `nameless` is null. Its onSaved either
 * puts the fresh session there, which swaps in the name sheet, or ends with onDone straight away.
 * The name sheet ends in onDone too, whether a name was saved or the sheet dismissed.
 */
import { useState } from "react";
import { rememberDismissed } from "../../api/account/name-ask";
import { peekBootstrapCopy } from "../../api/start/bootstrap-stored";
import { isIosShell } from "../../core/host/kind";
import { currentSession, isGuestSession } from "../../core/session/scope";
import { type GuestSaveSheetProps, GuestSignInSheet } from "../../shell/guest/GuestSaveSheet";
import { NameSheet } from "../shared/NameSheet";

export const WOW_SAVE_COPY = {
  title: "Сохраните путь",
  lead: "Войдите — серия, разборы и путь будут на всех устройствах и в Telegram.",
  leadIphone: "Войдите — серия, разборы и путь будут на всех ваших устройствах.",
  nameLead: "Так будем в приветствии и разборах.",
  nameSave: "Готово",
} as const;

interface WowSaveSheetProps extends Omit<GuestSaveSheetProps, "onSaved"> {
  nameMissing?: () => boolean;
  onNamed?: (name: string) => void;
  /** After a sign-in, and the name that may follow it. */
  onDone: () => void;
}

/** Asks a guest to sign in before the week begins, and then what to call them. */
export function WowSaveSheet({ nameMissing, onNamed, onDone, ...sheet }: WowSaveSheetProps) {
  const [nameless, setNameless] = useState<ReturnType<typeof currentSession>>(null);

  function askNameOrFinish() {
    const session = isGuestSession() ? null : currentSession();
    const profile = session && peekBootstrapCopy(session.accessToken)?.profile;
    // Either sign is enough: the caller's nameMissing, or a stored profile whose firstName is
    // empty. Without a stored profile and without nameMissing the name isn't asked for.
    if (session && (nameMissing?.() || (profile && !profile.firstName))) setNameless(session);
    else onDone();
  }

  if (!nameless) {
    return (
      <GuestSignInSheet
        {...sheet}
        title={WOW_SAVE_COPY.title}
        lead={isIosShell() ? WOW_SAVE_COPY.leadIphone : WOW_SAVE_COPY.lead}
        reviewToggle="footer"
        onSaved={askNameOrFinish}
      />
    );
  }

  // Shared by saving and dismissing, so the account is remembered in both cases, before onDone.
  const finish = () => {
    rememberDismissed(nameless.accountId);
    onDone();
  };
  return (
    <NameSheet
      open={sheet.open}
      accessToken={nameless.accessToken}
      lead={WOW_SAVE_COPY.nameLead}
      saveLabel={WOW_SAVE_COPY.nameSave}
      focusesField
      onSaved={(name) => {
        onNamed?.(name);
        finish();
      }}
      onDismiss={finish}
    />
  );
}
