/*
 * Draws the impromptu result in its various states: three levels of analysis, a bare one, second
 * attempts, a wait and a challenge. `impromptu` holds the full set of props and lays a case's
 * overrides on top; `taken` and `second` build the overrides that come from an analysis. `Panel`
 * plays the trainer's part inside the view, sending its pieces to the portals if there are some.
 */
import { useEffect } from "react";
import { createPortal } from "react-dom";
import type { CoachAnalysis } from "../../../api/schemas/coach-analysis";
import { ImpromptuResultV2 } from "../../../results/views/impromptu/ImpromptuResultV2";
import type { ImpromptuResultProps } from "../../../results/views/impromptu/props";
import { useResultPortals } from "../../../ui/kit/result-details";
import { type AttemptRow, compareAttemptRows } from "../../../voice/second-attempt/compare";
import { BARE, GOOD, LOW, NEAR, recording, TRANSCRIPT } from "../analyses";
import type { ResultCases } from "../result-case";

const nothing = () => {};

/** Does what the trainer's own panel does with its pieces. */
function Panel() {
  const portals = useResultPortals();
  // Reporting is a side effect, so it is kept out of rendering. It runs again whenever the hook
  // returns a different object.
  useEffect(() => {
    portals?.report("numbers", "128 слов в минуту · 2 паузы");
    portals?.report("speech", "3 слова-паразита");
  }, [portals]);
  const numbers = <p>128 слов в минуту, две паузы от двух секунд.</p>;
  // Shows the transcript up to its first " Раньше", or the whole of it if that word never comes.
  const speech = <p className="sv-transcript">{TRANSCRIPT.split(" Раньше")[0]}</p>;
  // Each target is checked by itself, so a piece whose place doesn't exist is left out. Without
  // portals both pieces are drawn right here.
  return portals ? (
    <>
      {portals.numbers && createPortal(numbers, portals.numbers)}
      {portals.speech && createPortal(speech, portals.speech)}
      <p>Пять оценок и советы.</p>
    </>
  ) : (
    <>
      {numbers}
      {speech}
    </>
  );
}

const impromptu = (title: string, props: Partial<ImpromptuResultProps>) => ({
  title: `Экспромт: ${title}`,
  draw: () => (
    <ImpromptuResultV2
      accessToken="prepared"
      result={null}
      analysis={<Panel />}
      waiting={false}
      meta="Вы говорили 17 секунд"
      onRepeat={nothing}
      onNewTopic={nothing}
      onShare={nothing}
      onChallenge={nothing}
      notes={<p>Запись и три заметки.</p>}
      recording={recording()}
      {...props}
    />
  ),
});

const taken = (analysis: CoachAnalysis) => ({
  result: { sessionId: "prepared", analysis, transcript: TRANSCRIPT, analysisMs: 4240 },
});

/**
 * The order matters: `first` is the earlier attempt and `now` the one whose result is shown.
 * Fillers go from 5.1 to 2 in each comparison, so the cases differ by their scores alone.
 */
function second(first: CoachAnalysis, now: CoachAnalysis): Partial<ImpromptuResultProps> {
  const side = ({ scores }: CoachAnalysis, fillersPer100: number) => ({
    scores,
    fillersPer100,
    hedges: null,
  });
  const comparison: AttemptRow[] = compareAttemptRows(side(first, 5.1), side(now, 2));
  return { ...taken(now), comparison, onAgain: nothing };
}

/**
 * "bare" passes null for the optional parts instead of leaving them out, because an absent key
 * would keep the builder's default.
 */
export default {
  near: impromptu("почти у цели", { ...taken(NEAR), onAgain: nothing }),
  good: impromptu("хорошо", { ...taken(GOOD), onAgain: nothing }),
  low: impromptu("есть куда расти", { ...taken(LOW), onAgain: nothing }),
  bare: impromptu("без необязательных частей", {
    result: { analysis: BARE, transcript: "" },
    meta: null,
    notes: null,
    recording: null,
    onShare: null,
    onChallenge: null,
  }),
  better: impromptu("вторая попытка лучше", second(LOW, NEAR)),
  equal: impromptu("вторая попытка такая же", second(NEAR, NEAR)),
  worse: impromptu("вторая попытка хуже", second(GOOD, NEAR)),
  waiting: impromptu("разбор ещё идёт", {
    waiting: true,
    analysis: <p className="sv-card">Слушаем запись…</p>,
  }),
  challenge: impromptu("испытание уровня", { ...taken(NEAR), onRepeat: null, onBack: nothing }),
} satisfies ResultCases;
