/*
 * Shows one waiting take in a sheet: its length, its times, an optional topic and stop note, a
 * status line and the buttons that fit the phase. It keeps no state of its own: `phase` chooses
 * the text and the footer, and clicks go to the `actions` it was given. The class of the take's
 * duration decides both whether review is offered and which note says why not.
 */
import { formatElapsed } from "../../../core/numbers-ru";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Row } from "../../../ui/kit/Row";
import { Sheet } from "../../../ui/sheet/Sheet";
import type { QuickTake } from "../device-plugin";
import type { createQuickTakeInbox, InboxPhase } from "./inbox";
import {
  expiryLabel,
  QUICK_TAKE_COPY,
  recordedAtLabel,
  stopReasonNote,
  topicLine,
} from "./quick-take-copy";
import { takeDurationClass } from "./review";
import "../DeviceSheets.css";

type InboxActions = Pick<
  ReturnType<typeof createQuickTakeInbox>,
  "review" | "retry" | "askRemove" | "remove" | "keep" | "close"
>;

interface QuickTakeInboxProps {
  open: boolean;
  take: QuickTake;
  /** When the phone was asked last. */
  now: number;
  capSeconds: number;
  phase: InboxPhase;
  actions: InboxActions;
}

/** The recording of the phone's button: to be analysed, deleted or left for later. */
export function QuickTakeInboxSheet(props: QuickTakeInboxProps) {
  const { open, take, now, capSeconds, phase, actions } = props;
  const stopNote = stopReasonNote(take.reason, capSeconds);
  // The status container stays mounted while its line is empty, so that a screen reader can
  // announce text that appears in it later.
  return (
    <Sheet
      open={open}
      title={QUICK_TAKE_COPY.inboxTitle}
      hideClose={phase.stage === "busy"}
      onClose={actions.close}
      footer={<InboxFooter {...props} />}
    >
      <div className="sv-device-sheet">
        <Row
          icon="mic"
          title={formatElapsed(take.durationSec)}
          subtitle={
            <>
              {recordedAtLabel(take.recordedAt, now)}
              <br />
              {expiryLabel(take.expiresAt, now)}
            </>
          }
        />
        {take.topic && <Line text={topicLine(take.topic)} />}
        {stopNote && <Line text={stopNote} />}
        <div role="status">
          <Line text={statusNote(take, phase)} />
        </div>
      </div>
    </Sheet>
  );
}

/**
 * Null or empty text is returned as it is, so no empty paragraph is rendered.
 */
const Line = ({ text }: { text: string | null }) =>
  text && (
    <p>
      <BoundText text={text} />
    </p>
  );

/**
 * The phase's own words come before the note on length: an unsent take that is also too short
 * shows only the phase's text.
 */
function statusNote(take: QuickTake, phase: InboxPhase): string | null {
  if (phase.stage === "busy") return phase.label;
  if (phase.stage === "kept" || phase.stage === "unsent") return phase.text;
  const length = takeDurationClass(take.durationSec);
  if (length === "ok") return null;
  return length === "short" ? QUICK_TAKE_COPY.tooShort : QUICK_TAKE_COPY.tooLong;
}

function InboxFooter({ take, phase, actions }: QuickTakeInboxProps) {
  const isBusy = phase.stage === "busy";
  const isUsable = takeDurationClass(take.durationSec) === "ok";
  // This phase replaces the whole footer: one button, either to retry or to close, and no way to
  // delete.
  if (phase.stage === "unsent") {
    return phase.retry ? (
      <Button full size="lg" onClick={actions.retry}>
        {QUICK_TAKE_COPY.retry}
      </Button>
    ) : (
      <Button full size="lg" variant="secondary" onClick={actions.close}>
        {QUICK_TAKE_COPY.later}
      </Button>
    );
  }
  // The ghost button only asks; `remove` itself can be reached in the confirm stage alone. While
  // busy, review shows as loading and deletion is disabled.
  return (
    <div className="sv-device-sheet__actions">
      {phase.stage === "confirm" ? (
        <>
          <Line text={QUICK_TAKE_COPY.confirmRemove} />
          <Button full size="lg" variant="danger" onClick={actions.remove}>
            {QUICK_TAKE_COPY.remove}
          </Button>
          <Button full variant="ghost" onClick={actions.keep}>
            {QUICK_TAKE_COPY.keep}
          </Button>
        </>
      ) : (
        <>
          {isUsable && (
            <Button full size="lg" loading={isBusy} onClick={actions.review}>
              {QUICK_TAKE_COPY.review}
            </Button>
          )}
          <Button full variant="ghost" disabled={isBusy} onClick={actions.askRemove}>
            {QUICK_TAKE_COPY.remove}
          </Button>
        </>
      )}
      {isUsable && <small>{QUICK_TAKE_COPY.cost}</small>}
    </div>
  );
}
