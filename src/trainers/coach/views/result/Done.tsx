/*
 * Closes a training in one of two ways, chosen by whether there is an analysis of a spoken
 * attempt. With one, the end is a comparison, drawn by the result slot or by the plain section
 * depending on `looks.result`; without one, it is a rehearsal with the gains of the rewritten
 * text. The same notes and the same two share sheets serve all of these, and the open sheet is the
 * one piece of state kept here.
 */
import { useState } from "react";
import { inQuotes } from "../../../../core/quotes";
import { useMotionAtMount } from "../../../../results/frame/use-motion-at-mount";
import { RoundSelfRating } from "../../../../results/rating/RoundSelfRating";
import { ProgressShareSheet } from "../../../../results/share/ProgressShareSheet";
import { CoachCompareSlot } from "../../../../results/slots";
import { resolveArtFallback } from "../../../../ui/art-fallback";
import { PinnedAction } from "../../../../ui/frames/PinnedAction";
import { Button } from "../../../../ui/kit/Button";
import { SocialShareSheet } from "../../../../ui/share/SocialShareSheet";
import { SecondAttemptCompareCard } from "../../../../voice/second-attempt/SecondAttemptCompareCard";
import type { CoachProps, CoachViewProps } from "../view-props";
import { softenersWord } from "../words";
import { Figures } from "./blocks";
import { ComparisonNotes } from "./ComparisonNotes";
import "../../../../ui/kit/Card.css";

/** The end of a training: two recordings compared, or a rehearsal held. */
export function Done({ coach, goBack }: CoachViewProps) {
  const { run, family, looks, props, scenario, reading, steps } = coach;
  const { comparison } = reading;
  // Null for a written answer even when `run.analysis` is set, since that analysis belongs to the
  // text and not to a second take. The null then picks the rehearsal's title, outcome and restart
  // button below.
  const second = run.inputMode === "voice" ? run.analysis : null;
  // Used in the plain section alone, but called up here because a hook has to run on every render,
  // whichever branch is drawn.
  const animate = useMotionAtMount();
  // One value for both sheets, so they can't be open together. "progress" also needs a
  // `comparison` to show anything, as the sheet takes its input from it.
  const [sharing, setSharing] = useState<"progress" | "situation" | null>(null);
  const shareProgress = () => setSharing("progress");
  const shareSituation = () => setSharing("situation");
  const closeSheet = () => setSharing(null);

  // Handed to the slot as a prop in one branch and placed straight into the section in the other,
  // so both ends carry the same notes.
  const notes = (
    <div className="sv-coach__stack">
      {second && <ComparisonNotes coach={coach} second={second} />}
      <DoneNotes coach={coach} />
    </div>
  );
  // The slot is keyed by session, so a new session mounts it afresh and drops any state it held.
  // The sheets stand outside the branch, because both layouts open them through the same setters.
  return (
    <>
      {second && looks.result ? (
        <CoachCompareSlot
          key={run.sessionId}
          accessToken={props.accessToken}
          hue={family.hue}
          analysis={second}
          analysisMs={run.analysisMs}
          recording={run.take?.blob}
          transcript={run.secondTranscript}
          compare={comparison?.card ?? null}
          notes={notes}
          onShareProgress={shareProgress}
          onShare={shareSituation}
          onFinish={goBack}
        />
      ) : (
        <>
          <section className="sv-coach__stack">
            <h2 className="sv-title">
              {second ? "Две записи — тренировка завершена" : "Репетиция завершена"}
            </h2>
            {comparison && (
              <SecondAttemptCompareCard
                {...comparison.card}
                animate={animate}
                onShare={shareProgress}
              />
            )}
            {second ? <p>{second.summary}</p> : <RehearsalOutcome coach={coach} />}
            {notes}
          </section>
          <PinnedAction>
            <Button full size="lg" onClick={second ? goBack : steps.restartWithIntro}>
              {second ? "Завершить" : "Ещё ситуация"}
            </Button>
            <Button full variant="ghost" onClick={shareSituation}>
              Поделиться ситуацией
            </Button>
          </PinnedAction>
        </>
      )}
      {sharing === "progress" && comparison && (
        <ProgressShareSheet
          input={{ trainer: family.serverKey, ...comparison.progress }}
          onClose={closeSheet}
        />
      )}
      {sharing === "situation" && (
        <SocialShareSheet
          item={{ kind: "practice", id: `situation_${scenario.id}`, title: scenario.title }}
          onClose={closeSheet}
        />
      )}
    </>
  );
}

/**
 * Tells what the rewriting has brought, without a second analysis. The chosen words join the
 * sentence only when there are some, and the full stop is kept outside that part so that it closes
 * the sentence either way.
 */
function RehearsalOutcome({ coach: { run, scenario, reading, family } }: CoachProps) {
  const { fillerDelta, structureDelta, vocabularyDelta } = reading.delta;
  const gains: [string, string][] = [];
  // A positive `fillerDelta` is a drop, hence the minus: 2 is shown as "−2", while a
  // `structureDelta` of 1 is shown as "+1". Zero and negative deltas are left out, so a version
  // that gained nothing has no figures at all.
  if (fillerDelta > 0) gains.push([`−${fillerDelta}`, softenersWord(fillerDelta)]);
  if (structureDelta > 0) gains.push([`+${structureDelta}`, "к структуре"]);
  if (vocabularyDelta > 0) gains.push([`+${vocabularyDelta}`, "к словарю"]);
  return (
    <div className="sv-card sv-coach__stack">
      <img
        className="sv-coach-figure sv-goes-next"
        src={resolveArtFallback(family.art)}
        alt=""
        width={132}
        height={132}
      />
      <p>
        Вы подготовили ответ для ситуации {inQuotes(scenario.title)}
        {run.words.length > 0 && (
          <>
            {" "}
            и активировали слова: <b>{run.words.join(", ")}</b>
          </>
        )}
        .
      </p>
      {gains.length > 0 && <Figures figures={gains} />}
    </div>
  );
}

/**
 * The rating is controlled: its value is read from the run, and a change goes out through
 * `completion.rate`.
 */
const DoneNotes = ({ coach: { run, completion } }: CoachProps) => (
  <div className="sv-coach__block sv-coach-verdict">
    <p className="sv-small">
      {run.saveToHistory ? "Результат сохранён в вашей истории." : "Ответ не сохранён в истории."}
    </p>
    <RoundSelfRating value={run.selfRating} onChange={completion.rate} />
    <p>Как вам ваше выступление?</p>
  </div>
);
