/*
 * Presents one scenario before the talk, with a single button that either starts a run or goes on
 * with the active one. It keeps no state: the caller passes the scenario and the outcome of the
 * last attempt, and onStart hands control back. Whatever props it doesn't name go to the header
 * untouched.
 */
import type { DialogScenario } from "../../../api/schemas/dialogs";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { Button } from "../../../ui/kit/Button";
import { DIALOGS_COPY } from "../dialogs-copy";
import type { DialogErrorKind } from "../model/failures";
import { CharacterFace, DialogNotice, DialogViewHeader, type DialogViewProps } from "../pieces";

const COPY = DIALOGS_COPY.intro;

interface DialogIntroProps extends DialogViewProps {
  scenario: DialogScenario;
  busy: boolean;
  /** The person didn't allow their words to be sent to AI. */
  declined: boolean;
  error: DialogErrorKind | null;
  hybrid: boolean;
  onStart: () => void;
}

/** What a talk is about, and with whom. */
export function DialogIntro({
  scenario,
  busy,
  declined,
  error,
  hybrid,
  onStart,
  ...back
}: DialogIntroProps) {
  const { title, modeTitle, character, context, activeRunId } = scenario;
  // An active run changes the button's label and also lifts the daily limit: with "daily_limit" a
  // new talk is disabled, but one already begun can still be continued.
  const isBegun = activeRunId !== null;
  return (
    <DetailFrame
      hue="persuasion"
      action={
        <Button
          full
          size="lg"
          loading={busy}
          disabled={error === "daily_limit" && !isBegun}
          onClick={onStart}
        >
          {isBegun ? COPY.continue : COPY.start}
        </Button>
      }
    >
      <DialogViewHeader eyebrow={modeTitle} title={title} {...back} />
      <div className="sv-card sv-talk-intro">
        <div className="sv-talk-intro__who">
          <CharacterFace name={character.name} isLarge />
          <p>
            <b>{character.name}</b>
            <small>{character.role}</small>
          </p>
        </div>
        <p>{context}</p>
      </div>
      {hybrid && <p className="sv-small">{DIALOGS_COPY.hybrid.length}</p>}
      {declined && <DialogNotice tone="soft" text={COPY.declined} />}
      {error && <DialogNotice tone="soft" text={errorText(error)} />}
    </DetailFrame>
  );
}

/**
 * Only the limit and a lost connection have words of their own; each other kind, such as
 * "conflict" or "not_found", gets the general loading message.
 */
function errorText(error: DialogErrorKind): string {
  if (error === "daily_limit") return COPY.dailyLimit;
  return error === "offline" ? DIALOGS_COPY.dialog.offline : DIALOGS_COPY.home.loadFailed;
}
