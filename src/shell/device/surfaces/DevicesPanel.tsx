/*
 * Draws the settings sheet for recording by the phone's button: the switch, whatever stands in its
 * way, a take that waits, and the steps to set it up. Everything shown is worked out on each
 * render from the phone's status, the open reason and the owner's props, with no state kept here.
 * The switch writes the choice through `setQuickTakeChoice`, while opening and closing go back to
 * the owner.
 */
import { hapticSelection } from "../../../core/bridge/haptics";
import { tellNativeShell } from "../../../core/host/shell-plugin";
import { formatElapsed } from "../../../core/numbers-ru";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Row } from "../../../ui/kit/Row";
import { Switch } from "../../../ui/kit/Switch";
import { Sheet } from "../../../ui/sheet/Sheet";
import { type DeviceOpenReason, type DeviceStatus, setQuickTakeChoice } from "../device-plugin";
import {
  ANALYSED_MAX_SEC,
  openReasonNote,
  QUICK_TAKE_COPY,
  quickTakeSteps,
  switchHint,
  topicLine,
} from "../quick-take/quick-take-copy";
import "../../../ui/patterns/Notice.css";
import "../../../ui/patterns/Steps.css";
import "../DeviceSheets.css";

interface DevicesPanelProps {
  open: boolean;
  /**
   * Null until the phone has answered. The panel then shows no limits and no waiting take, and
   * falls back to the app's own cap.
   */
  status: DeviceStatus | null;
  /** Why the button opened the app in place of recording. */
  note: DeviceOpenReason | null;
  /**
   * The switch asks for the opposite of this value and moves only when the owner passes the new
   * one in.
   */
  isOn: boolean;
  topic: string | null;
  onShowTake: () => void;
  onClose: () => void;
}

/**
 * Matched to the steps by position: the first step gets two pictures, the next two get one each,
 * and a further step gets none. Reordering the steps in the copy means reordering this too.
 */
const STEP_PICTURES = [["1-control", "2-action"], ["3-recording"], ["4-analysis"]];
/**
 * Joins the row's subtitle to the switch as its description, so both places must use the same id.
 */
const HINT_ID = "sv-quick-take-hint";

/** Where the phone's button is switched on, and what else of the app can stand outside it. */
export function DevicesPanel(props: DevicesPanelProps) {
  const { open, status, note, isOn, topic } = props;
  // The smaller of the phone's cap and what gets analysed, so the panel promises no more than both
  // allow.
  const cap = formatElapsed(Math.min(status?.capSeconds ?? ANALYSED_MAX_SEC, ANALYSED_MAX_SEC));
  const noteText = note && openReasonNote(note);
  // Both reasons bring up the settings button, and both silence the line about live activities in
  // `limitLine`, as the note already sends the person to the settings.
  const needsSettings = note === "microphone" || note === "activities";
  const limit = limitLine(status, needsSettings);

  return (
    <Sheet open={open} title={QUICK_TAKE_COPY.devicesTitle} onClose={props.onClose}>
      <div className="sv-device-sheet">
        {noteText && (
          <p className="sv-notice" role="status">
            <span>
              <BoundText text={noteText} />
            </span>
          </p>
        )}
        <div className="sv-rows">
          <Row
            icon="mic"
            title={QUICK_TAKE_COPY.switchTitle}
            subtitle={switchHint(cap)}
            subtitleId={HINT_ID}
            trailing={
              <Switch
                on={isOn}
                label={QUICK_TAKE_COPY.switchTitle}
                aria-describedby={HINT_ID}
                onToggle={() => {
                  hapticSelection();
                  setQuickTakeChoice(!isOn);
                }}
              />
            }
          />
        </div>
        {limit && limit !== noteText && (
          <p>
            <BoundText text={limit} />
          </p>
        )}
        {(needsSettings || limit === QUICK_TAKE_COPY.noLiveActivities) && (
          <Button
            variant="secondary"
            icon="settings"
            onClick={() => void tellNativeShell("openSettings")}
          >
            {QUICK_TAKE_COPY.openSettings}
          </Button>
        )}
        {status?.waiting && (
          <div className="sv-rows">
            <Row
              title={QUICK_TAKE_COPY.waitingRow}
              subtitle={formatElapsed(status.waiting.durationSec)}
              onClick={props.onShowTake}
            />
          </div>
        )}
        <h3>{QUICK_TAKE_COPY.stepsTitle}</h3>
        <ol className="sv-guide">
          {quickTakeSteps(cap).map((step, index) => (
            <li key={step}>
              <BoundText text={step} />
              <span className="sv-device-sheet__pictures">
                {STEP_PICTURES[index]?.map((picture) => (
                  <img
                    key={picture}
                    src={`/devices/minute-${picture}.webp`}
                    alt=""
                    width={88}
                    height={88}
                    loading="lazy"
                  />
                ))}
              </span>
            </li>
          ))}
        </ol>
        <p>{QUICK_TAKE_COPY.cost}</p>
        {isOn && topic && (
          <p>
            <BoundText text={`${topicLine(topic)}. ${QUICK_TAKE_COPY.topicHint}`} />
          </p>
        )}
        <h3>{QUICK_TAKE_COPY.widgetsTitle}</h3>
        <p>
          <BoundText text={QUICK_TAKE_COPY.widgets} />
        </p>
      </div>
    </Sheet>
  );
}

/** What this phone can't do, or isn't allowed to. */
function limitLine(status: DeviceStatus | null, isSaid: boolean): string | null {
  if (!status) return null;
  const { recordFromButton, liveActivities } = status.supported;
  // Checked first and returned even when a note is shown: without recording from the button, the
  // state of live activities makes no difference.
  if (!recordFromButton) return QUICK_TAKE_COPY.noButtonRecording;
  // For example, with `liveActivities` false and a "microphone" note this gives null, and with no
  // note it gives the line that also brings up the settings button.
  return liveActivities || isSaid ? null : QUICK_TAKE_COPY.noLiveActivities;
}
