/*
 * Asks for a name in a sheet and saves it on the server. The typed text lives in local state, and
 * its trimmed form decides whether saving is possible. The button and the form's own submit meet
 * in `submit`, which starts the action; its stage then drives the loading state, the locks and the
 * error line.
 */
import { type FormEvent, useEffect, useRef, useState } from "react";
import { updateDisplayName } from "../../api/account/display-name";
import { isApiError } from "../../core/api/errors";
import { useAction } from "../../core/session/use-action";
import { Button } from "../../ui/kit/Button";
import { ErrorLine } from "../../ui/kit/ErrorLine";
import { Sheet } from "../../ui/sheet/Sheet";
import { NAME_FIELD } from "./name-field";
import "../../ui/patterns/Field.css";
import "./RunSheet.css";

interface NameSheetProps {
  open: boolean;
  accessToken: string;
  lead: string;
  saveLabel: string;
  /** The field takes the focus as the sheet opens. */
  focusesField?: boolean;
  /** With the name as the server has kept it. */
  onSaved: (name: string) => void;
  onDismiss: () => void;
}

/** Asks what to call somebody, and saves it. */
export function NameSheet({
  open,
  accessToken,
  lead,
  saveLabel,
  focusesField = false,
  onSaved,
  onDismiss,
}: NameSheetProps) {
  // Kept outside the sheet's content, so the text outlasts a change of `open` while this component
  // stays mounted.
  const [text, setText] = useState("");
  const field = useRef<HTMLInputElement>(null);
  // Three spaces give an empty name, which disables the button; " Анна " is sent as "Анна".
  const name = text.trim();
  const [saving, save] = useAction(accessToken, async (sameSession) => {
    onSaved(sameSession(await updateDisplayName(accessToken, name)));
  });
  // A running save locks the field, the second button and closing, so the name can't change
  // midway.
  const isSaving = saving.stage === "running";

  useEffect(() => {
    if (open && focusesField) field.current?.focus({ preventScroll: true });
  }, [open, focusesField]);

  // The button stands in the footer, outside the form, so it needs its own click handler. Enter in
  // the field arrives as a form event, whose default would reload the page. Enter also gets past
  // the disabled button, hence the second check for an empty name.
  function submit(event?: FormEvent) {
    event?.preventDefault();
    if (name) void save();
  }

  const footer = (
    <div className="sv-run-sheet__actions">
      <Button full size="lg" disabled={!name} loading={isSaving} onClick={submit}>
        {saveLabel}
      </Button>
      <Button full variant="ghost" disabled={isSaving} onClick={onDismiss}>
        Не сейчас
      </Button>
    </div>
  );
  // After a failure the text stays for another try. Status 400 is put down to the name itself, any
  // other error to the connection.
  return (
    <Sheet
      open={open}
      title="Как к вам обращаться?"
      footer={footer}
      onClose={() => isSaving || onDismiss()}
    >
      <form className="sv-run-sheet__form" onSubmit={submit}>
        <p className="sv-lead">{lead}</p>
        <label className="sv-field">
          <span className="sv-field-label">Имя</span>
          <input
            ref={field}
            className="sv-input"
            {...NAME_FIELD}
            placeholder="Имя"
            disabled={isSaving}
            value={text}
            onChange={({ target }) => setText(target.value)}
          />
        </label>
        {saving.stage === "failed" && (
          <ErrorLine
            text={
              isApiError(saving.error, { status: 400 })
                ? "Напишите имя буквами."
                : "Не удалось сохранить. Проверьте интернет и попробуйте ещё раз."
            }
          />
        )}
      </form>
    </Sheet>
  );
}
