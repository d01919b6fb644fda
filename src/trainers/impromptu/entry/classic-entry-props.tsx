/*
 * Supplies the parts of the shared entry that differ when there is no lever: a mode segment, a
 * body with reels or the practice lists, and a main button. Everything is derived from the screen
 * model on each render, and presses go back to the session. The kind of entryAction, decided
 * elsewhere, selects what the button does. The caller lays the result over the common props.
 */
import type { EntryAction, EntrySegment, TrainerEntryProps } from "../../framework/entry/props";
import { TrainerFirstHint } from "../../framework/entry/TrainerFirstHint";
import { MODE_LABELS } from "../modes";
import { StepHints } from "../round/SecondTakeKeeps";
import { ExperienceSwitch } from "../screen/ExperienceSwitch";
import type { ImpromptuScreenModel } from "../screen/use-screen";
import type { ModeChoice } from "../session/session";
import { offeredModes } from "../settings/ModeSegment";
import { EntryNotes } from "./EntryNotes";
import { PracticeChooser } from "./PracticeChooser";
import { TopicReels } from "./TopicReels";

/** The shared entry without its lever: the reels stand in its body. */
export function classicEntryProps(
  screen: ImpromptuScreenModel,
  openSpheres: () => void,
): Partial<TrainerEntryProps> {
  const { props, session, isPractice, isSpinning, isDrawing } = screen;
  const { state, trainerUi, challenge, spin } = session;
  // Another draw makes sense only after a first one, and neither practice nor a challenge leaves
  // the topic to chance. When this is false, the spread below adds no quiet key at all, so the
  // caller's own quiet buttons survive.
  const canDrawAgain =
    state.phase === "drawn" && trainerUi.spin && !isPractice && challenge === null;
  // Shown only where spheres can be chosen, and hidden during a spin or a challenge, when the
  // advice could not be followed.
  const tip = isPractice
    ? "Выберите раздел, затем конкретную тему"
    : "Коснитесь колонки «О чём», чтобы выбрать сферу";

  return {
    top: (
      <>
        <ExperienceSwitch screen={screen} />
        {props.onChangeExperience && isDrawing && (
          <p className="sv-small" role="status">
            Сменить режим можно после открытия темы.
          </p>
        )}
        <TrainerFirstHint accessToken={props.accessToken} trainer="trainer" />
      </>
    ),
    segments: challenge ? [] : [modeSegment(screen)],
    body: (
      <>
        {isPractice && !isSpinning ? (
          <PracticeChooser screen={screen} />
        ) : (
          <TopicReels screen={screen} onPickSphere={openSpheres} />
        )}
        {trainerUi.categories && !isSpinning && !challenge && <p className="sv-small">{tip}</p>}
        {state.phase === "drawn" && state.topic && (
          <p className="sv-sr-only" role="status">{`Тема: ${state.topic.title}`}</p>
        )}
        <EntryNotes screen={screen} />
        {state.phase === "drawn" && <StepHints session={session} />}
      </>
    ),
    ...(canDrawAgain && {
      quiet: [
        {
          label: "Другая тема ↻",
          onClick: spin.spinTopic,
          disabled: spin.spent !== null || isDrawing,
        },
      ],
    }),
    action: actionOf(screen),
  };
}

/**
 * Built only outside a challenge; the caller passes an empty list of segments otherwise.
 */
function modeSegment({ session, isHeldUp }: ImpromptuScreenModel): EntrySegment {
  return {
    key: "mode",
    label: "Режим",
    value: session.modeChoice,
    options: offeredModes(session).map((mode) => ({ value: mode, label: MODE_LABELS[mode] })),
    onChange(mode) {
      // While the screen is held up a press changes nothing, and the segment goes on showing
      // modeChoice, as its value comes from the session.
      if (!isHeldUp) session.changeMode(mode as ModeChoice);
    },
  };
}

/**
 * Undefined means that there is no main button: in a blocked challenge, whatever the entry action
 * says, and for the kind "none".
 */
function actionOf(screen: ImpromptuScreenModel): EntryAction | undefined {
  const { session, entryAction, isChallengeBlocked, isPractice, chosenTopic } = screen;
  const { spin, beginRound, isBeginning } = session;
  if (isChallengeBlocked) return undefined;
  switch (entryAction.kind) {
    case "begin":
      return {
        label: entryAction.label,
        onClick: beginRound,
        disabled: spin.isBusy,
        loading: isBeginning,
      };
    case "spinning":
      // The button stays in place during the spin to carry its label, but it is disabled and its
      // handler is empty.
      return { label: entryAction.label, onClick: () => {}, disabled: true };
    case "spin":
      // Practice opens its topic through the same spinTopic as the game, so the button waits until
      // a topic is chosen.
      return {
        label: entryAction.label,
        onClick: spin.spinTopic,
        disabled: spin.isBusy || (isPractice && !chosenTopic),
        loading: spin.isBusy,
      };
    case "none":
      return undefined;
  }
}
