/*
 * Builds the entry page around two experiences, a game with reels and practice with cards; v3 says
 * which one shows, and without v3 nothing is drawn. In the game the drawn values feed the hint,
 * the landed line and the action. A practice topic or the library replaces the whole page through
 * an early return, and these returns stand after the hooks so that the hooks run in the same order
 * on every render. What is open on top is kept in one state, so the menu, the library and a group
 * can't be open together.
 */
import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { hapticNotify } from "../../../../core/bridge/haptics";
import { guardSecondPress } from "../../../../ui/sheet/second-press";
import { setOverlayFallbackCloser } from "../../../../ui/state/overlay-stack";
import { TRAINER_HUE } from "../../../../ui/trainer-hue";
import { LEVER_MASCOT_ART } from "../../art";
import { trainerHowLines } from "../../copy";
import { EntryLibraryView } from "../EntryLibraryView";
import { EntryBar } from "../parts/EntryBar";
import { EntryTitle } from "../parts/EntryTitle";
import { libraryMenuItem, MoreSheet } from "../parts/MoreSheet";
import { EntryPracticeCards } from "../practice/EntryPracticeCards";
import { EntryTopicView } from "../practice/EntryTopicView";
import { GroupSheet } from "../practice/GroupSheet";
import type { EntryGameSpec, EntryReel, EntryV3Props, TrainerEntryProps } from "../props";
import type { ReelRules } from "../reel-engine";
import { entryReelFromDraw } from "../reel-from-draw";
import { useEntryHeight } from "../use-entry-height";
import { useEntryTitle } from "../use-entry-title";
import { useReels } from "../use-reels";
import { ActionArea } from "./ActionArea";
import { EntrySwitch } from "./EntrySwitch";
import { GamePane } from "./GamePane";
import { useEntryFit } from "./use-entry-fit";
import "./TrainerEntryV3.css";

export const REEL3_BASE_MS = 900;

const LEVER_REELS: ReelRules = {
  baseMs: REEL3_BASE_MS,
  // A column that doesn't exist gives an empty list instead of an error.
  itemsOf: ({ columns }, index) => columns[index]?.items ?? [],
};

/** Pull the lever and get a task, or look through all of them. */
export const TrainerEntryV3 = ({ v3, ...props }: TrainerEntryProps) =>
  v3 ? <LeverEntry {...props} v3={v3} /> : null;

function LeverEntry({ v3, ...props }: TrainerEntryProps & { v3: EntryV3Props }) {
  const { trainer, accessToken, action, notice, facts = [], library, libraryMarks } = props;
  const { experience, game, practice } = v3;
  const isGame = experience === "game";
  const hue = TRAINER_HUE[trainer];
  const sheetClass = `sv-entry-sheet sv-entry-sheet--${hue}`;
  const { title, pending: isTitlePending } = useEntryTitle(trainer, accessToken, props.title);

  // A group is kept by its id and looked up again on each render, so its sheet shows current data
  // and vanishes if the group does.
  const [opened, setOpened] = useState<"more" | "library" | { group: string } | null>(null);
  const [lockNote, setLockNote] = useState<string | null>(null);
  const close = () => setOpened(null);

  // Undefined in practice and also when the game brings its own windows. useReels is called all
  // the same, since a hook can't be skipped, and its values are then ignored.
  const reel = isGame ? reelOf(game, props.draw) : undefined;
  const reels = useReels(reel, LEVER_REELS);
  const values = reel ? reels.values : [];
  // With its own windows the game reports the spin itself, and a missing flag counts as standing
  // still. Otherwise the reels tell.
  const isSpinning = isGame && (game.windows ? game.spinning === true : reels.spinning);

  // Whoever kept pressing while the reels turned has not read yet what came out. For that the lever
  // and the action can be pressed all the time, though they do nothing.
  useLayoutEffect(() => (isSpinning ? guardSecondPress : undefined), [isSpinning]);

  // A topic counts only in practice, so one that is still set can't cover the game.
  const topic = isGame ? null : practice.topic;
  // Until the marks are there the normal page stays, even if the library has been asked for.
  const showsLibrary = isGame && opened === "library" && libraryMarks !== undefined;
  const section = useRef<HTMLElement>(null);
  const stage = useRef<HTMLDivElement>(null);
  // The text differs between the views, for example "game false false" and "game true false", so
  // the hook gets a new key when the content is swapped.
  const height = useEntryHeight(section, `${experience} ${showsLibrary} ${Boolean(topic)}`);
  // Without a height useEntryFit measures nothing and keeps the last fit, as in practice and in
  // the library there is no stage to tighten.
  const fit = useEntryFit(section, stage, isGame && !showsLibrary ? height : undefined);

  useEffect(() => {
    // The closer is set only while the library shows and is taken back when it closes or the entry
    // unmounts. Left behind, it would act for a page that is gone.
    if (!showsLibrary) return undefined;
    setOverlayFallbackCloser(() => setOpened(null));
    return () => setOverlayFallbackCloser(null);
  }, [showsLibrary]);

  const hint = typeof props.hint === "function" ? props.hint(values) : props.hint;

  if (topic) {
    return (
      <EntryTopicView
        title={title}
        hue={hue}
        trainer={trainer}
        topic={topic}
        isBusy={practice.busy === true}
        notice={notice}
        action={<ActionArea action={action} line={hint} />}
        onBack={practice.onClose}
      />
    );
  }
  if (showsLibrary && library) {
    return (
      <EntryLibraryView
        title={title}
        heading={library.copy?.heading}
        hue={hue}
        mascot={LEVER_MASCOT_ART.ready}
        intro={library.intro}
        library={libraryMarks}
        onBack={close}
        onPick={(group, item) => {
          // Closes first, so the library goes away even when onPick returns nothing. Values and a
          // note are each optional in the result.
          close();
          const result = library.onPick(group, item);
          if (!result) return;
          if (result.values) reels.engine.set(result.values);
          if (result.note) setLockNote(result.note);
          hapticNotify("success");
        }}
      />
    );
  }

  const landed = isGame ? landedLineOf(game, reel, reels) : null;
  // A landed line shows after the spin. During the spin the hint takes its place, or an empty text
  // if there is no hint. With no hint and no line to await the result is undefined, and no place
  // is kept.
  const showsLanded = landed !== null && game.landedVisible !== false;
  // The place of the line stays free while it is awaited, so that nothing moves when it comes.
  const line = showsLanded && !isSpinning ? landed : (hint ?? (showsLanded ? "" : undefined));

  const menu = [
    ...(isGame && library && libraryMarks
      ? [
          libraryMenuItem(library.copy, () => {
            // An old note would otherwise still stand there after the way back from the library.
            setLockNote(null);
            setOpened("library");
          }),
        ]
      : []),
    ...(props.more ?? []),
  ];
  // The sheet may hold only controls or a body, so an empty menu alone doesn't remove the way to
  // it.
  const hasMore = menu.length > 0 || Boolean(props.moreBody || props.entryControls);
  const group =
    typeof opened === "object" &&
    practice.sections
      .flatMap((part) => part.groups)
      .find((candidate) => candidate.id === opened?.group);

  return (
    <section
      ref={section}
      className={`sv-entry is-${experience}`}
      data-hue={hue}
      data-trainer-entry={trainer}
      style={{ minHeight: height }}
    >
      <EntryBar onBack={props.onBack} />
      <EntryTitle
        trainer={trainer}
        accessToken={accessToken}
        title={title}
        isPending={isTitlePending}
        how={props.how ?? trainerHowLines(trainer)}
        showHelp={props.showHelp === true}
      />
      {facts.length > 0 && (
        <p className="sv-entry__facts">{facts.map(({ text }) => text).join(" · ")}</p>
      )}
      <EntrySwitch
        trainer={trainer}
        experience={experience}
        isLocked={v3.switchLocked === true}
        onChange={(next) => {
          // The note belongs to the game that is being left, so it is dropped before the owner is
          // asked to switch.
          setLockNote(null);
          v3.onExperience(next);
        }}
      />
      {isGame ? (
        <>
          <GamePane
            {...props}
            v3={v3}
            reel={reel}
            reels={reels}
            isSpinning={isSpinning}
            fit={fit}
            stage={stage}
            sheetClass={sheetClass}
            status={game.pending?.label ?? (isSpinning ? "" : (landed ?? ""))}
            lockNote={lockNote}
            onLockNote={setLockNote}
            onMore={hasMore ? () => setOpened("more") : undefined}
          />
          {notice}
          <ActionArea
            action={action}
            values={values}
            isSpinning={reel !== undefined && isSpinning}
            line={fit === 0 ? line : undefined}
          />
        </>
      ) : (
        <>
          {props.body}
          <EntryPracticeCards practice={practice} onOpenGroup={(id) => setOpened({ group: id })} />
          {notice}
        </>
      )}

      <MoreSheet
        open={opened === "more"}
        title={title}
        className={sheetClass}
        items={menu}
        onClose={close}
      >
        {props.entryControls}
        {props.moreBody}
      </MoreSheet>
      {group && (
        <GroupSheet
          group={group}
          className={sheetClass}
          onPick={(itemId) => practice.onOpen(group.id, itemId)}
          onClose={close}
        />
      )}
    </section>
  );
}

function reelOf(game: EntryGameSpec, draw: TrainerEntryProps["draw"]): EntryReel | undefined {
  // Own windows win over a reel and a draw, which are then not looked at.
  if (game.windows) return undefined;
  // A ready reel comes next. One is made from the draw only if both the draw and fromDraw are
  // given.
  return game.reel ?? (game.fromDraw && draw && entryReelFromDraw(draw, game.fromDraw));
}

/** What came out, in words; null where nobody is to be told. */
function landedLineOf(
  { landed, landedLine, fromDraw, pending }: EntryGameSpec,
  reel: EntryReel | undefined,
  { values }: { values: readonly string[] },
): string | null {
  // Only undefined leads on to a line made here. A null from the game is passed on and keeps the
  // result silent.
  if (landed !== undefined) return landed;
  if (!reel || pending || values.length === 0 || !(landedLine || fromDraw)) return null;
  // Without a label function the values speak for themselves: "A" and "B" become "Выпало: A · B",
  // unless landedLine words it differently.
  const labels = values.map((value) => reel.label?.(value) ?? value);
  return landedLine?.(labels) ?? `Выпало: ${labels.join(" · ")}`;
}
