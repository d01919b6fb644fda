/*
 * Stacks everything that stands above the current stage's own panel: mode change, head with
 * stages, late-analysis notice, gate, link notice, repeat and the context of a persuasion session.
 * Each block decides from the run and the surface whether it has anything to show, and several
 * return nothing. The only local state is the question asked before a mode change; sending,
 * restarting and navigation are handed to the coach or the view's callbacks.
 */
import { useState } from "react";
import { maskTexts } from "../../../../core/profanity";
import { Button } from "../../../../ui/kit/Button";
import { ConfirmDialog } from "../../../../ui/kit/ConfirmDialog";
import { ExperienceChangeButton } from "../../../framework/entry/TrainerExperienceChoice";
import { TrainerFirstHint } from "../../../framework/entry/TrainerFirstHint";
import { PracticeScreenHead } from "../../../framework/head/PracticeScreenHead";
import { quotaState } from "../../../framework/quota";
import { userGoalOf } from "../../session/request";
import { FoldSection, RepeatSupport } from "../pieces";
import { Trouble } from "../status-lines";
import type { CoachProps, CoachViewProps } from "../view-props";
import { AnalysisPanel } from "./AnalysisWait";
import { Gate, LinkNotice } from "./notes";
import "./SessionTop.css";

/** What stands above the stage's own panel. */
export function SessionTop({ hasHead, ...view }: CoachViewProps & { hasHead: boolean }) {
  const { coach } = view;
  const { run, family, props, surface } = coach;
  // Folded in for persuasion once the draft stage is over, because from then on the person can no
  // longer see the notes in the form. An empty goal shows no section.
  const goal = userGoalOf(run, props.initialRole);
  const isRound = surface === "round" || surface === "self-intro-stage";
  // A round needs the whole height for its clock, and shows the repeat's text by itself.
  const isForm = run.stage === "draft" && !isRound;
  return (
    <>
      <ModeChange coach={coach} />
      {hasHead && <Head {...view} />}
      {coach.isDeferred && <Deferred {...view} />}
      {isForm && <LinkNotice coach={coach} />}
      <Gate {...view} />
      {isForm && !coach.isBusy && <Repeat coach={coach} />}
      {family.kind === "persuasion" && run.stage !== "draft" && !isRound && goal && (
        <FoldSection summary="Контекст этой тренировки">
          <p className="sv-coach__own">{goal}</p>
        </FoldSection>
      )}
    </>
  );
}

const MODE_CHANGE_COPY = {
  title: "Сменить режим?",
  body: "Текущая подготовка на экране будет закрыта.",
  confirm: "Сменить",
  cancel: "Остаться",
};

/**
 * Asks before leaving only if there is something to lose: a take, an analysis or an answer with
 * more than spaces in it. Otherwise the button changes the mode straight away.
 */
function ModeChange({ coach: { props, run, isBusy } }: CoachProps) {
  const [isAsking, setAsking] = useState(false);
  const { onChangeMode } = props;
  // Must stay below useState, as hooks have to run on every render. Returning null hides an open
  // question without resetting it, so it is back once the session is idle again.
  if (!onChangeMode || isBusy || run.mic !== "idle") return null;
  const hasWork = run.take || run.analysis || run.answer.trim() !== "";
  return (
    <div>
      <ExperienceChangeButton
        mode={props.initialPracticeChoice ? "practice" : "game"}
        onChange={hasWork ? () => setAsking(true) : onChangeMode}
      />
      <ConfirmDialog
        open={isAsking}
        title={MODE_CHANGE_COPY.title}
        confirmLabel={MODE_CHANGE_COPY.confirm}
        cancelLabel={MODE_CHANGE_COPY.cancel}
        onConfirm={onChangeMode}
        onCancel={() => setAsking(false)}
      >
        {MODE_CHANGE_COPY.body}
      </ConfirmDialog>
    </div>
  );
}

function Head({ coach, goBack, openHistory }: CoachViewProps) {
  const { props, family, run, surface } = coach;
  const { accessToken, showHelp = true, showInlineBack = true } = props;
  // While recording or sending, history is disabled and the first hint suppressed. The back button
  // stays available.
  const isUnderWay = run.mic !== "idle" || run.isSending;
  // After an answer that was not heard or missed the topic, the stages are left out of the head.
  const isMiss = surface === "not-heard" || surface === "off-topic";
  return (
    <>
      <PracticeScreenHead
        modeId={family.trainer}
        accessToken={accessToken}
        showHelp={showHelp}
        quotaChip={run.counter && quotaState(family.serverKey, run.counter)}
        description={family.description}
        showInlineBack={showInlineBack}
        backLabel={props.backLabel}
        onBack={goBack}
        onHistory={openHistory}
        historyDisabled={isUnderWay}
      />
      <TrainerFirstHint
        accessToken={accessToken}
        trainer={family.trainer}
        suppressed={isUnderWay}
      />
      {!isMiss && <Stages coach={coach} />}
    </>
  );
}

function Stages({ coach: { run, isBusy } }: CoachProps) {
  const { stage } = run;
  // Names the first and third steps by mode. The labels are also the list keys, so they must
  // differ from one another.
  const [saying, saidAgain] =
    run.inputMode === "voice" ? ["Запись", "Вторая запись"] : ["Ответ", "Репетиция"];
  const labels = [saying, "Разбор и правки", stage === "done" ? "Итог" : saidAgain];
  // A draft being analysed already counts as the second step: stage "draft" with isBusy gives 1,
  // so "Запись" is marked done and "Разбор и правки" is current. Rehearsal and the end share index
  // 2, and the third label tells them apart.
  const current = { draft: isBusy ? 1 : 0, rewrite: 1, rehearse: 2, done: 2 }[stage];
  return (
    <nav className="sv-goes-next" aria-label="Этапы тренировки">
      <ol className="sv-coach-stages">
        {labels.map((label, index) => (
          <li
            key={label}
            className={index < current ? "is-done" : undefined}
            aria-current={index === current ? "step" : undefined}
          >
            {label}
          </li>
        ))}
      </ol>
    </nav>
  );
}

/** Nobody is kept waiting any longer: the take can be sent again, and one of an earlier visit looked for. */
function Deferred(view: CoachViewProps) {
  const { run, analysis, surface } = view.coach;
  // Other surfaces show nothing here, even while the analysis is deferred.
  if (surface !== "form" && surface !== "second-take") return null;
  // No request was made in this run, yet the monitor gave up waiting, so the analysis belongs to
  // an earlier visit and its panel is shown. The button below sends a voice take that is still
  // held; a written answer gets none here.
  const isFromBefore = !run.lastRequest && analysis.monitor.deferred === "timeout";
  return (
    <>
      {isFromBefore && <AnalysisPanel {...view} />}
      <Trouble coach={view.coach} tone="soft" withMic={false} />
      {run.take && run.inputMode === "voice" && (
        <Button full variant="secondary" onClick={analysis.submitForAnalysis}>
          Получить разбор
        </Button>
      )}
    </>
  );
}

/**
 * Also used by the self-presentation stage, which places it beside its own task. SessionTop
 * therefore skips it on round surfaces, or the same block would appear twice.
 */
export function Repeat({ coach }: CoachProps) {
  const { origin } = coach.run;
  // Past this check the origin is known to be a repeat and carries its session. Transcript,
  // summary and goal may each be absent, so each is tested before it is drawn. Cancelling waits
  // for an idle microphone, so a restart cannot cut into a running recording.
  if (origin?.kind !== "repeat") return null;
  const { scenarioTitle, transcript, analysis, context } = origin.session;
  return (
    <section className="sv-coach__block">
      <h2 className="sv-heading">Повтор: {scenarioTitle}</h2>
      <p className="sv-small">Новая тренировка. Исходная запись и её разбор останутся в истории.</p>
      <FoldSection summary="Исходный текст и разбор">
        {transcript && <p className="sv-coach__own">{maskTexts(transcript)}</p>}
        {analysis?.summary && <p>{analysis.summary}</p>}
        {context?.userGoal && <p className="sv-coach__own">{context.userGoal}</p>}
      </FoldSection>
      <RepeatSupport coach={coach} />
      <Button
        full
        variant="ghost"
        disabled={coach.run.mic !== "idle"}
        onClick={coach.steps.restartWithIntro}
      >
        Отменить повтор
      </Button>
    </section>
  );
}
