/*
 * Chooses what a coach session shows and where "back" leads. A resume that cannot go on ends in a
 * notice; otherwise one Session holds the coach for its whole life, and the history, the entry or
 * a page is drawn from it. The surface worked out by the coach selects the view, and the round
 * look decides whether all of it sits inside a round screen with its own bar. Back goes to the
 * history while that is open, and leaves the session otherwise.
 */
import { type ReactNode, useLayoutEffect, useRef, useState } from "react";
import { useTelegramBackAvailable } from "../../../core/bridge/back-handlers";
import { CoachTrainingHistory } from "../../../results/history/CoachTrainingHistory";
import { WaitFrame } from "../../../ui/frames/WaitFrame";
import { SectionHelpTrigger } from "../../../ui/help/SectionHelpTrigger";
import { Button } from "../../../ui/kit/Button";
import { rotationGuardActive } from "../../../ui/state/rotation-guard";
import { TrainerRoundScreen } from "../../framework/TrainerRoundScreen";
import { useRootBack } from "../../framework/use-root-back";
import type { TextCoachSessionProps } from "../props";
import { resumeOrigin } from "../session/run-store";
import type { Surface } from "../session/surface";
import { type Coach, useCoach } from "../session/use-coach";
import { AnalysisWait } from "./answer/AnalysisWait";
import { AnswerForm, SecondTake } from "./answer/AnswerForm";
import { CoachEntry } from "./answer/CoachEntry";
import { RoundPanel } from "./answer/RoundPanel";
import { SelfIntroRound } from "./answer/SelfIntroRound";
import { SessionTop } from "./answer/SessionTop";
import { Done } from "./result/Done";
import { Miss } from "./result/Miss";
import { Rehearsal } from "./result/Rehearsal";
import { Rewrite } from "./result/Rewrite";
import type { CoachViewProps } from "./view-props";
import "../../../ui/frames/Frame.css";
import "./TextCoachSession.css";

export function TextCoachSession(props: TextCoachSessionProps) {
  const { initialResumeSession, initialSecondClientSessionId } = props;
  // Only a session that was asked for and yields no origin is a dead end; without one a fresh run
  // starts.
  const isDeadEnd =
    initialResumeSession && !resumeOrigin(initialResumeSession, initialSecondClientSessionId);
  // Two components and not a branch inside one, so that a dead end never calls useCoach.
  return isDeadEnd ? <NoContinuation {...props} /> : <Session {...props} />;
}

function NoContinuation({ onBack, onRegisterBackHandler }: TextCoachSessionProps) {
  // Session is not mounted in this case, so the notice has to register the back handler itself.
  useRootBack(onRegisterBackHandler, onBack);
  return (
    <WaitFrame
      title="Продолжение недоступно"
      text="Проверьте статус обеих записей в истории."
      action={
        <Button full size="lg" onClick={onBack}>
          Вернуться в историю
        </Button>
      }
    />
  );
}

/**
 * The Record type makes the compiler demand a view for each surface except the entry, which
 * Session draws itself.
 */
const SURFACES: Record<Exclude<Surface, "entry">, (props: CoachViewProps) => ReactNode> = {
  form: AnswerForm,
  "self-intro-stage": SelfIntroRound,
  round: RoundPanel,
  wait: AnalysisWait,
  "not-heard": Miss,
  "off-topic": Miss,
  rewrite: Rewrite,
  rehearsal: Rehearsal,
  "second-take": SecondTake,
  done: Done,
};

function Session(props: TextCoachSessionProps) {
  const { accessToken, onBack, onRegisterBackHandler, showHelp = true } = props;
  const coach = useCoach(props);
  const { family, surface, looks } = coach;
  const [isHistoryOpen, setHistoryOpen] = useState(false);
  // A ref, since the handler is needed only at the moment of a press and a new one should not
  // cause a render.
  const historyBack = useRef<(() => boolean) | null>(null);
  // The outer arrow is the state's initialiser and the inner one the value, so the history gets
  // the same function on each render and does not register anew because of it.
  const [registerHistoryBack] = useState(() => (handler: (() => boolean) | null) => {
    historyBack.current = handler;
  });
  const hasMessengerBack = useTelegramBackAvailable();

  function goBack() {
    if (isHistoryOpen) {
      // The history has the first say: true means it took the step back inside itself, and
      // anything else closes it. Outside the history a press is swallowed while the rotation guard
      // is active.
      if (!historyBack.current?.()) setHistoryOpen(false);
    } else if (!rotationGuardActive()) onBack();
  }
  // Stands above the early return for the history, so the order of hooks stays the same and back
  // works there too.
  useRootBack(onRegisterBackHandler, goBack);

  // useCoach has already run above, so the current run survives while the history covers it.
  if (isHistoryOpen) {
    const open = (origin: ReturnType<typeof resumeOrigin>) => {
      // A record that cannot be continued leaves the history open.
      if (!origin) return;
      coach.steps.openFromHistory(origin);
      setHistoryOpen(false);
    };
    return (
      <CoachTrainingHistory
        accessToken={accessToken}
        trainer={family.serverKey}
        showInlineBack={props.showInlineBack}
        onRegisterBackHandler={registerHistoryBack}
        onClose={() => setHistoryOpen(false)}
        onResume={(session, childId) => open(resumeOrigin(session, childId))}
        onRepeat={(session) => open({ kind: "repeat", session })}
      />
    );
  }

  const view = { coach, goBack, openHistory: () => setHistoryOpen(true) };
  // The bar and the page's own head exclude each other, since Page gets hasHead as the opposite of
  // this.
  const hasBar = looks.round && surface !== "entry" && surface !== "form";
  const content = (
    <>
      {surface === "entry" ? (
        <CoachEntry {...view} />
      ) : (
        <Page {...view} surface={surface} hasHead={!hasBar} />
      )}
      {coach.take.introNode}
    </>
  );
  if (!looks.round) return content;
  return (
    <TrainerRoundScreen
      trainer={family.trainer}
      hue={family.hue}
      title={roundTitle(coach)}
      bar={hasBar}
      onClose={goBack}
      showClose={!(onRegisterBackHandler && hasMessengerBack)}
      barEnd={
        showHelp && (
          <SectionHelpTrigger
            accessToken={accessToken}
            sectionKey={family.trainer}
            autoOpenOnFirstVisit={false}
          />
        )
      }
    >
      {content}
    </TrainerRoundScreen>
  );
}

function roundTitle({ family: { title }, run: { stage, inputMode, analysis } }: Coach) {
  // A finished voice run with an analysis counts as the second attempt, while a finished text run
  // keeps the plain title. The first attempt is named only at the rewrite, once its analysis is
  // there.
  const isSecond = stage === "rehearse" || (stage === "done" && inputMode === "voice" && analysis);
  if (isSecond) return `${title} · попытка 2`;
  return stage === "rewrite" && analysis ? `${title} · попытка 1` : title;
}

interface PageProps extends CoachViewProps {
  surface: keyof typeof SURFACES;
  hasHead: boolean;
}

/** Everything but the entry. Each surface begins at the top. */
function Page({ surface, hasHead, ...view }: PageProps) {
  const page = useRef<HTMLDivElement>(null);
  const panel = useRef<HTMLDivElement>(null);
  // Capitalised because JSX takes a lower-case name for an HTML tag.
  const View = SURFACES[surface];
  const { stage } = view.coach.run;

  useLayoutEffect(() => {
    // Beyond the draft the page scrolls past its head to the panel. Without a head, or still at
    // the draft, the surrounding surface goes to its top instead, except for the form, which keeps
    // its position.
    const isPastHead = hasHead && stage !== "draft";
    if (isPastHead) panel.current?.scrollIntoView({ block: "start" });
    else if (surface !== "form") page.current?.closest(".app-surface")?.scrollTo(0, 0);
  }, [surface, stage, hasHead]);

  return (
    <div ref={page} className="sv-frame sv-coach" data-hue={view.coach.family.hue}>
      <SessionTop {...view} hasHead={hasHead} />
      <div ref={panel} className="sv-coach__panel" data-panel={surface}>
        <View {...view} />
      </div>
    </div>
  );
}
