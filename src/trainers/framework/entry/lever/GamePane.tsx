/*
 * Builds the machine's screen for two kinds of trainer: those that bring their own `windows`, and
 * those whose reels the shared engine spins. That choice decides what the lever does, which
 * columns and labels the machine gets, and what the quiet buttons for another spin and for picking
 * do. Settings open in the option sheet and reel values in the pick sheet; one state serves both,
 * so they can't be open together.
 */
import { type RefObject, useState } from "react";
import { BoundText } from "../../../../ui/kit/BoundText";
import { LockNote } from "../parts/LockNote";
import { PickSheet } from "../parts/PickSheet";
import { QuietButton, QuietRow } from "../parts/QuietRow";
import type { EntryReel, EntrySegment, EntryV3Props, TrainerEntryProps } from "../props";
import { useLevelTaskLine } from "../trainer-level";
import type { useReels } from "../use-reels";
import { ENTRY3_CELL, ENTRY3_CELL_COMPACT } from "./cell";
import { Machine } from "./Machine";
import { OptionSheet } from "./OptionSheet";
import { ReelWindows } from "./ReelWindows";
import { LeadWindow, SegmentPill, SegmentPlate } from "./Segments";
import { TrainerWindows } from "./TrainerWindows";
import type { Fit } from "./use-entry-fit";
import { useAutoPull, useLever } from "./use-lever";
import { useMascotPose } from "./use-mascot-pose";

/** The lever is on its way by then, and slow phones still have the reels ready in time. */
const REELS_HEAD_START_MS = 88;

interface GamePaneProps extends TrainerEntryProps {
  v3: EntryV3Props;
  /** Undefined when the trainer runs its own windows. */
  reel: EntryReel | undefined;
  reels: ReturnType<typeof useReels>;
  isSpinning: boolean;
  fit: Fit;
  stage: RefObject<HTMLDivElement | null>;
  sheetClass: string;
  /** The line that is read out once the reels have landed. */
  status: string;
  lockNote: string | null;
  onLockNote: (note: string | null) => void;
  /** Undefined when there is nothing behind "Ещё…". */
  onMore: (() => void) | undefined;
}

/** The machine, and all that can be set or asked of it. */
export function GamePane({
  v3: { game },
  reel,
  reels,
  isSpinning,
  fit,
  stage,
  sheetClass,
  status,
  lockNote,
  onLockNote,
  onMore,
  ...entry
}: GamePaneProps) {
  const { trainer, accessToken, segments = [], quiet = [] } = entry;
  const { engine, values } = reels;
  const { windows, pending } = game;
  // The reel counts only when no own windows replace it, nothing is pending and there are values
  // to show. The lever, the pinned window, the columns and the quiet buttons all depend on this
  // one value, so they come and go together.
  const shownReel = !windows && !pending && values.length > 0 ? reel : undefined;
  const size = fit === 2 ? ENTRY3_CELL_COMPACT : ENTRY3_CELL;

  const [opened, setOpened] = useState<"pick" | { segment: string } | null>(null);
  const close = () => setOpened(null);
  // `typeof null` is "object" as well, hence the `?.` for the closed state.
  const openedKey = typeof opened === "object" ? opened?.segment : undefined;

  const canPull = windows ? game.onPull && !game.pullDisabled : shownReel;
  // While something is pending the lever isn't disabled outright. It is marked `aria-disabled`
  // below, and `pull` ignores the press.
  const isLeverDisabled = isSpinning || !(canPull || pending);
  // The engine and `useLever` get the same number, so that both reckon with the same head start.
  // Own windows get none.
  const headStartMs = windows ? 0 : REELS_HEAD_START_MS;
  const lever = useLever(
    (auto) => (windows ? game.onPull?.(auto) : engine.spin(headStartMs)),
    headStartMs,
  );
  function pull(auto = false) {
    // Needed although the button shows its state: an `aria-disabled` button still receives clicks.
    if (!isLeverDisabled && !pending) lever.pull(auto);
  }
  // Only own windows can ask to be pulled without a press, and the request doesn't hold while the
  // lever is disabled or something is pending.
  useAutoPull(Boolean(windows && game.autoPull) && !isLeverDisabled && !pending, pull);
  const pose = useMascotPose(lever.isDown || isSpinning);

  // The pinned segment leaves the settings and becomes the first window of the machine, so it
  // isn't offered twice. Without a shown reel this is undefined, and every segment stays among the
  // settings.
  const pinned = shownReel && segments.find(({ key }) => key === game.pinned);
  const settings = segments.filter((segment) => segment !== pinned);
  const [firstSetting] = settings;
  const buttonFor = (segment: EntrySegment) => ({
    segment,
    disabled: isSpinning,
    onOpen: () => setOpened({ segment: segment.key }),
  });

  const taskLine = useLevelTaskLine(trainer, accessToken, game.taskLine);
  const task = taskLine && (
    <span className="sv-reels-plate">
      <BoundText text={taskLine} />
    </span>
  );
  // The pinned segment leads here because `LeadWindow` is drawn before `ReelWindows`, and labels
  // go with windows by position. One pinned segment and two columns give three labels and three
  // equal widths.
  const columns = shownReel ? [...(pinned ? [pinned] : []), ...shownReel.columns] : [];
  // Own windows win over pending labels. The pending ones stand in only while the trainer has no
  // windows.
  const labels =
    pending && !windows ? pending.labels : (windows ?? columns).map(({ label }) => label);

  // The empty object offers the button with no `disabled` of its own; undefined leaves the button
  // out.
  const again = windows ? game.again : shownReel && {};
  // Among own windows, the first with an `onPick` supplies the action. If none has one, the button
  // isn't shown.
  const pick = windows
    ? windows.find(({ onPick }) => onPick)?.onPick
    : shownReel && (() => setOpened("pick"));

  return (
    <>
      {entry.top}
      <div ref={stage} className="sv-entry__stage">
        {fit < 2 && settings.length > 0 && (
          <div className="sv-entry__pills">
            {settings.map((segment) => (
              <SegmentPill key={segment.key} {...buttonFor(segment)} />
            ))}
          </div>
        )}
        <Machine
          pose={pose}
          fit={fit}
          plate={fit === 2 && firstSetting ? <SegmentPlate {...buttonFor(firstSetting)} /> : task}
          widths={windows ? windows.map(({ weight = 1 }) => weight) : labels.map(() => 1)}
          labels={labels}
          isSpinning={isSpinning}
          lever={{
            isDown: lever.isDown,
            disabled: isLeverDisabled && !isSpinning,
            ariaDisabled: isSpinning || Boolean(pending),
            // Wrapped because the lever's button calls this with its click event, which `pull`
            // would otherwise take for a truthy `auto`.
            onPull: () => pull(),
          }}
        >
          {windows && <TrainerWindows windows={windows} isSpinning={isSpinning} size={size} />}
          {!windows &&
            pending?.labels.map((name) => (
              <span key={name} className="sv-reel">
                <span className="sv-reel-node">{pending.shown && "?"}</span>
              </span>
            ))}
          {pinned && <LeadWindow {...buttonFor(pinned)} />}
          {shownReel && <ReelWindows reel={shownReel} reels={reels} size={size} />}
        </Machine>
        <LockNote text={lockNote} />
        {entry.body}
        <QuietRow>
          {again && (
            <QuietButton
              icon="spin"
              label="Крутить ещё"
              disabled={isLeverDisabled || again.disabled}
              onClick={() => pull()}
            />
          )}
          {pick && (
            <QuietButton icon="pick" label="Выбрать…" disabled={isSpinning} onClick={pick} />
          )}
          {quiet.map((link) => (
            <QuietButton key={link.label} {...link} />
          ))}
          {onMore && <QuietButton icon="more" label="Ещё…" onClick={onMore} />}
        </QuietRow>
        <div className="sv-entry__loot" aria-live="polite">
          {entry.loot}
        </div>
        <p className="sv-sr-only" role="status">
          {status}
        </p>
      </div>

      <OptionSheet
        segment={segments.find(({ key }) => key === openedKey)}
        className={sheetClass}
        onLockNote={onLockNote}
        onClose={close}
      />
      {opened === "pick" && reel && (
        <PickSheet
          reel={reel}
          values={values}
          className={sheetClass}
          onChoose={engine.choose}
          onClose={close}
        />
      )}
    </>
  );
}
