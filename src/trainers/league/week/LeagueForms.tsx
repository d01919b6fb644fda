/*
 * Holds the league's forms for joining, changing one's nickname and leaving, with the list of
 * rules that the join form shows too. Each form sends its request through `useAction`, which gives
 * the running stage for the button and a `sameSession` check for the answer. Joining and leaving
 * pass the server's new view to the parent, but saving a nickname only reports that it is done.
 * Errors are turned into text here: joining and leaving read them from the failed stage, and the
 * nickname form keeps its own.
 */
import { type FormEvent, useId, useState } from "react";
import { hapticNotify } from "../../../core/bridge/haptics";
import { isIosShell } from "../../../core/host/kind";
import { isStoreNativeShell } from "../../../core/host/shell-info";
import { useAction } from "../../../core/session/use-action";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Choice } from "../../../ui/kit/Choices";
import { ErrorNotice } from "../../../ui/kit/ErrorNotice";
import {
  joinBlocks,
  joinLeague,
  type LeagueView,
  leaveLeague,
  nicknameRejection,
  saveLeagueNickname,
} from "../league-api";
import { LEAGUE_BLOCK_COPY } from "../league-copy";
import {
  LEAGUE_COPY,
  LEAGUE_JOIN_COPY,
  LEAGUE_NICKNAME_COPY,
  LEAGUE_RULES,
  LEAGUE_RULES_NO_DUELS,
  nicknameFieldError,
  nicknameRejectionText,
} from "./copy";
import "../../../ui/patterns/Field.css";
import "./LeagueForms.css";

/** What the server said to somebody who wanted to join. */
export function joinErrorText(error: unknown): string {
  // A refused nickname is told first, because that is something the person can put right in the
  // field.
  const rejection = nicknameRejection(error);
  if (rejection) return nicknameRejectionText(rejection);
  // A code without a text becomes an empty string and is filtered out. Two known blocks give two
  // sentences with a space between them; if none is known, the general failure text stands in, so
  // the result isn't blank for want of a text.
  const blocks = joinBlocks(error).map((code) => LEAGUE_BLOCK_COPY[code] ?? "");
  return blocks.filter(Boolean).join(" ") || LEAGUE_COPY.saveFailed;
}

export function RulesList() {
  // The two checks are separate: the native store shell picks the list without duels, and the iOS
  // shell adds one more line to whichever list was picked.
  const lines = isStoreNativeShell() ? LEAGUE_RULES_NO_DUELS : LEAGUE_RULES;
  return (
    <ul className="sv-league-rules">
      {[...lines, ...(isIosShell() ? [LEAGUE_JOIN_COPY.apple] : [])].map((line) => (
        <li key={line}>
          <BoundText text={line} />
        </li>
      ))}
    </ul>
  );
}

interface NicknameFieldProps {
  value: string;
  error: string | null;
  hint: string;
  onChange: (text: string) => void;
  onLeave?: () => void;
}

function NicknameField({ value, error, hint, onChange, onLeave }: NicknameFieldProps) {
  // The id ties the label to the input, and with `foot` added it ties the input to the line below,
  // which holds either the hint or the error.
  const id = useId();
  return (
    <div className="sv-field">
      <label className="sv-field-label" htmlFor={id}>
        {LEAGUE_JOIN_COPY.nicknameLabel}
      </label>
      <input
        id={id}
        className="sv-input"
        // A longer one is told what is wrong with it, and not cut.
        maxLength={30}
        autoComplete="off"
        placeholder={LEAGUE_JOIN_COPY.nicknamePlaceholder}
        value={value}
        aria-invalid={error !== null}
        aria-describedby={`${id}foot`}
        onChange={({ target }) => onChange(target.value)}
        onBlur={onLeave}
      />
      <p id={`${id}foot`} className={error ? "sv-error" : "sv-field-foot"} aria-live="polite">
        <span>
          <BoundText text={error ?? hint} />
        </span>
      </p>
    </div>
  );
}

interface JoinFormProps {
  token: string;
  onJoined: (view: LeagueView) => void;
}

export function JoinForm({ token, onJoined }: JoinFormProps) {
  const [nickname, setNickname] = useState("");
  // Keeps the field's error back until the field has been left or the form sent, so nobody is
  // corrected while still typing for the first time.
  const [isTouched, setTouched] = useState(false);
  const [accepts, setAccepts] = useState(false);
  const [isAdult, setAdult] = useState(false);
  const fieldError = nicknameFieldError(nickname);
  const mayJoin = accepts && isAdult;

  const [joining, join] = useAction(token, async (sameSession) => {
    try {
      // A field that is empty or holds only spaces is sent as null, and other names go without the
      // spaces around them. Both constants are true by the time this runs, since `submit` asks for
      // both ticks.
      const body = { acceptRules: true, adult: true, nickname: nickname.trim() || null } as const;
      onJoined(sameSession(await joinLeague(token, body)));
    } catch (error) {
      // The error is thrown on so that `useAction` reaches its failed stage, from which the notice
      // below takes its text. Swallowing it here would leave the form silent.
      if (!sameSession.isOver(error)) hapticNotify("warning");
      throw error;
    }
  });

  function submit(event: FormEvent) {
    // Without this the browser would send the form itself and load the page anew.
    event.preventDefault();
    setTouched(true);
    // The ticks are checked here as well as on the button, and a nickname with an error stops the
    // request before it is sent.
    if (mayJoin && !fieldError) void join();
  }

  return (
    <form className="sv-league-form" onSubmit={submit}>
      <RulesList />
      <NicknameField
        value={nickname}
        error={isTouched ? fieldError : null}
        hint={LEAGUE_JOIN_COPY.nicknameHint}
        onChange={setNickname}
        onLeave={() => setTouched(true)}
      />
      <div className="sv-rows">
        <Choice
          type="checkbox"
          label={LEAGUE_JOIN_COPY.rules}
          checked={accepts}
          onChange={() => setAccepts(!accepts)}
        />
        <Choice
          type="checkbox"
          label={LEAGUE_JOIN_COPY.adult}
          checked={isAdult}
          onChange={() => setAdult(!isAdult)}
        />
      </div>
      {joining.stage === "failed" && <ErrorNotice text={joinErrorText(joining.error)} />}
      <Button
        type="submit"
        size="lg"
        full
        disabled={!mayJoin}
        loading={joining.stage === "running"}
      >
        {LEAGUE_JOIN_COPY.submit}
      </Button>
    </form>
  );
}

interface NicknameFormProps {
  token: string;
  /** Empty for who has the one that everybody begins with. */
  current: string;
  onSaved: () => void;
}

export function NicknameForm({ token, current, onSaved }: NicknameFormProps) {
  const [nickname, setNickname] = useState(current);
  const [error, setError] = useState<string | null>(null);

  // `wanted` is the new name, or null to go back to the one that everybody begins with. Both
  // buttons come through here, so they share the running stage and the error.
  const [saving, save] = useAction(token, async (sameSession, wanted: string | null) => {
    setError(null);
    try {
      // The answer itself isn't used; it passes through `sameSession` only so that nothing is
      // reported as saved once the session is over.
      sameSession(await saveLeagueNickname(token, wanted));
    } catch (error) {
      // Errors end here and aren't thrown on, so the text comes from `error` and not from the
      // action's stage.
      if (sameSession.isOver(error)) return;
      const rejection = nicknameRejection(error);
      setError(rejection ? nicknameRejectionText(rejection) : LEAGUE_COPY.saveFailed);
      return;
    }
    // Reached only after a successful save, since each path through the catch returns.
    hapticNotify("success");
    onSaved();
  });
  const isSaving = saving.stage === "running";

  function submit(event: FormEvent) {
    event.preventDefault();
    const wanted = nickname.trim();
    // An empty field is refused as a matter of length and doesn't count as a reset. Only the
    // second button sends null.
    const problem = wanted ? nicknameFieldError(wanted) : nicknameRejectionText("length");
    setError(problem);
    if (!problem) void save(wanted);
  }

  return (
    <form className="sv-league-form" onSubmit={submit}>
      <NicknameField
        value={nickname}
        error={error}
        hint={LEAGUE_NICKNAME_COPY.hint}
        onChange={(text) => {
          // Typing removes the old error, which may no longer fit the new text; the next check
          // comes with the next submit.
          setNickname(text);
          setError(null);
        }}
      />
      <Button type="submit" size="lg" full loading={isSaving}>
        {LEAGUE_NICKNAME_COPY.save}
      </Button>
      <Button variant="ghost" full disabled={isSaving} onClick={() => void save(null)}>
        {LEAGUE_NICKNAME_COPY.reset}
      </Button>
    </form>
  );
}

interface LeaveConfirmProps {
  token: string;
  onLeft: (view: LeagueView) => void;
  onStay: () => void;
}

export function LeaveConfirm({ token, onLeft, onStay }: LeaveConfirmProps) {
  // There is no catch, so a failed request shows through the action's failed stage, and `onLeft`
  // runs only with a view in hand.
  const [leaving, leave] = useAction(token, async (sameSession) =>
    onLeft(sameSession(await leaveLeague(token))),
  );
  return (
    <div className="sv-league-form">
      <p>
        <BoundText text={LEAGUE_COPY.leaveText} />
      </p>
      {leaving.stage === "failed" && <ErrorNotice text={LEAGUE_COPY.saveFailed} />}
      <Button
        variant="secondary"
        size="lg"
        full
        loading={leaving.stage === "running"}
        onClick={() => void leave()}
      >
        {LEAGUE_COPY.leaveConfirm}
      </Button>
      <Button variant="ghost" full onClick={onStay}>
        {LEAGUE_COPY.stay}
      </Button>
    </div>
  );
}
