import { type FormEvent, useEffect, useId, useRef, useState } from "react";
import { hapticImpact } from "../../core/bridge/haptics";
import { isAndroidShell } from "../../core/host/kind";
import { loadNativeShellInfo, nativeGoogleSignInAvailable } from "../../core/host/shell-info";
import { appleStoreRulesApply } from "../../core/outside-links";
import { Button } from "../../ui/kit/Button";
import { Sheet } from "../../ui/sheet/Sheet";
import { isFirstRunPolish } from "../../ui/switches/switches";
import { GUEST_SAVE_COPY } from "./guest-save-copy";
import { cancelNativeSignIn, type GuestSignInOutcome, type SignInRequest } from "./guest-sign-in";
import { AppleSignInButton, AppleSlowHint, GoogleSignInButton, useSlowFlag } from "./SignInButtons";
import "../../ui/patterns/Field.css";
import "./GuestSaveSheet.css";

export interface GuestSaveSheetProps {
  open: boolean;
  onSignIn: (request: SignInRequest) => Promise<GuestSignInOutcome>;
  onSaved?: () => void;
  onLater: () => void;
}

/** Asks a guest to sign in, so that the first day is kept. */
export function GuestSaveSheet(props: GuestSaveSheetProps) {
  const [isPolished] = useState(isFirstRunPolish);
  return (
    <GuestSignInSheet
      {...props}
      title={GUEST_SAVE_COPY.title}
      lead={appleStoreRulesApply() ? GUEST_SAVE_COPY.leadIphone : GUEST_SAVE_COPY.lead}
      note={GUEST_SAVE_COPY.laterNote}
      reviewToggle={isPolished ? "footer" : "body"}
    />
  );
}

interface GuestSignInSheetProps extends GuestSaveSheetProps {
  title: string;
  lead: string;
  note?: string;
  reviewToggle: "footer" | "body";
}

/** The ways in of the phone shell, under the words of whoever asks. */
export function GuestSignInSheet(props: GuestSignInSheetProps) {
  const { open, title, lead, note, reviewToggle, onLater } = props;
  const { running, error, signIn, retryApple } = useSignInAttempt(props);
  const hasGoogle = useGoogleOffer();
  const isAppleSlow = useSlowFlag(running === "apple");
  const [isReviewOpen, setReviewOpen] = useState(false);
  const formId = useId();
  const isBusy = running !== null;

  const buttonOf = (kind: "apple" | "google") => ({
    disabled: isBusy,
    busy: running === kind,
    onClick() {
      hapticImpact("medium");
      void signIn({ kind });
    },
  });
  const toggle = (
    <button
      type="button"
      className="sv-link guest-save-sheet__review"
      disabled={isBusy}
      aria-expanded={isReviewOpen}
      aria-controls={isReviewOpen ? formId : undefined}
      onClick={() => setReviewOpen(!isReviewOpen)}
    >
      {GUEST_SAVE_COPY.review}
    </button>
  );
  const footer = (
    <div className="guest-save-sheet__footer">
      <Button full variant="ghost" disabled={isBusy} onClick={onLater}>
        {GUEST_SAVE_COPY.later}
      </Button>
      {reviewToggle === "footer" && toggle}
    </div>
  );

  return (
    <Sheet
      open={open}
      title={title}
      className="guest-save-sheet"
      footer={footer}
      onClose={() => isBusy || onLater()}
    >
      <div className="guest-save-sheet__ways">
        <p className="sv-lead">{lead}</p>
        {!isAndroidShell() && <AppleSignInButton {...buttonOf("apple")} />}
        {isAppleSlow && <AppleSlowHint onRetry={retryApple} />}
        {hasGoogle && <GoogleSignInButton {...buttonOf("google")} />}
        {error && (
          <p className="sv-error" role="alert">
            {error === "timeout" ? GUEST_SAVE_COPY.timedOut : GUEST_SAVE_COPY.failed}
          </p>
        )}
        {note && <p className="sv-small">{note}</p>}
        {reviewToggle === "body" && toggle}
        {isReviewOpen && (
          <ReviewForm
            id={formId}
            takesFocus={reviewToggle === "footer"}
            running={running}
            signIn={signIn}
          />
        )}
      </div>
    </Sheet>
  );
}

type Running = SignInRequest["kind"] | null;

function useSignInAttempt({ onSignIn, onSaved }: GuestSaveSheetProps) {
  const [running, setRunning] = useState<Running>(null);
  const [error, setError] = useState<"failed" | "timeout" | null>(null);
  const attempt = useRef<{ isRetried: boolean }>(null);

  async function signIn(request: SignInRequest): Promise<void> {
    if (attempt.current) return;
    const own = { isRetried: false };
    attempt.current = own;
    setRunning(request.kind);
    setError(null);
    const outcome = await onSignIn(request).catch(() => "failed" as const);
    attempt.current = null;
    setRunning(null);

    if (outcome === "saved") onSaved?.();
    else if (outcome !== "cancelled") setError(outcome);
    else if (own.isRetried) await signIn(request);
  }

  function retryApple() {
    if (attempt.current) attempt.current.isRetried = true;
    void cancelNativeSignIn();
  }
  return { running, error, signIn, retryApple };
}

function useGoogleOffer(): boolean {
  const [isOffered, setOffered] = useState(false);
  useEffect(() => {
    loadNativeShellInfo().then(
      (info) => setOffered(nativeGoogleSignInAvailable(info)),
      () => {},
    );
  }, []);
  return isOffered;
}

interface ReviewFormProps {
  id: string;
  takesFocus: boolean;
  running: Running;
  signIn: (request: SignInRequest) => Promise<void>;
}

/** The way in for the stores' reviewers. */
function ReviewForm({ id, takesFocus, running, signIn }: ReviewFormProps) {
  const [login, setLogin] = useState("");
  const [password, setPassword] = useState("");
  const loginField = useRef<HTMLInputElement>(null);

  useEffect(() => {
    if (takesFocus) loginField.current?.focus();
  }, [takesFocus]);
  useEffect(() => {
    if (!running) setPassword("");
  }, [running]);

  function submit(event: FormEvent) {
    event.preventDefault();
    void signIn({ kind: "review", login, password });
  }

  return (
    <form id={id} className="guest-save-sheet__ways" onSubmit={submit}>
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
      <Button full type="submit" variant="secondary" disabled={running !== null}>
        {running === "review" ? GUEST_SAVE_COPY.busy : "Войти"}
      </Button>
    </form>
  );
}
