/*
 * Holds the word games and the menu before them, and moves between the two through a single value:
 * start is null in the menu and otherwise says which game to mount and how. The menu, a waiting
 * challenge or a take that was held earlier can set it, and leaving a game clears it, after a
 * question if a recording would be lost. The quota line is loaded in the menu and then updated by
 * the running game. Around this content the switches choose between the older page shell and the
 * newer round frame.
 */
import { useEffect, useState } from "react";
import { getQuotas } from "../../../api/trainers/usage";
import { hapticImpact } from "../../../core/bridge/haptics";
import { useNewDay } from "../../../core/news";
import { settleInSession } from "../../../core/session/hold-session";
import { SectionHelpTrigger } from "../../../ui/help/SectionHelpTrigger";
import { useLossQuestion } from "../../../ui/kit/use-loss-question";
import { useWaitingChallenge } from "../../../ui/state/levels/challenge";
import { readTrainerPrefs } from "../../../ui/state/trainers/trainer-prefs";
import { useBrandIcons } from "../../../ui/switches/switches";
import {
  useTrainerEntryV2,
  useTrainerEntryV11,
  useTrainerRoundV11,
} from "../../../ui/switches/trainer-looks";
import { rememberEntryDraw } from "../../framework/entry/draw-memory";
import type { EntryV3Props } from "../../framework/entry/props";
import { TrainerEntry } from "../../framework/entry/TrainerEntry";
import { ExperienceChangeButton } from "../../framework/entry/TrainerExperienceChoice";
import { EXTRA_TRAINERS } from "../../framework/extra-trainers";
import type { QuotaLine } from "../../framework/head/TrainerMiniShell";
import { TrainerPage } from "../../framework/head/TrainerPage";
import { eruditionIntroScene } from "../../framework/intro/scenes";
import { useGameIntro } from "../../framework/intro/use-game-intro";
import { TrainerRoundScreen } from "../../framework/TrainerRoundScreen";
import { EruditionStoryGame } from "../EruditionStoryGame";
import { EruditionSynonymsGame } from "../EruditionSynonymsGame";
import {
  DRAW_MEMORY_KEY,
  type EruditionMode,
  entryOfMode,
  eruditionLibrary,
  GAME_HOW,
  modeSegment,
} from "../entry/game-entry";
import type { SynonymDraw } from "../game-props";
import { hasHeldTale } from "../story/story-run";
import { hasHeldMinute } from "../synonyms/synonyms-run";
import { eruditionQuotaLine } from "../usage-line";
import { ModeList } from "./ModeList";
import { type ChallengeWord, useChallengeWords } from "./use-challenge-words";

export interface EruditionScreenProps {
  accessToken: string;
  /** The coach is asked about words that the list lacks. */
  aiSynonyms: boolean;
  showHelp: boolean;
  showInlineBack: boolean;
  onBack: () => void;
}

interface EruditionGameProps extends EruditionScreenProps {
  /** Back to the choice between game and practice. */
  onChangeMode?: () => void;
  /** In place of that where the entry has a switch of its own. */
  onExperience?: EntryV3Props["onExperience"];
}

/** A game that begins at once, or, with nothing but its mode, one that waits. */
type Start =
  { mode: "synonyms"; draw?: SynonymDraw; roundId?: string } | { mode: "story"; isAuto: boolean };

/** A game whose recording never arrived goes on with it. */
function heldStart(): Start | null {
  // The minute is looked at first, so it wins if both games hold a take. Neither start begins by
  // itself: the minute comes without a draw and the story with isAuto false, which leaves the
  // mounted game to go on from what it holds.
  if (hasHeldMinute()) return { mode: "synonyms" };
  return hasHeldTale() ? { mode: "story", isAuto: false } : null;
}

const WITH_MIC = "С микрофоном";
/**
 * The entry asks for a practice catalog even on the game side, where there is nothing to list. One
 * constant keeps its identity the same between renders.
 */
const NO_CATALOG = { sections: [], onOpen() {}, onClose() {} };

/** The two word games, and the menu before them. */
export function EruditionGame(props: EruditionGameProps) {
  const { accessToken, aiSynonyms, showHelp, onBack } = props;
  const hasEntry = useTrainerEntryV2();
  const hasRoundFrame = useTrainerRoundV11();
  // Read once on mount: a change of the preference elsewhere doesn't reach a screen that is
  // already open.
  const [soundEnabled] = useState(() => readTrainerPrefs().soundEnabled);
  const [mode, setMode] = useState<EruditionMode>("synonyms");
  const isChallenged = useWaitingChallenge("erudition") !== null;
  // Decided once, on the first render. A waiting challenge goes before a held take, so the screen
  // then opens in the menu state, where playWord can start the challenge's word.
  const [start, setStart] = useState(() => (isChallenged ? null : heldStart()));
  const [usage, setUsage] = useUsageLine(accessToken, start === null);
  const playWord = (word: ChallengeWord) => setStart({ mode: "synonyms", ...word });
  const challenge = useChallengeWords(start === null, playWord);
  const intro = useGameIntro("erudition");

  // Set by the running game through onHeld, and true only while leaving would lose the take. The
  // loss question reads it.
  const [isHeld, setHeld] = useState(false);
  const { beforeLoss, question } = useLossQuestion({
    isHeld,
    // After a confirmed loss the person returns to the menu and doesn't leave the trainer.
    onBack: () => setStart(null),
    title: "Удалить запись?",
    text: "Она ещё не отправлена и пропадёт.",
  });
  const toMenu = beforeLoss(() => setStart(null));
  // One press leads from a game to the menu, and the next from the menu out of the trainer. Only
  // the first can lose a recording, so only that one is guarded.
  const leave = start ? toMenu : onBack;

  function menu() {
    if (!hasEntry) {
      return (
        <>
          {props.onChangeMode && (
            <ExperienceChangeButton mode="game" onChange={props.onChangeMode} />
          )}
          <ModeList
            onOpen={(opened) =>
              setStart(opened === "story" ? { mode: "story", isAuto: false } : { mode: "synonyms" })
            }
          />
        </>
      );
    }
    // The key remounts the entry when the mode changes, so the reels of one game leave no state
    // behind in the other.
    return (
      <GameEntry
        key={mode}
        {...props}
        mode={mode}
        onMode={setMode}
        loot={(mode === "synonyms" && usage?.label) || WITH_MIC}
        onStart={([letter, word]) => {
          // The story has no draw, so it is checked first and its values are ignored. The synonyms
          // start only with both a letter and a word; with either one missing or empty, the press
          // does nothing.
          if (mode === "story") {
            hapticImpact("light");
            setStart({ mode, isAuto: true });
          } else if (letter && word) {
            hapticImpact("light");
            const draw = { letter, word };
            // The game is set as the start only in the callback of the intro. It is mounted with a
            // draw and so begins at once, which shouldn't happen behind the scene that announces
            // the word.
            intro.play(eruditionIntroScene(draw), () => setStart({ mode, draw }));
          }
        }}
      />
    );
  }

  function game(begun: Start) {
    const shared = {
      accessToken,
      soundEnabled,
      onBack: toMenu,
      onHeld: setHeld,
      v11: hasRoundFrame,
    };
    if (begun.mode === "story") {
      return <EruditionStoryGame {...shared} autoStart={begun.isAuto} />;
    }
    // Each step of a challenge has its own key, so the next word gets a new game and not the
    // result of the last one. The counter is shown only for a challenge of several words: step 1
    // of 3 reads «Слово 2 из 3». A start without a draw, as with a held minute, leaves autoStart
    // off.
    return (
      <>
        {begun.roundId && challenge.count > 1 && (
          <p className="sv-small" role="status">
            {`Слово ${challenge.step + 1} из ${challenge.count}`}
          </p>
        )}
        <EruditionSynonymsGame
          key={challenge.step}
          {...shared}
          aiCheck={aiSynonyms}
          onQuotaLine={setUsage}
          initialDraw={begun.draw}
          autoStart={begun.draw !== undefined}
          roundId={begun.roundId}
          onRoundReported={challenge.noteRound}
        />
      </>
    );
  }

  const content = start ? game(start) : menu();
  const { title, description } = EXTRA_TRAINERS.erudition;
  // Menu and game are switched separately: the older shell wraps a game when the round frame is
  // off, and the menu when the shared entry is off. Both can be needed, so an old menu may stand
  // inside the new frame.
  const hasShell = start ? !hasRoundFrame : !hasEntry;
  const page = hasShell ? (
    <TrainerPage
      trainer="erudition"
      screen={{ ...props, onBack: leave }}
      description={start ? null : description}
      quota={start?.mode === "synonyms" ? usage : null}
    >
      {content}
    </TrainerPage>
  ) : (
    content
  );

  // The intro and the loss question stand beside the page, outside both frames, so they stay
  // mounted when the content changes from menu to game.
  return (
    <>
      {hasRoundFrame ? (
        <TrainerRoundScreen
          trainer="erudition"
          hue="erudition"
          title={start?.mode === "story" ? "Небылица" : `${title} · синонимы`}
          bar={start !== null}
          barEnd={
            showHelp && (
              <SectionHelpTrigger
                accessToken={accessToken}
                sectionKey="erudition"
                autoOpenOnFirstVisit={false}
              />
            )
          }
          resetScrollKey={start && "round"}
          onClose={leave}
        >
          {page}
        </TrainerRoundScreen>
      ) : (
        page
      )}
      {intro.node}
      {question}
    </>
  );
}

/** Loaded anew with each return to the menu; the game tells of what it has used up. */
function useUsageLine(accessToken: string, isInMenu: boolean) {
  const [line, setLine] = useState<QuotaLine | null>(null);
  useEffect(() => {
    // During a game nothing is loaded, as the game reports its own usage and a reply from here
    // could overwrite it with an older count.
    if (!isInMenu) return undefined;
    // Cleared when the menu is left or the token changes, so that a late reply is dropped and
    // can't replace a newer line.
    let isAwaited = true;
    void settleInSession(accessToken, () => getQuotas(accessToken)).then((usage) => {
      if (!isAwaited || usage?.stage !== "ready") return;
      // No line for these quotas leaves the previous one in place. The new day below differs: it
      // sets whatever it gets, null included, since yesterday's count no longer holds.
      const next = eruditionQuotaLine(usage.data.erudition);
      if (next) setLine(next);
    });
    return () => {
      isAwaited = false;
    };
  }, [accessToken, isInMenu]);
  useNewDay(async () => {
    const { erudition } = await getQuotas(accessToken, { force: true });
    setLine(eruditionQuotaLine(erudition));
  });
  return [line, setLine] as const;
}

interface GameEntryProps extends EruditionGameProps {
  mode: EruditionMode;
  onMode: (mode: EruditionMode) => void;
  loot: string;
  /**
   * The values come in the order of the reels: letter, then word.
   */
  onStart: (values: string[]) => void;
}

function GameEntry({ mode, onMode, loot, onStart, ...screen }: GameEntryProps) {
  const { accessToken, showHelp, onBack, onChangeMode, onExperience } = screen;
  const hasIcons = useBrandIcons();
  const hasLibrary = useTrainerEntryV11();
  // The game part is split off because it belongs inside v3, while the rest is spread onto the
  // entry as it is.
  const { game, ...entry } = entryOfMode(mode);

  // In the synonyms mode the pick is returned as values for the reels on the screen. In the story
  // mode there are no such reels, so the draw is stored first and the mode is switched after it:
  // the switch mounts a new entry, which has to find the draw under its memory key. Reversed, that
  // entry could start without it.
  function pick({ letter, word }: SynonymDraw, note: string) {
    const values = [letter, word];
    if (mode === "synonyms") return { values, note };
    rememberEntryDraw(DRAW_MEMORY_KEY, values);
    onMode("synonyms");
    return { note };
  }

  return (
    <TrainerEntry
      trainer="erudition"
      accessToken={accessToken}
      showHelp={showHelp}
      onBack={onBack}
      how={GAME_HOW}
      {...entry}
      segments={[modeSegment(mode, hasIcons, onMode)]}
      action={{
        label: mode === "synonyms" ? "Начать минуту" : "Начать небылицу",
        onClick: onStart,
      }}
      loot={loot}
      library={hasLibrary ? eruditionLibrary(pick) : undefined}
      top={onChangeMode && <ExperienceChangeButton mode="game" onChange={onChangeMode} />}
      v3={onExperience && { experience: "game", onExperience, game, practice: NO_CATALOG }}
    />
  );
}
