/*
 * Asks a yes-or-no question and saves the answer as practiceEnabled. OpenSheet is mounted just
 * while the sheet is open, and both buttons go through one action, whose stage drives their state
 * and the error line. A saved answer closes the sheet; a failed one leaves it open for another
 * try.
 */
import { useEffect, useRef } from "react";
import { updateReminderPrefs } from "../../api/account/reminders";
import { useAction } from "../../core/session/use-action";
import { Button } from "../../ui/kit/Button";
import { ErrorLine } from "../../ui/kit/ErrorLine";
import { Sheet } from "../../ui/sheet/Sheet";
import "./PushAsk.css";

interface PracticeReminderOptInProps {
  open: boolean;
  accessToken: string | null;
  onClose: () => void;
}

/** Asks after the first saved practice whether the next one may be called to mind. */
export const PracticeReminderOptInSheet = ({ open, ...sheet }: PracticeReminderOptInProps) =>
  // Another account, or another opening, begins anew: an older answer then closes nothing.
  open && <OpenSheet key={sheet.accessToken} {...sheet} />;

function OpenSheet({ accessToken, onClose }: Omit<PracticeReminderOptInProps, "open">) {
  const isOpen = useRef(true);
  useEffect(() => {
    // Set again here because React's strict mode runs the cleanup and the effect once more on the
    // same ref, which would otherwise stay false.
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);
  const [saving, save] = useAction(accessToken ?? "", async (sameSession, isWanted: boolean) => {
    // "Not now" is saved too, as false, whereas closing the sheet by itself writes nothing.
    sameSession(await updateReminderPrefs(accessToken ?? "", { practiceEnabled: isWanted }));
    if (isOpen.current) onClose();
  });
  const isSaving = saving.stage === "running";
  // Without a token both buttons are off, so the empty fallback above is not sent by a tap.
  const isOff = isSaving || !accessToken;
  return (
    <Sheet
      open
      title="Напоминать о практике?"
      onClose={onClose}
      footer={
        <div className="sv-push-choice">
          <Button full size="lg" disabled={isOff} loading={isSaving} onClick={() => save(true)}>
            {isSaving ? "Сохраняем…" : "Да, напоминайте"}
          </Button>
          <Button full variant="ghost" disabled={isOff} onClick={() => save(false)}>
            Не сейчас
          </Button>
        </div>
      }
    >
      <p>
        Первый шаг уже есть. Можно прислать короткое напоминание, когда пора потренироваться снова.
      </p>
      {saving.stage === "failed" && (
        <ErrorLine text="Не удалось сохранить выбор. Попробуйте ещё раз." />
      )}
    </Sheet>
  );
}
