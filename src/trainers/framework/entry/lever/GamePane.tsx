import { type ReactNode, type RefObject, useEffect, useId, useRef, useState } from "react";
import { LockNote } from "../parts/LockNote";
import { PickSheet } from "../parts/PickSheet";
import { QuietButton, QuietRow } from "../parts/QuietRow";
import type { EntryReel, EntryV3Props, TrainerEntryProps } from "../props";
import { useLevelTaskLine } from "../trainer-level";
import type { useReels } from "../use-reels";
import { ENTRY3_CELL, ENTRY3_CELL_COMPACT } from "./cell";
import { Machine } from "./Machine";
import { OptionSheet } from "./OptionSheet";
import { ReelWindow } from "./ReelWindow";
import { LeadWindow, SegmentPill, SegmentPlate } from "./Segments";
import { TrainerWindow } from "./TrainerWindow";
import type { Fit } from "./use-entry-fit";
import { useLever } from "./use-lever";
import { useMascotPose } from "./use-mascot-pose";

const OPENING_DELAY_MS = 320;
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
  const { engine, values, strips, spinToken } = reels;
  const { windows, pending } = game;
  const hasReels = !windows && !pending && values.length > 0;

  const [opened, setOpened] = useState<"pick" | { segment: string } | null>(null);
  const close = () => setOpened(null);
  const played = useRef(new Set<number>()).current;
  const spinHint = useId();

  const canPull = windows
    ? game.onPull !== undefined && !game.pullDisabled
    : reel !== undefined && values.length > 0;
  const isLeverDisabled = isSpinning || (!canPull && !pending);
  const headStartMs = windows ? 0 : REELS_HEAD_START_MS;
  const lever = useLever(
    (auto) => (windows ? game.onPull?.(auto) : engine.spin(headStartMs)),
    headStartMs,
  );
  function pull(auto = false) {
    if (!isLeverDisabled && !pending) lever.pull(auto);
  }
  const pose = useMascotPose(lever.isDown || isSpinning);

  const pullsByItself = Boolean(windows && game.autoPull) && !isLeverDisabled && !pending;
  const hasPulled = useRef(false);
  const pullByItself = useRef(pull);
  useEffect(() => {
    pullByItself.current = pull;
  });
  useEffect(() => {
    if (!pullsByItself || hasPulled.current) return undefined;
    const timer = setTimeout(() => {
      hasPulled.current = true;
      pullByItself.current(true);
    }, OPENING_DELAY_MS);
    return () => clearTimeout(timer);
  }, [pullsByItself]);

  const taskLine = useLevelTaskLine(trainer, accessToken, game.taskLine);
  const pinned = hasReels ? segments.find(({ key }) => key === game.pinned) : undefined;
  const settings = segments.filter((segment) => segment !== pinned);
  const [firstSetting] = settings;
  const openSegment = ({ key }: { key: string }) => setOpened({ segment: key });

  const cell = fit === 2 ? ENTRY3_CELL_COMPACT : ENTRY3_CELL;
  const label = reel?.label ?? ((value: string) => value);
  const nameOf = (index: number) =>
    (reel?.options ? reel.columns[index]?.label : reel?.windowLabel?.(index)) ??
    reel?.pickTitle ??
    reel?.columns[index]?.label;

  let labels: readonly string[] = [];
  let content: ReactNode = null;
  let widths: readonly number[] = [1];
  if (windows) {
    labels = windows.map((window) => window.label);
    widths = windows.map(({ weight = 1 }) => weight);
    content = windows.map((window) => (
      <TrainerWindow
        key={window.label}
        window={window}
        cell={cell}
        isSpinning={isSpinning}
        played={played}
      />
    ));
  } else if (pending) {
    labels = pending.labels;
    content = labels.map((name) => (
      <span key={name} className="sv-reel">
        <span className="sv-reel-node">{pending.shown && "?"}</span>
      </span>
    ));
  } else if (reel && hasReels) {
    labels = [...(pinned ? [pinned.label] : []), ...reel.columns.map((column) => column.label)];
    content = (
      <>
        {pinned && (
          <LeadWindow segment={pinned} disabled={isSpinning} onOpen={() => openSegment(pinned)} />
        )}
        {strips.map((strip, index) => (
          <ReelWindow
            // biome-ignore lint/suspicious/noArrayIndexKey: windows stay in their places
            key={index}
            kind={reel.columns[index]?.kind ?? "cover"}
            name={`${nameOf(index)}: ${label(values[index] ?? "")}`}
            describedBy={spinHint}
            strip={strip}
            token={spinToken}
            isSpinning={isSpinning}
            cell={cell}
            labelOf={label}
            artOf={(value) => reel.art?.(index, value)}
            onSpin={() => engine.spinOne(index)}
          />
        ))}
      </>
    );
  }
  if (!windows) widths = labels.map(() => 1);

  const pick = windows
    ? windows.find(({ onPick }) => onPick)?.onPick
    : hasReels && (() => setOpened("pick"));
  const again = windows ? game.again : hasReels && {};

  return (
    <>
      {entry.top}
      <div ref={stage} className="sv-entry__stage">
        {fit < 2 && settings.length > 0 && (
          <div className="sv-entry__pills">
            {settings.map((segment) => (
              <SegmentPill
                key={segment.key}
                segment={segment}
                disabled={isSpinning}
                onOpen={() => openSegment(segment)}
              />
            ))}
          </div>
        )}
        <Machine
          pose={pose}
          fit={fit}
          plate={
            fit === 2 && firstSetting ? (
              <SegmentPlate
                segment={firstSetting}
                disabled={isSpinning}
                onOpen={() => openSegment(firstSetting)}
              />
            ) : (
              taskLine && <span className="sv-reels-plate">{taskLine}</span>
            )
          }
          widths={widths}
          labels={labels}
          isSpinning={isSpinning}
          lever={{
            isDown: lever.isDown,
            disabled: isLeverDisabled,
            ariaDisabled: Boolean(pending),
            onPull: () => pull(),
          }}
        >
          {content}
        </Machine>
        <p id={spinHint} hidden>
          Касание крутит это окно
        </p>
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
        segment={segments.find(({ key }) => typeof opened === "object" && key === opened?.segment)}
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
