/*
 * Builds the lever look of the shared entry: reel windows and a pull for the game, a catalogue and
 * a topic page for practice. Both are returned together on every render, and the main button
 * follows the current one. Most values are derived from the screen model, and presses go back to
 * the session. The one piece of state kept here is the wish to begin a practice round as soon as
 * its chosen topic has been opened.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { reelCoverPath, topicCoverPath } from "../../framework/art";
import { buildEntryLibrary } from "../../framework/entry/library";
import type {
  EntryAction,
  EntryLibrary,
  EntryTopic,
  EntryWindow,
  TrainerEntryProps,
} from "../../framework/entry/props";
import { useEntryStats } from "../../framework/entry/stats";
import { TrainerFirstHint } from "../../framework/entry/TrainerFirstHint";
import { beginWithTimeLabel, MODE_NOTES } from "../modes";
import type { ImpromptuScreenModel } from "../screen/use-screen";
import { ModeSegment } from "../settings/ModeSegment";
import { categoryCover, stripLeadingEmoji, topicsOf } from "../topics";
import { EntryNotes } from "./EntryNotes";
import { practiceSections } from "./practice-sections";
import { TopicWindow } from "./TopicWindow";
import { spinUsageLine } from "./usage-line";

/** The shared entry with its lever for the game, and its catalogue for practice. */
export function useLeverEntryProps(
  screen: ImpromptuScreenModel,
  library: EntryLibrary,
  openSpheres: () => void,
): Partial<TrainerEntryProps> {
  const { props, session, looks, isPractice, isSpinning, isHeldUp, isDrawing } = screen;
  const { accessToken, experience, onSwitchExperience } = props;
  const { state, trainerUi, spin, sphere, challenge } = session;
  const { topic } = state;
  const isDrawn = state.phase === "drawn";
  const { stats } = useEntryStats("trainer", accessToken, looks.hasLever && isPractice);
  const openAndBegin = useOpenAndBegin(screen);
  // The topic window is last whether or not the sphere window precedes it. The lever relies on
  // that order when it takes pullDisabled from windows.at(-1).
  const windows = windowsOf(screen, openSpheres);

  return {
    v3: {
      experience,
      switchLocked: isDrawing,
      // Checks isDrawing again, so a call that arrives despite switchLocked changes nothing. The
      // topic's id goes along, or null when there is none.
      onExperience(next) {
        if (isDrawing) return;
        onSwitchExperience?.(next, topic?.id ?? null);
      },
      game: {
        windows,
        spinning: isSpinning,
        onPull: sphere.pullLever,
        pullDisabled: windows.at(-1)?.spinDisabled,
        autoPull: sphere.pullsItself,
        again:
          isDrawn && trainerUi.spin && !isPractice && !challenge
            ? { disabled: spin.spent !== null || isDrawing }
            : null,
        landed: landedLine(screen),
      },
      practice: {
        sections: practiceSections(buildEntryLibrary(library, stats, null)),
        // The catalogue reports ids only, while library.onPick wants the group and the item
        // themselves, so they are looked up in the library first. An id that is not found is
        // ignored.
        onOpen(groupId, itemId) {
          const group = library.groups.find(({ id }) => id === groupId);
          const item = group?.items.find(({ id }) => id === itemId);
          if (group && item) library.onPick(group, item);
        },
        topic: chosenTopicPage(screen),
        // Without a chosen topic chosenTopicPage returns null, so clearing it is what closes the
        // page. While the screen is held up the topic stays chosen.
        onClose() {
          if (!isHeldUp) session.chooseTopic(null);
        },
        busy: isHeldUp,
      },
    },
    top: <TrainerFirstHint accessToken={accessToken} trainer="trainer" />,
    body: (
      <>
        {isDrawn && <p className="sv-title sv-without-lever">{topic?.title}</p>}
        <EntryNotes screen={screen} />
      </>
    ),
    hint:
      state.phase === "idle" && trainerUi.spin && !spin.spent && !isPractice
        ? "Потяните рычаг или нажмите «Крутить»"
        : undefined,
    action: actionOf(screen, openAndBegin),
  };
}

/**
 * Each window has its own conditions: the sphere asks sphere.canSpin, whereas the topic depends on
 * the spin limit, a running draw and the challenge. Picking a sphere by hand is withdrawn by
 * leaving onPick undefined.
 */
function windowsOf(screen: ImpromptuScreenModel, openSpheres: () => void): EntryWindow[] {
  const { session, isHeldUp, isDrawing, isChallengeBlocked } = screen;
  const { categories, trainerUi, sphere, spin, challenge } = session;
  const { strip } = sphere;

  const sphereWindow: EntryWindow = {
    label: "Сфера",
    weight: 0.85,
    strip: {
      ...strip,
      cells: strip.cells.map((id) => {
        const category = categories.find((candidate) => candidate.id === id);
        // An id without a category still yields a cell, so the strip keeps its length and the
        // positions of the other cells do not shift.
        if (!category) return { label: "" };
        const art = reelCoverPath(categoryCover(id));
        return { label: stripLeadingEmoji(category.label), art };
      }),
    },
    onSpin: sphere.spin,
    spinDisabled: !sphere.canSpin,
    onPick: isHeldUp || challenge ? undefined : openSpheres,
  };
  const topicWindow: EntryWindow = {
    label: "Тема",
    weight: 1.15,
    node: <TopicWindow screen={screen} />,
    // The result of spinTopic matters only to useOpenAndBegin, so it is discarded here.
    onSpin: () => void spin.spinTopic(),
    spinDisabled:
      !trainerUi.spin ||
      spin.spent !== null ||
      isDrawing ||
      challenge !== null ||
      isChallengeBlocked,
  };
  // Where spheres are not offered, the topic window stands alone.
  return trainerUi.categories ? [sphereWindow, topicWindow] : [topicWindow];
}

/** Empty while the topic is awaited: its place stays free then. */
function landedLine({ session, sphereLabel }: ImpromptuScreenModel): string | null {
  // Null and the empty string mean different things: null is no line at all, the empty string a
  // line still to be filled. Once drawn, a sphere A and a topic B read "Выпало: A · B".
  const { phase, topic } = session.state;
  if (phase === "spinning") return "";
  if (phase !== "drawn" || !topic) return null;
  const parts = session.trainerUi.categories ? [sphereLabel, topic.title] : [topic.title];
  return `Выпало: ${parts.join(" · ")}`;
}

function chosenTopicPage(screen: ImpromptuScreenModel): EntryTopic | null {
  const { session, chosenTopic, sphereLabel } = screen;
  if (!chosenTopic) return null;
  const { mode, categoryId } = session.state.prefs;
  // indexOf compares objects by identity, so chosenTopic has to be the very object from this list.
  // Index 4 in a list of 20 reads "тема 5 из 20"; a copy would read "тема 0".
  const topics = topicsOf(mode, categoryId);
  return {
    art: topicCoverPath(categoryCover(categoryId)),
    kicker: `${sphereLabel} · тема ${topics.indexOf(chosenTopic) + 1} из ${topics.length}`,
    title: chosenTopic.title,
    line: MODE_NOTES[session.modeChoice],
    control: mode === "research" ? null : <ModeSegment screen={screen} withResearch={false} />,
    // Also why it could not be opened.
    note: session.spin.notice ?? spinUsageLine(session),
  };
}

function actionOf(screen: ImpromptuScreenModel, openAndBegin: () => void): EntryAction | undefined {
  const { session, entryAction, isChallengeBlocked, isPractice, chosenTopic, speakSeconds } =
    screen;
  const { spin, modeChoice, beginRound, isBeginning } = session;
  // In practice the button appears only with a chosen topic, so the catalogue alone has none.
  if (isChallengeBlocked || (isPractice && !chosenTopic)) return undefined;
  const begin = beginWithTimeLabel(modeChoice, speakSeconds);

  switch (entryAction.kind) {
    case "begin":
      return { label: begin, onClick: beginRound, disabled: spin.isBusy, loading: isBeginning };
    case "spinning":
      return {
        label: isPractice ? "Открываем…" : "Крутим…",
        // Paired with ariaDisabled instead of disabled, so the empty handler is what makes a press
        // harmless.
        onClick: () => {},
        ariaDisabled: true,
      };
    case "spin":
      // In practice the label already promises the round, because openAndBegin goes on to it after
      // opening the topic.
      return {
        label: isPractice ? begin : "Крутить",
        onClick: isPractice ? openAndBegin : () => void spin.spinTopic(),
        disabled: spin.isBusy,
        loading: spin.isBusy,
      };
    case "none":
      return undefined;
  }
}

/** Practice has one button for both: the chosen topic is opened, and the round begins on it. */
function useOpenAndBegin({ session, chosenTopic }: ImpromptuScreenModel): () => void {
  // The id of the topic whose opening was asked for together with the round; null when nothing is
  // pending.
  const [wishedId, setWishedId] = useState<string | null>(null);
  const { state, spin, beginRound } = session;
  // Comparing ids keeps a different topic, drawn earlier, from being taken for the wished one.
  const isOpen = state.phase === "drawn" && state.topic?.id === wishedId;

  // The effect event calls the latest beginRound without making it a dependency, so a new function
  // on a later render does not rerun the effect.
  const begin = useEffectEvent(beginRound);
  useEffect(() => {
    // Waits out the opening. When isBusy turns false the effect runs again and finds the topic
    // either open or not.
    if (!wishedId || spin.isBusy) return;
    // The wish is spent in both cases. If the opening failed, no round begins, and the same topic
    // drawn later does not start one unasked.
    setWishedId(null);
    if (isOpen) begin();
  }, [wishedId, isOpen, spin.isBusy]);

  return () => {
    // A wish is recorded only if spinTopic reports a start. By the render that carries it, the
    // spin must be busy or the topic drawn, or the effect drops the wish at once.
    if (chosenTopic && spin.spinTopic()) setWishedId(chosenTopic.id);
  };
}
