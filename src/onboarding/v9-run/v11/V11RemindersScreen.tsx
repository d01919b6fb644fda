/*
 * Lets the person pick an hour for the daily reminder and then confirm or decline. It serves both
 * the push ask and the later reminder offer: the caller supplies the hours, the label and what
 * confirming does. The chosen hour and the saving stage live here, while moving on to another
 * screen is left to the caller's callbacks.
 */
import { type KeyboardEvent, useState } from "react";
import { hapticSelection } from "../../../core/bridge/haptics";
import { formatHourLabel } from "../../../core/dates-ru";
import { indexAfterKey } from "../../../core/util/index-after-key";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { Button } from "../../../ui/kit/Button";
import { ErrorLine } from "../../../ui/kit/ErrorLine";
import { V11TopBar } from "../../shared/V11TopBar";
import type { ReminderOffer } from "./phone-asks";
import "../../../ui/patterns/Field.css";
import "../../../ui/patterns/Segments.css";
import "./v11.css";

interface V11RemindersScreenProps {
  offer: ReminderOffer;
  phraseDone: boolean;
  /**
   * The push ask passes its own label; the offer after the path relies on the default.
   */
  confirmLabel?: string;
  /** Fails when the hour was not saved. */
  onEnable: (hour: number) => Promise<void>;
  onSkip: () => void;
}

export function V11RemindersScreen(props: V11RemindersScreenProps) {
  const { offer, phraseDone, confirmLabel = "Включить напоминания", onEnable, onSkip } = props;
  // The offer's hour is just the starting choice; a later change of the offer does not move it
  // while the screen is mounted.
  const [chosen, setChosen] = useState(offer.hour);
  const [stage, setStage] = useState<"choosing" | "saving" | "failed">("choosing");
  const isSaving = stage === "saving";

  function choose(hour: number) {
    hapticSelection();
    setChosen(hour);
  }

  // Arrow movement for a radio group made of buttons: one button is in the tab order, and keys
  // move both choice and focus. With hours 9, 13, 19 and 21, a step from index 2 to 3 chooses 21
  // and focuses the fourth button.
  function moveByKey(event: KeyboardEvent<HTMLElement>, index: number) {
    const next = indexAfterKey(event.key, index, offer.hours.length);
    // Keys that mean no movement keep their normal effect, so Tab can still leave the group.
    if (next === null) return;
    event.preventDefault();
    choose(offer.hours[next] ?? chosen);
    // Finds the button by position, so the group must hold exactly one button per hour, in the
    // order of the hours. Focus from script works although that button still has a tabIndex of -1.
    event.currentTarget.parentElement?.querySelectorAll("button")[next]?.focus();
  }

  // Both outcomes are handled here, so a rejected save does not escape as an unhandled rejection.
  // A failure shows the error line and frees the buttons, with the chosen hour kept for another
  // try.
  function save() {
    setStage("saving");
    onEnable(chosen).then(
      () => setStage("choosing"),
      () => setStage("failed"),
    );
  }

  // Declining is locked during a save, so a skip can't overlap an answer that is still being
  // stored.
  const action = (
    <>
      <Button full size="lg" loading={isSaving} onClick={save}>
        {confirmLabel}
      </Button>
      <button type="button" className="sv-link" disabled={isSaving} onClick={onSkip}>
        Не сейчас
      </button>
    </>
  );
  return (
    <DetailFrame bar={<V11TopBar title="Напоминания" />} action={action}>
      <img className="sv-v11-photo" src="/communications/mascot-v2/streak_week.jpg" alt="" />
      <h1 className="sv-title">
        {phraseDone ? "Серия началась. Напомнить завтра?" : "Напомнить завтра?"}
      </h1>
      <p className="sv-detail__lead">
        {offer.channel === "telegram"
          ? "Одно сообщение в день — в Telegram, в удобное время. Без рассылок."
          : "Одно уведомление в день, в удобное время. Без рассылок."}
      </p>
      <div className="sv-segments" role="radiogroup" aria-label="Время напоминания">
        {offer.hours.map((hour, index) => (
          // biome-ignore lint/a11y/useSemanticElements: the segments are buttons, as everywhere
          <button
            key={hour}
            type="button"
            role="radio"
            aria-checked={hour === chosen}
            tabIndex={hour === chosen ? 0 : -1}
            disabled={isSaving}
            onClick={() => choose(hour)}
            onKeyDown={(event) => moveByKey(event, index)}
          >
            {formatHourLabel(hour)}
          </button>
        ))}
      </div>
      {stage === "failed" && (
        <ErrorLine text="Не получилось сохранить. Попробуйте ещё раз — или включите позже в профиле." />
      )}
    </DetailFrame>
  );
}
