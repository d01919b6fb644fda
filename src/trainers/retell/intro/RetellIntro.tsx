/*
 * Shows what stands before a round and starts it, either in the entry shared by the trainers or in
 * the retelling's own page. Level, texts and standing come from the parent; only the busy flag and
 * the open topic are kept here. Each choice goes back up through onLevel or the texts object, and
 * a start goes through one wrapper that keeps the button busy until the parent's promise settles.
 * The shared entry has two further shapes, depending on whether it can switch the experience
 * itself.
 */
import { type ReactNode, useState } from "react";
import type { RetellLevel, RetellState } from "../../../api/schemas/retell";
import type { RETELL_SIZES } from "../../../api/trainers/trainer-constants";
import { lowerFirst } from "../../../core/first-letter";
import { RetellGate } from "../../../results/views/drills/RetellPieces";
import { PinnedAction } from "../../../ui/frames/PinnedAction";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Choice, Choices } from "../../../ui/kit/Choices";
import { ErrorNotice } from "../../../ui/kit/ErrorNotice";
import { LoadingLines } from "../../../ui/kit/LoadingLines";
import { useTrainerEntryV2 } from "../../../ui/switches/trainer-looks";
import { micCaptureSupported } from "../../../voice/mic/mic-session";
import { retellLevelLabel, retellReelColumns } from "../../framework/catalog/retell-entry";
import type { EntryFact, TrainerEntryProps } from "../../framework/entry/props";
import { TrainerEntry } from "../../framework/entry/TrainerEntry";
import { TrainerPage } from "../../framework/head/TrainerPage";
import { NO_MICROPHONE, retellSizeLine } from "../retell-copy";
import type { RetellRoundsProps } from "../retell-props";
import {
  gameLibrary,
  levelChoice,
  levelSegment,
  practiceSections,
  practiceTopic,
  retellLevelCaption,
  retellQuotaLine,
  retellTextReel,
} from "./entry-models";
import { PracticeTextField } from "./PracticeTextField";
import type { RetellTexts } from "./use-retell-texts";

interface RetellIntroProps {
  screen: RetellRoundsProps;
  level: RetellLevel;
  size: (typeof RETELL_SIZES)[RetellLevel];
  /**
   * The state is null until the first load succeeds. A load error stands beside it and does not
   * replace it.
   */
  standing: { state: RetellState | null; loadError: string | null };
  texts: RetellTexts;
  /** Changes the experience, where the entry has no switch for it. */
  changeButton: ReactNode;
  onLevel: (level: RetellLevel) => void;
  onReload: () => void;
  /**
   * The promise has to stay pending for as long as the start takes, because the button's busy
   * state hangs on it. Without a textId only the level is asked for.
   */
  onStart: (level: RetellLevel, textId?: string) => Promise<void>;
}

type EntryProps = RetellIntroProps & { isStarting: boolean };

const START = { practice: "Подготовиться к пересказу", game: "Начать" };

/** What stands before a retelling, in whichever entry is switched on. */
export function RetellIntro(props: RetellIntroProps) {
  const [isStarting, setStarting] = useState(false);
  async function start(...round: Parameters<RetellIntroProps["onStart"]>) {
    // Set before the wait, so the press shows at once, even when a question to the user holds up
    // the start.
    setStarting(true);
    await props.onStart(...round);
    setStarting(false);
  }
  const Entry = useTrainerEntryV2() ? SharedEntry : ClassicIntro;
  // onStart comes after the spread and so replaces the parent's handler. In the other order the
  // entries would start rounds without ever looking busy.
  return <Entry {...props} isStarting={isStarting} onStart={start} />;
}

/**
 * Gives false where recording is supported, which React renders as nothing, so callers can place
 * it without a condition.
 */
const noMicrophone = () =>
  !micCaptureSupported() && (
    <p className="sv-small">
      <BoundText text={NO_MICROPHONE} />
    </p>
  );

function SharedEntry(props: EntryProps) {
  const { screen, level, size, standing, texts, onLevel, onStart } = props;
  const { experience, onSwitchExperience } = screen;
  const { state, loadError } = standing;
  const [isTopicOpen, setTopicOpen] = useState(false);
  const isPractice = experience === "practice";
  // The parent passes this handler only where the entry may switch by itself, so its presence is
  // the test.
  const hasLever = onSwitchExperience !== undefined;
  const rows = state?.levels ?? [];
  // Compared with false on purpose: while the state is still null the quota is unknown, which must
  // not count as spent.
  const isSpent = state?.quota.allowed === false;
  const quotaLine = retellQuotaLine(state);
  const { practiceText, practiceTexts } = texts;

  const facts: EntryFact[] = [
    { icon: "clock", text: retellSizeLine(size, { practice: isPractice }) },
    { icon: "mic", text: "с записью" },
    { icon: "check", text: "три главные мысли" },
  ];
  // Practice with the lever also lists the quota among the facts, in lower case to match the
  // entries before it.
  if (hasLever && isPractice && quotaLine) {
    facts.push({ icon: "check", text: lowerFirst(quotaLine) });
  }

  // A load error ends the waiting. Otherwise the placeholder lines would stay next to the error
  // and its retry button.
  const isWaiting = (!state || texts.isLoading) && !loadError;
  const waiting = isPractice ? "Загружаем тексты…" : "Загружаем уровни…";
  const loading = isWaiting && <LoadingLines label={waiting} lines={3} />;
  const failure = loadError && <ErrorNotice text={loadError} onRetry={props.onReload} />;

  // Practice ignores the reel values and uses the chosen text. The game looks for the text the
  // reels point at and, finding none, starts by level alone. Practice without a text does nothing.
  // A text found brings its own level: a text of level 2 starts at 2 even if level 1 is selected.
  function start(values: readonly string[]) {
    const text = isPractice ? practiceText : texts.pick(values, level);
    if (text) void onStart(text.level, text.id);
    else if (!isPractice) void onStart(level);
  }
  // A spent quota removes the action altogether, and the gate is shown as the notice instead.
  // Otherwise the button waits for a microphone, a loaded state and, in practice, a text.
  const action = isSpent
    ? undefined
    : {
        label: START[experience],
        onClick: start,
        disabled: !micCaptureSupported() || !state || (isPractice && !practiceText),
        loading: props.isStarting,
      };

  // The shape in which the entry switches between game and practice itself. The level is chosen in
  // a segment, the reel is built for that level, and practice gets sections of texts with a topic
  // that opens on a tap.
  function withLever(): Partial<TrainerEntryProps> {
    const reel = retellTextReel(texts.texts, level);
    return {
      draw: reel && { ...reel, onValues: texts.setValues },
      segments: rows.length > 0 ? [levelSegment(rows, level, onLevel)] : undefined,
      body: (
        <>
          {loading}
          {failure}
          {isPractice && state && !texts.isLoading && practiceTexts.length === 0 && (
            <p className="sv-small">
              <BoundText text="Нет доступных текстов. Попробуйте другой уровень или зайдите позже." />
            </p>
          )}
          {noMicrophone()}
        </>
      ),
      v3: onSwitchExperience && {
        experience,
        onExperience: onSwitchExperience,
        game: { fromDraw: { kinds: ["cover"] }, pinned: "level" },
        practice: {
          sections: practiceSections(rows, practiceTexts),
          // A null id means nothing is open. For an id, the text is chosen first, its level
          // follows, and the topic opens only if the text was found, so a stale id closes it.
          onOpen(_, itemId) {
            const text = itemId === null ? null : texts.choosePractice(itemId);
            if (text) onLevel(text.level);
            setTopicOpen(text !== null);
          },
          // Closing hides the topic but keeps the chosen text, so practice can still start with
          // it.
          onClose: () => setTopicOpen(false),
          topic: isTopicOpen && practiceText ? practiceTopic(practiceText, practiceTexts) : null,
        },
      },
    };
  }

  // The shape with a separate button for changing the experience. The game gets reels and a
  // library when there are texts. If loading ends without any, it falls back to a plain choice of
  // level, so a round can still be started. Practice uses the select field instead.
  function withoutLever(): Partial<TrainerEntryProps> {
    const hasReels = !isPractice && texts.texts.length > 0;
    // The reels open on the first text of the selected level. With level 2 selected and texts only
    // at levels 1 and 3, the first text of the whole list is taken.
    const [first] = texts.texts.filter((text) => text.level === level);
    const initial = first ?? texts.texts[0];
    return {
      top: props.changeButton,
      draw:
        hasReels && initial
          ? {
              columns: retellReelColumns(texts.texts),
              memoryKey: "retell:v11",
              initial: [retellLevelLabel(initial.level), initial.title],
              // Here the reels can land on a text of another level, so the level is moved along
              // with it. The values are stored first because the parent picks its text from them.
              onValues(values) {
                texts.setValues(values);
                const text = texts.pick(values, level);
                if (text) onLevel(text.level);
              },
            }
          : undefined,
      library:
        hasReels && rows.length > 0 ? gameLibrary(texts.texts, rows, texts.counts) : undefined,
      choices:
        !isPractice && !hasReels && !texts.isLoading && rows.length > 0
          ? levelChoice(rows, level, onLevel)
          : undefined,
      body: (
        <>
          {isPractice && <PracticeTextField texts={texts} state={state} onLevel={onLevel} />}
          {loading}
          {failure}
          {noMicrophone()}
        </>
      ),
    };
  }

  // Facts, notice, action and hint are shared by both shapes. The spread at the end adds only the
  // parts in which they differ.
  return (
    <TrainerEntry
      trainer="retell"
      accessToken={screen.accessToken}
      showHelp={screen.showHelp}
      onBack={screen.onBack}
      facts={facts}
      notice={isSpent && <RetellGate />}
      action={action}
      hint={
        isPractice
          ? `Без таймера на чтение · пересказ ${size.retellSec} с. Аудио не храним.`
          : "Сначала текст, потом пересказ своими словами. Аудио не храним."
      }
      loot={quotaLine}
      {...(hasLever ? withLever() : withoutLever())}
    />
  );
}

/** The trainer's own first page, where trainers have no shared entry. */
function ClassicIntro(props: EntryProps) {
  // Works from the same props as the shared entry but has no reels: the game chooses a level by
  // radio button and practice a text from the select.
  const { screen, level, size, standing, texts, onLevel, onStart } = props;
  const { state, loadError } = standing;
  const isPractice = screen.experience === "practice";
  const { practiceText } = texts;
  const quotaLine = retellQuotaLine(state);
  // The state has to be loaded even for a game, since levels and quota are unknown before that.
  // Practice needs a chosen text on top. The value may be an object or null, so it is only used
  // negated.
  const canStart = micCaptureSupported() && state && (!isPractice || practiceText);
  return (
    <TrainerPage
      trainer="retell"
      screen={screen}
      description="Прочитайте короткий рабочий текст, затем перескажите суть своими словами. Проверим три главные мысли и лишние слова."
      quota={quotaLine ? { label: quotaLine, unlimited: false } : null}
    >
      <div className="sv-retell-page">
        {props.changeButton}
        {loadError && <ErrorNotice text={loadError} onRetry={props.onReload} />}
        {isPractice && <PracticeTextField texts={texts} state={state} onLevel={onLevel} />}
        {!isPractice && state && (
          <Choices legend="Уровень">
            {state.levels.map((row) => (
              <Choice
                key={row.level}
                type="radio"
                name="retell-level"
                checked={row.level === level}
                disabled={!row.available}
                onChange={() => onLevel(row.level)}
                label={
                  <span>
                    <b>Уровень {row.level}</b>
                    <small>{retellLevelCaption(row)}</small>
                  </span>
                }
              />
            ))}
          </Choices>
        )}
        {noMicrophone()}
        <p className="sv-small">
          {isPractice
            ? `Без таймера на чтение · пересказ ${size.retellSec} с.`
            : `${retellSizeLine(size, { words: true })}.`}
        </p>
      </div>
      <PinnedAction>
        {state?.quota.allowed === false ? (
          <RetellGate />
        ) : (
          <Button
            full
            size="lg"
            disabled={!canStart}
            loading={props.isStarting}
            onClick={() =>
              practiceText && isPractice
                ? onStart(practiceText.level, practiceText.id)
                : onStart(level)
            }
          >
            {START[screen.experience]}
          </Button>
        )}
      </PinnedAction>
    </TrainerPage>
  );
}
