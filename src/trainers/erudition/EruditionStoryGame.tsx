/*
 * Plays the tall-tale round and shows the page that fits its phase: rules, the running prompts,
 * the wait for the check, trouble or the result. The run owns the state and the recorder is tied
 * to it by useGameRun, so this component only reads the store and passes presses back to the run.
 * The turns collected while playing are what the result is tallied from. In a duel the same round
 * runs, but its recording is made by the duel.
 */
import { useLayoutEffect } from "react";
import { STORY_TURN_SECONDS, STORY_TURNS } from "../../api/trainers/trainer-constants";
import { useStore } from "../../core/store";
import { useWhenOnline } from "../../core/util/use-when-online";
import { ResultSlotFrame, StoryResultSlot } from "../../results/slots";
import { Button } from "../../ui/kit/Button";
import { guardSecondPress } from "../../ui/sheet/second-press";
import { useTrainerResultV2 } from "../../ui/switches/trainer-looks";
import type { EruditionStoryGameProps } from "./game-props";
import { GameTrouble } from "./parts/GameTrouble";
import { useGameRun } from "./parts/use-game-run";
import { ClassicStoryResult, StoryRules } from "./story/StoryPages";
import { ClassicStoryRound, EruditionStoryCard } from "./story/StoryRound";
import { storyVerdict, tallyStory } from "./story/story-rules";
import { createStoryRun, STORY_MIC_MESSAGES } from "./story/story-run";
import "./parts/game.css";

/** The recorder outlasts the prompts by this: they begin and end at their own pace. */
const SPARE_SEC = 10;
const CHECKING = "Проверяем, что вы сказали…";

/** Eight prompts, and a phrase of a tall tale for each. */
export function EruditionStoryGame(props: EruditionStoryGameProps) {
  const { accessToken, onBack, v11 = false } = props;
  const isDuel = props.duel !== undefined;
  const hasResultV2 = useTrainerResultV2();
  // The limit covers the whole round in one recording: STORY_TURNS times STORY_TURN_SECONDS, and
  // 10 seconds over. Without the spare, a recorder that started before the first prompt would stop
  // before the last one ended.
  const { run, recorder } = useGameRun(createStoryRun, props, {
    maxSeconds: STORY_TURNS * STORY_TURN_SECONDS + SPARE_SEC,
    errorCopy: STORY_MIC_MESSAGES,
  });
  const state = useStore(run.state);
  const { phase, turns, message, held, index, goesLater } = state;
  // A return of the network repeats the check only for an error that the run marked as one to send
  // later. Other errors wait for a press.
  useWhenOnline(phase === "error" && goesLater, run.checkAgain);

  // The next prompt stands where the last one was: a double tap must not end both.
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each prompt
  useLayoutEffect(guardSecondPress, [phase, index]);

  switch (phase) {
    case "idle":
      return <StoryRules onStart={run.start} />;
    case "run": {
      const Round = v11 ? EruditionStoryCard : ClassicStoryRound;
      // In a duel this recorder isn't the one recording, so its flag can't tell whether the round
      // is on; the round counts as running from the start. Alone, it waits for the recorder.
      const isRunning = isDuel || recorder.recording;
      return <Round {...{ run, state, isDuel, isRunning }} />;
    }
    case "stopping":
    case "analyzing": {
      // A recorder that shows 0 has no length to tell, so the wait gets undefined and not a take
      // of zero seconds.
      const durationSec = recorder.elapsed > 0 ? recorder.elapsed : undefined;
      return (
        <ResultSlotFrame
          label={CHECKING}
          wait={{ trainer: "erudition", durationSec, queued: false }}
        >
          <p className="sv-game-wait" role="status">
            {CHECKING}
          </p>
        </ResultSlotFrame>
      );
    }
    case "error":
      // The held take decides what the button does. With one, checkAgain goes on with the same
      // recording and nothing has to be said again; without one, start begins a new round.
      return (
        <GameTrouble message={message ?? ""}>
          <Button full size="lg" onClick={held ? run.checkAgain : run.start}>
            {held ? "Проверить ещё раз" : "Попробовать снова"}
          </Button>
          <Button full variant="ghost" onClick={onBack}>
            К режимам
          </Button>
        </GameTrouble>
      );
    case "result": {
      if (!hasResultV2)
        return <ClassicStoryResult turns={turns} onAgain={run.start} onBack={onBack} />;
      // The verdict is derived from the same summary that is shown, so the two can't disagree.
      const summary = tallyStory(turns);
      return (
        <StoryResultSlot
          accessToken={accessToken}
          summary={summary}
          verdict={storyVerdict(summary)}
          results={turns}
          onAgain={run.start}
          onBack={onBack}
        />
      );
    }
  }
}
