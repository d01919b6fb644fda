/*
 * Lets a person sign in with a login and a password. ReviewToggle asks its parent to show or hide
 * the form, and the parent holds the open state and gives both the same id. ReviewForm keeps what
 * is typed and passes it on as a request of kind review; it learns that an attempt has ended from
 * disabled going back to false.
 */
import { type FormEvent, useEffect, useRef, useState } from "react";
import { Button } from "../../ui/kit/Button";
import { GUEST_SAVE_COPY } from "./guest-save-copy";
import type { SignInRequest } from "./guest-sign-in";
import "../../ui/patterns/Field.css";

interface ReviewToggleProps {
  isOpen: boolean;
  /** The id that its `ReviewForm` gets. */
  formId: string;
  disabled: boolean;
  onToggle: (isOpen: boolean) => void;
}

/** Shows the form below, and hides it again. */
export const ReviewToggle = ({ isOpen, formId, disabled, onToggle }: ReviewToggleProps) => (
  <button
    type="button"
    className="sv-link sv-sign-in-review"
    disabled={disabled}
    aria-expanded={isOpen}
    aria-controls={isOpen ? formId : undefined}
    onClick={() => onToggle(!isOpen)}
  >
    {GUEST_SAVE_COPY.review}
  </button>
);

interface ReviewFormProps {
  id: string;
  takesFocus: boolean;
  /**
   * Also true while another way in is running, when busy is false.
   */
  disabled: boolean;
  /** This way of signing in is under way. */
  busy: boolean;
  /**
   * The result isn't used here: progress comes back through disabled and busy.
   */
  onSignIn: (request: SignInRequest) => unknown;
}

/** The way in for the stores' reviewers. */
export function ReviewForm({ id, takesFocus, disabled, busy, onSignIn }: ReviewFormProps) {
  const [login, setLogin] = useState("");
  const [password, setPassword] = useState("");
  const loginField = useRef<HTMLInputElement>(null);

  // Moves the cursor to the login when the form appears, if the parent wants that.
  useEffect(() => {
    if (takesFocus) loginField.current?.focus();
  }, [takesFocus]);
  // Runs when disabled changes. After an attempt that didn't go through, the login stays and the
  // password has to be typed again.
  useEffect(() => {
    if (!disabled) setPassword("");
  }, [disabled]);

  function submit(event: FormEvent) {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault();
    onSignIn({ kind: "review", login, password });
  }

  return (
    <form id={id} className="sv-sign-in-ways" onSubmit={submit}>
      <input
        ref={loginField}
        className="sv-input"
        aria-label="Логин"
        placeholder="Логин"
        autoComplete="username"
        autoCapitalize="none"
        value={login}
        onChange={({ target }) => setLogin(target.value)}
      />
      <input
        className="sv-input"
        type="password"
        aria-label="Пароль"
        placeholder="Пароль"
        autoComplete="current-password"
        value={password}
        onChange={({ target }) => setPassword(target.value)}
      />
      <Button full type="submit" variant="secondary" disabled={disabled}>
        {busy ? GUEST_SAVE_COPY.busy : "Войти"}
      </Button>
    </form>
  );
}
