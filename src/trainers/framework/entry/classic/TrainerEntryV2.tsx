/*
 * Puts a trainer's whole entry on one page: settings, reels, the main action, quiet links and two
 * sheets, or the library in place of all that. The drawn values live in the reel engine; picks
 * from the sheet and from the library are written into it, and the action and the hint read them
 * back from there. Settings go straight to their own `onChange`, while locked ones end in the
 * shared lock note. In the short layout the action moves out of the scrolling body and stays below
 * it.
 */
import { useRef, useState } from "react";
import { hapticNotify, hapticSelection } from "../../../../core/bridge/haptics";
import { readStoredText, writeStoredText } from "../../../../core/storage";
import { resolveArtFallback } from "../../../../ui/art-fallback";
import { classNames } from "../../../../ui/class-names";
import { Icon } from "../../../../ui/icons/Icon";
import { BoundText } from "../../../../ui/kit/BoundText";
import { Button } from "../../../../ui/kit/Button";
import { TRAINER_HUE } from "../../../../ui/trainer-hue";
import { trainerArtUrl } from "../../../../ui/trainer-names";
import { TRAINER_ENTRY_COPY } from "../../copy";
import { extraTrainerMascot, isExtraTrainer } from "../../extra-trainers";
import { EntryLibraryView } from "../EntryLibraryView";
import { EntryBar } from "../parts/EntryBar";
import { EntryTitle } from "../parts/EntryTitle";
import { LockNote } from "../parts/LockNote";
import { libraryMenuItem, MoreSheet } from "../parts/MoreSheet";
import { PickSheet } from "../parts/PickSheet";
import { QuietButton, QuietRow } from "../parts/QuietRow";
import type { EntryOption, EntrySegment, TrainerEntryProps } from "../props";
import type { ReelRules } from "../reel-engine";
import { entryReelFromDraw } from "../reel-from-draw";
import { useEntryTitle } from "../use-entry-title";
import { useReels } from "../use-reels";
import { ClassicReels } from "./ClassicReels";
import { Choices, Segment } from "./Segments";
import { StatsTrack } from "./StatsTrack";
import { useLibraryVisit } from "./use-library-visit";
import { useLitRow } from "./use-lit-row";
import { useShortLayout } from "./use-short-layout";
import "../../../../ui/patterns/StickyAction.css";
import "./TrainerEntryV2.css";

const CLASSIC_REELS: ReelRules = {
  baseMs: 1050,
  // A column's options may depend on the values of the others, so they are asked for with the
  // index and the current values. A column without `options` counts as empty.
  itemsOf: ({ options }, index, values) => options?.(index, values) ?? [],
};

/** The first look of the entry: everything on one page. It also stands in where newer code doesn't come. */
export function TrainerEntryV2(props: TrainerEntryProps) {
  const { trainer, accessToken, draw, action, library, libraryMarks } = props;
  const { facts = [], segments = [], quiet = [], more = [] } = props;
  const hue = TRAINER_HUE[trainer];
  const sheetClass = `sv-entry-sheet sv-entry-sheet--${hue}`;
  const { promise, how } = TRAINER_ENTRY_COPY[trainer];
  const { title, pending: isTitlePending } = useEntryTitle(trainer, accessToken, props.title);
  const mascot = isExtraTrainer(trainer) ? extraTrainerMascot(trainer) : trainerArtUrl(trainer);

  // A draw without columns is treated like no draw at all. The hook below is still called, with
  // undefined, because hooks must run in the same order on each render.
  const reel = draw && draw.columns.length > 0 ? entryReelFromDraw(draw, {}) : undefined;
  const { engine, ...reels } = useReels(reel, CLASSIC_REELS);
  // Having a reel isn't enough: until the engine has values there is nothing to show or to hand to
  // the action.
  const hasReels = reel !== undefined && reels.values.length > 0;
  // A copy, so callers get an array apart from the engine's own. Without reels it is empty, and
  // the action and the hint then receive [].
  const values = hasReels ? [...reels.values] : [];
  const isSpinning = hasReels && reels.spinning;

  // One state for both sheets, so they can't be open together. An object names the column to pick
  // from.
  const [opened, setOpened] = useState<"more" | { column: number } | null>(null);
  const [lockNote, setLockNote] = useState<string | null>(null);
  const [showsTip, hideTip] = useReelTip(trainer);
  const close = () => setOpened(null);

  const section = useRef<HTMLElement>(null);
  // What comes back from the library may hold values, a note or both. Values replace the drawn
  // ones in the engine, and a note takes the place where lock notes appear.
  const visit = useLibraryVisit(section, library, ({ values: picked, note }) => {
    if (picked) engine.set(picked);
    if (note) setLockNote(note);
  });
  // Without marks there is nothing to draw the library from, so the entry stays on screen even if
  // a visit is open.
  const isLibraryOpen = visit.isOpen && libraryMarks !== undefined;
  // Asked for in one trainer only, and only while there is an action to keep in view and the
  // library isn't covering the page.
  const shortHeight = useShortLayout(
    section,
    trainer === "tongue" && action !== undefined && !isLibraryOpen,
  );
  const isShort = shortHeight !== undefined;
  // The token is part of the text because a spin may land on the same values again: "2 A|B" and "3
  // A|B" differ, so the second landing still counts as new.
  const drawn = hasReels ? `${reels.spinToken} ${values.join("|")}` : "";
  // Null when there is neither a drawn row nor a `revealKey`, which means nothing to bring into
  // view.
  useLitRow(section, hasReels || props.revealKey ? `${drawn} ${props.revealKey}` : null);

  function pressOption(segment: EntrySegment, option: EntryOption) {
    if (option.locked) {
      // The most exact reason wins: the option's own text, then the segment's, then one built from
      // the label.
      setLockNote(option.lockText ?? segment.lockText ?? lockedNote(option));
      hapticNotify("warning");
      return;
    }
    // Cleared before the check below, so a press on the option already chosen also removes an old
    // note, though it calls no `onChange`.
    setLockNote(null);
    if (option.value === segment.value) return;
    hapticSelection();
    segment.onChange(option.value);
  }

  // This early return has to stay below all the hooks above. Moved higher, it would change their
  // number between renders when the library opens, and React would throw.
  if (library && isLibraryOpen) {
    return (
      <EntryLibraryView
        title={title}
        heading={library.copy?.heading}
        hue={hue}
        mascot={mascot ?? undefined}
        intro={library.intro}
        library={libraryMarks}
        onBack={visit.close}
        onPick={visit.pick}
      />
    );
  }

  function openLibrary() {
    // Without this, an old lock note would still be there on the way back from the library.
    setLockNote(null);
    visit.open();
  }
  // Exists only when both the library and its marks do. The same item leads the "more" menu and
  // lends its label to the quiet button, and both open the library through `openLibrary`.
  const libraryItem = library && libraryMarks && libraryMenuItem(library.copy, openLibrary);
  const menu = libraryItem ? [libraryItem, ...more] : more;
  // Either menu items or a body of its own is enough for the "more" button to appear.
  const hasMore = menu.length > 0 || Boolean(props.moreBody);
  // A hint given as a function is worked out on each render from the current values, so it follows
  // every spin and pick.
  const hint = typeof props.hint === "function" ? props.hint(values) : props.hint;
  const hintLine = action && hint && <p className="sv-small">{hint}</p>;
  // Placed once, in the body or below it, depending on the layout. The button is disabled during a
  // spin, so the action can't start with values that are still turning. In the short layout the
  // hint is left out here and drawn in the body, which keeps the fixed area low.
  const actionArea = action && (
    <div className="sv-sticky-action sv-classic__action" data-entry-action>
      <Button
        full
        size="lg"
        haptic={false}
        disabled={action.disabled || isSpinning}
        loading={action.loading}
        onClick={() => action.onClick(values)}
      >
        {isSpinning ? "Крутится…" : action.label}
      </Button>
      {!isShort && hintLine}
    </div>
  );

  return (
    <section
      ref={section}
      className={classNames("sv-classic", isShort && "is-short")}
      data-hue={hue}
      data-trainer-entry={trainer}
      style={{ height: shortHeight }}
    >
      <header className="sv-classic__hero">
        <EntryBar onBack={props.onBack} />
        <EntryTitle
          trainer={trainer}
          accessToken={accessToken}
          title={title}
          isPending={isTitlePending}
          how={props.how ?? how}
          showHelp={props.showHelp === true}
        />
        <p className="sv-lead">
          <BoundText text={promise} />
        </p>
        <ul className="sv-classic__facts">
          {facts.map(({ icon, text }) => (
            <li key={text}>
              <Icon name={icon} size={13} />
              {text}
            </li>
          ))}
        </ul>
        {mascot && (
          <img
            className="sv-classic__mascot"
            src={resolveArtFallback(mascot)}
            alt=""
            width={132}
            height={132}
            draggable={false}
          />
        )}
      </header>

      {isShort && props.entryControls}
      <div className="sv-classic__body" {...(isShort && { "data-entry-scroller": "" })}>
        {props.top}
        {!isShort && props.entryControls}
        {segments.map((segment) => (
          <Segment key={segment.key} segment={segment} onPress={pressOption} />
        ))}
        {props.choices && <Choices segment={props.choices} onPress={pressOption} />}
        <LockNote text={lockNote} />
        {draw && hasReels && (
          <div>
            <ClassicReels
              columns={draw.columns}
              reels={reels}
              onPick={(column) => setOpened({ column })}
            />
            {showsTip && (
              <p className="sv-small sv-classic__tip">Коснитесь колонки, чтобы выбрать самому</p>
            )}
            <p className="sv-sr-only" role="status">
              {isSpinning ? "" : `Выпало: ${values.join(", ")}`}
            </p>
          </div>
        )}
        {props.today && (
          <div className="sv-card">
            <p className="sv-eyebrow">{props.today.label}</p>
            {props.today.body}
            <div className="sv-small">{props.today.task}</div>
          </div>
        )}
        {props.body}
        {props.notice}
        {isShort ? hintLine : actionArea}
        <div aria-live="polite">{props.loot}</div>
        {(hasReels || quiet.length > 0 || hasMore) && (
          <QuietRow>
            {hasReels && (
              <QuietButton label="Крутить ещё ↻" disabled={isSpinning} onClick={engine.spin} />
            )}
            {quiet.map((link) => (
              <QuietButton key={link.label} {...link} />
            ))}
            {libraryItem && (
              <QuietButton ref={visit.button} label={libraryItem.label} onClick={openLibrary} />
            )}
            {hasMore && <QuietButton label="Ещё…" onClick={() => setOpened("more")} />}
          </QuietRow>
        )}
        {props.track && <StatsTrack cells={props.track} />}
      </div>
      {isShort && actionArea}

      <MoreSheet
        open={opened === "more"}
        title={title}
        className={sheetClass}
        items={menu}
        onClose={close}
      >
        {props.moreBody}
      </MoreSheet>
      {reel && typeof opened === "object" && opened && (
        <PickSheet
          reel={reel}
          values={values}
          only={opened.column}
          className={sheetClass}
          onChoose={(index, value) => {
            // Sets just this column, unlike a library pick, which hands over a whole set. The tip
            // goes away only here, after a real choice; opening the sheet and closing it again
            // leaves the tip in place.
            engine.choose(index, value);
            hideTip();
          }}
          onClose={close}
        />
      )}
    </section>
  );
}

/**
 * The last resort for a lock without any text. "Сложный" with the caption "с уровня 3" reads
 * "Сложный: с уровня 3"; without a caption it reads "«Сложный» пока закрыт".
 */
const lockedNote = ({ label, caption }: EntryOption) =>
  caption ? `${label}: ${caption}` : `«${label}» пока закрыт`;

/** Until somebody has picked by hand in this trainer. */
function useReelTip(trainer: string) {
  // One key for each trainer, so a pick in one doesn't hide the tip in another. Changing its form
  // would bring the tip back for everybody who has already picked.
  const key = `sanvel.practice.reelTipSeen.${trainer}`;
  // Read from storage once, on mount. Anything but "1", a missing value included, shows the tip.
  const [isShown, setShown] = useState(() => readStoredText(key) !== "1");
  function hide() {
    // The state hides the tip at once, and the stored mark keeps it hidden on later visits.
    setShown(false);
    writeStoredText(key, "1");
  }
  return [isShown, hide] as const;
}
