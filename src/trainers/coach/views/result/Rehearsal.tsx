/*
 * Leads a written answer through its rehearsal in two screens, switched by `run.isRehearsing`. The
 * first shows the figures and the text for a last reading, and its button calls
 * `steps.startTextRehearsal`. The second hides the text and shows the time left, with a button to
 * end early. Both screens draw from the coach's state and keep none of their own.
 */
import { useLayoutEffect } from "react";
import { wordsNoun } from "../../../../core/plural-ru";
import { PinnedAction } from "../../../../ui/frames/PinnedAction";
import { Button } from "../../../../ui/kit/Button";
import { guardSecondPress } from "../../../../ui/sheet/second-press";
import { formatStepClock } from "../../../../voice/speaking/step-time";
import { RoundRing } from "../../../framework/round/RoundRing";
import { REHEARSAL_SEC } from "../../session/run";
import type { CoachProps } from "../view-props";
import { softenersWord } from "../words";
import { Figures } from "./blocks";
import "../../../../ui/kit/Card.css";

/** A written answer is read once more, and then said aloud without its text. Nothing is recorded. */
export const Rehearsal = ({ coach }: CoachProps) =>
  coach.run.isRehearsing ? <Countdown coach={coach} /> : <LastLook coach={coach} />;

function LastLook({ coach: { run, reading, steps } }: CoachProps) {
  // These are the statistics of the new version, not of the first answer. The hits are a list and
  // shown by their length, while `structureSignals` is already a number, so 3 reads as "3/4".
  const { fillerHits, structureSignals } = reading.rewriteStats;
  return (
    <>
      <section className="sv-card sv-coach__block">
        <h2 className="sv-heading">
          {reading.isImproved ? "Ответ стал точнее" : "Новая версия готова"}
        </h2>
        <Figures
          figures={[
            [fillerHits.length, softenersWord(fillerHits.length)],
            [`${structureSignals}/4`, "частей структуры"],
            [reading.wordsUsed, `${wordsNoun(reading.wordsUsed)} из словаря`],
          ]}
        />
      </section>
      <section className="sv-card sv-coach__block">
        <h2 className="sv-eyebrow">Прочитайте и закройте текст</h2>
        <p className="sv-coach__own sv-coach-page">{run.rewrite}</p>
      </section>
      {run.analysis && (
        <p className="sv-card sv-card-tinted">
          <b>Фокус попытки:</b> {run.analysis.nextDrill}
        </p>
      )}
      <PinnedAction>
        <Button full size="lg" haptic={false} onClick={steps.startTextRehearsal}>
          Скрыть текст и начать
        </Button>
      </PinnedAction>
    </>
  );
}

/**
 * No timer runs here: the seconds come down in `run.rehearseLeftSec`, and this view redraws with
 * them. It can be unmounted without having a clock to stop.
 */
function Countdown({ coach: { run, family, scenario, steps } }: CoachProps) {
  // The guard below sits in a layout effect so that it is in place before the browser paints the
  // new button. The empty list sets it once per mount, not on each tick, and whatever it returns
  // goes to React as the cleanup.
  const left = formatStepClock(run.rehearseLeftSec);
  // Its button appears under the finger that has just begun the rehearsal.
  useLayoutEffect(() => guardSecondPress(), []);
  // The ring gets the share of time still left, so it runs from 1 down to 0: with half of
  // `REHEARSAL_SEC` gone, `progress` is 0.5. Persuasion keeps the wanted outcome in sight, as the
  // text itself is gone.
  return (
    <>
      <div className="sv-coach-countdown">
        <h2 className="sv-title">Говорите без текста</h2>
        <RoundRing
          value={left}
          label={left}
          caption=""
          progress={run.rehearseLeftSec / REHEARSAL_SEC}
        />
        {family.kind === "persuasion" && <p className="sv-eyebrow">{scenario.outcome}</p>}
      </div>
      <PinnedAction>
        <Button full size="lg" variant="secondary" onClick={steps.endRehearsal}>
          Завершить раньше
        </Button>
      </PinnedAction>
    </>
  );
}
