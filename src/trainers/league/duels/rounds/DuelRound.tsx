/*
 * Picks the component for a round by round.game and ties what it produces to the methods of run. A
 * device round hands over its answers, a tongue or synonyms round one take sent under the name of
 * its game, and a story reports the start and end of its turns before it is sent as a whole. The
 * device and tongue rounds place bar and head themselves, while the word games get them from
 * WordGame.
 */
import type { ReactNode } from "react";
import type { DuelRound as Round } from "../../../../api/schemas/duels";
import { DetailFrame } from "../../../../ui/frames/DetailFrame";
import { ErrorNotice } from "../../../../ui/kit/ErrorNotice";
import { useTrainerRoundV11 } from "../../../../ui/switches/trainer-looks";
import { EruditionStoryGame } from "../../../erudition/EruditionStoryGame";
import { EruditionSynonymsGame } from "../../../erudition/EruditionSynonymsGame";
import { findEruditionWord } from "../../../erudition/word-bank";
import { DUEL_COPY } from "../duel-copy";
import type { DuelRun } from "../duel-run";
import { DeviceRound } from "./DeviceRound";
import type { RoundProps } from "./round-props";
import { TongueRound } from "./TongueRound";

interface DuelRoundProps extends RoundProps {
  token: string;
  round: Round;
  run: DuelRun;
}

/** Plays a round, and hands over what it brought. */
export function DuelRound({ token, round, run, ...common }: DuelRoundProps) {
  const { bar, head, soundEnabled } = common;
  const v11 = useTrainerRoundV11();
  const onBack = () => void run.leaveRound();
  const game = { accessToken: token, soundEnabled, onBack, autoStart: true, v11 };
  // There is no default, so a game added to the schema needs its own case; without one the
  // function returns nothing to draw.
  switch (round.game) {
    case "device":
      return <DeviceRound {...common} items={round.items} onDone={run.sendAnswers} />;
    case "tongue":
      return (
        <TongueRound
          {...common}
          text={round.text}
          repetitions={round.repetitions}
          onTake={(take) => void run.sendTake("tongue", take)}
          onBack={onBack}
        />
      );
    case "synonyms": {
      const { word, letter } = round;
      // The word is looked up before the game is mounted. When the bank doesn't have it, the
      // notice appears instead and no take is sent.
      if (!findEruditionWord(word)) {
        return (
          <DetailFrame bar={bar}>
            <ErrorNotice text={DUEL_COPY.loadFailed} />
          </DetailFrame>
        );
      }
      return (
        <WordGame bar={bar} head={head}>
          <EruditionSynonymsGame
            {...game}
            initialDraw={{ letter, word }}
            duel={{ onTake: (take) => void run.sendTake("synonyms", take) }}
          />
        </WordGame>
      );
    }
    case "story": {
      const { turns } = round;
      return (
        <WordGame bar={bar} head={head}>
          <EruditionStoryGame
            {...game}
            duel={{
              turns,
              onTurnStart: run.beginTurn,
              onTurnEnd: run.endTurn,
              // Just the number of turns goes along here, unlike the take that the tongue and
              // synonyms rounds pass on.
              onDone: () => void run.sendStory(turns.length),
            }}
          />
        </WordGame>
      );
    }
  }
}

/** The word games bring their own frame, without a bar. */
const WordGame = ({
  bar,
  head,
  children,
}: Omit<RoundProps, "soundEnabled"> & { children: ReactNode }) => (
  <section className="sv-frame" data-hue="erudition">
    {bar}
    {head}
    {children}
  </section>
);
