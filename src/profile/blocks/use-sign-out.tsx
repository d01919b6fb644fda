import { useState } from "react";
import { countUnsentReports } from "../../api/trainers/unsent-reports";
import { countWithPluralRu } from "../../core/plural-ru";
import { isGuestSession } from "../../core/session/scope";
import { tokenSubject } from "../../core/token-subject";
import { ConfirmDialog } from "../../ui/kit/ConfirmDialog";
import { readQueuedTakeIds } from "../../voice/offline/offline-take-list";
import type { ProfileLayoutProps } from "../profile-props";
import { useSignOutHandler } from "./use-host";

interface Loss {
  title: string;
  text: string;
}

const GUEST_LOSS: Loss = {
  title: "Выйти без сохранения?",
  text: "Вы занимаетесь без входа, поэтому серия и разборы пропадут. Чтобы сохранить их, сначала войдите.",
};

/** What nobody could bring back after signing out. */
function lossOf(accessToken: string): Loss | null {
  if (isGuestSession()) return GUEST_LOSS;
  const takes = readQueuedTakeIds(tokenSubject(accessToken) ?? "").length;
  const rounds = countUnsentReports(accessToken);
  const unsent = [
    takes > 0 && countWithPluralRu(takes, "запись", "записи", "записей"),
    rounds > 0 && countWithPluralRu(rounds, "тренировка", "тренировки", "тренировок"),
  ].filter(Boolean);
  if (unsent.length === 0) return null;
  return {
    title: "Выйти из аккаунта?",
    text: `Ещё не отправлено: ${unsent.join(", ")}. При выходе неотправленное удалится с этого устройства.`,
  };
}

/** The way out, where there is one. It asks first if something would be lost; `question` has to be drawn. */
export function useSignOut({
  accessToken,
  onWebSignOut,
}: Pick<ProfileLayoutProps, "accessToken" | "onWebSignOut">) {
  const leave = useSignOutHandler() ?? onWebSignOut;
  const [loss, setLoss] = useState<Loss | null>(null);

  function press() {
    const found = lossOf(accessToken);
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
