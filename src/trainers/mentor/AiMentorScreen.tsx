/*
 * Runs the mentor screen: consent first, then a choice of topic and format, then a spoken or
 * written talk. Nothing below the consent notice is mounted until consent is there. The chosen
 * topic and the written analysis live up here, so they outlast a switch of tabs, while the voice
 * session reports its progress through callbacks that hide or lock the choices. Leaving the
 * written side, by tab or by closing the screen, goes through `written.leave`.
 */
import { type KeyboardEvent, useEffect, useState } from "react";
import { listCoachSessions } from "../../api/coach/coach";
import { MENTOR_TALK_MAX_SEC } from "../../api/trainers/trainer-constants";
import { isApiError } from "../../core/api/errors";
import { hapticImpact, hapticSelection } from "../../core/bridge/haptics";
import { countWithPluralRu } from "../../core/plural-ru";
import { useAnswer } from "../../core/session/use-answer";
import { useStore } from "../../core/store";
import { classNames } from "../../ui/class-names";
import { SectionHelpTrigger } from "../../ui/help/SectionHelpTrigger";
import { Chevron } from "../../ui/icons/Chevron";
import { BoundText } from "../../ui/kit/BoundText";
import { Sheet } from "../../ui/sheet/Sheet";
import { SkeletonCard } from "../../ui/skeleton/SkeletonCard";
import {
  mentorConsentAccepted,
  mentorConsentRequired,
  recordMentorConsent,
} from "../../ui/state/trainers/mentor-consent";
import { TrainerFirstHint } from "../framework/entry/TrainerFirstHint";
import { MentorAiConsentPanel } from "./MentorAiConsentPanel";
import {
  DEFAULT_MENTOR_SCENARIOS,
  loadMentorDisclosure,
  loadMentorScenarios,
  type MentorScenario,
} from "./mentor-api";
import { MentorVoiceSession } from "./talk/MentorVoiceSession";
import { WrittenMentor } from "./written/WrittenMentor";
import { createWrittenAnalysis } from "./written/written-analysis";
import "../../ui/patterns/Choice.css";
import "../../ui/patterns/Segments.css";
import "./AiMentorScreen.css";

/**
 * Both `show` flags count as true when left out, so a host that draws its own back button or help
 * has to pass false.
 */
export interface AiMentorScreenProps {
  accessToken: string;
  /** The goal from the profile. */
  userGoal?: string;
  showInlineBack?: boolean;
  /** False where the header has the section's help. */
  showHelp?: boolean;
  onBack: () => void;
  onPractice: () => void;
  onMaterial: (id?: string | null) => void;
  onOpenTrainer?: () => void;
  onOpenSituation?: () => void;
}

type MentorMode = "voice" | "text";

/**
 * The order of the tabs. `followArrows` relies on there being exactly two.
 */
const MODES: { mode: MentorMode; label: string }[] = [
  { mode: "voice", label: "Голос" },
  { mode: "text", label: "Текст" },
];

/**
 * "До" takes the genitive, which is why the second and third forms are the same: "до 1 минуты",
 * but "до 3 минут" and "до 10 минут".
 */
export const upToMinutesLabel = (minutes: number) =>
  `до ${countWithPluralRu(minutes, "минуты", "минут", "минут")}`;

/** A talk with the mentor, spoken or written. */
export function AiMentorScreen(props: AiMentorScreenProps) {
  const { accessToken, userGoal, showInlineBack = true, showHelp = true, onBack } = props;
  const { onPractice, onMaterial, onOpenTrainer, onOpenSituation } = props;
  // Read once, when the screen opens. After that `setAccepted` alone changes it, called by the
  // notice once the consent is recorded.
  const [isAccepted, setAccepted] = useState(
    () => !mentorConsentRequired() || mentorConsentAccepted(),
  );
  // Made once by the initialiser and kept for the life of the screen, so renders don't lose the
  // draft or a request under way. It holds the token and goal of the first render.
  const [written] = useState(() => createWrittenAnalysis({ token: accessToken, userGoal }));
  // Whoever was writing when the page went finds their text in sight.
  const [mode, setMode] = useState<MentorMode>(written.state.get().draft ? "text" : "voice");
  const { isAnalyzing, analysis } = useStore(written.state);
  const { scenarios, isLoading, scenario, choose } = useScenarios(
    accessToken,
    written.keptScenario,
  );
  // `isActive` locks the topic, `isLive` also hides the heading and the choices, and `isFinished`
  // keeps the choices hidden after the talk. Nothing here sets `isFinished` back, so it lasts
  // until the screen is mounted anew.
  const [talk, setTalk] = useState({ isActive: false, isLive: false, isFinished: false });
  // Merges into the current value, not the one from this render: two callbacks may come before the
  // next render, and each must leave the other's flag alone.
  const change = (next: Partial<typeof talk>) => setTalk((current) => ({ ...current, ...next }));
  // One session is enough, as only the first item's scores are read. Until the answer is ready, or
  // if it fails or is empty, `previousScores` stays undefined and the talk goes on without it.
  const [latest] = useAnswer(accessToken, "scores", () =>
    listCoachSessions(accessToken, { limit: 1 }),
  );
  // A result compares with what was before it, so what comes later is not asked for.
  const previousScores = latest.stage === "ready" ? latest.data.items[0]?.scores : undefined;
  // The effect does nothing but return `leave` as its cleanup, so it runs when the screen closes.
  useEffect(() => written.leave, [written]);

  function switchTo(next: MentorMode) {
    // A press on the open tab must not count as leaving: it would call `leave` on writing that
    // goes on.
    if (next === mode) return;
    written.leave();
    setMode(next);
    hapticSelection();
  }

  // Asks for the mode too, because a written analysis is kept while the voice tab is open and
  // isn't the result in sight there. It only changes the class of the lead text.
  const hasResult = talk.isFinished || (mode === "text" && analysis !== null);
  // The tabs go once a talk is live or finished, so the format can't be switched under it. A
  // written analysis doesn't hide them.
  const isChoosing = isAccepted && !talk.isLive && !talk.isFinished;
  // What both formats take; the spoken and the written talk thus work on the same topic.
  const common = { userGoal, scenario, onPractice, onMaterial, onOpenSituation };
  return (
    <section className={classNames("sv-screen sv-mentor", talk.isLive && "is-live")}>
      <header className="sv-mentor-head">
        <div className="sv-mentor-head__bar">
          {showInlineBack && (
            <button type="button" aria-label="Назад" onClick={onBack}>
              <Chevron to="left" />
            </button>
          )}
          {showHelp && <SectionHelpTrigger accessToken={accessToken} sectionKey="ai_mentor" />}
        </div>
        {!talk.isLive && (
          <>
            <p className="sv-eyebrow">Голосовой наставник</p>
            <h1 className="sv-title">AI-наставник</h1>
            <p className={`sv-mentor-head__lead sv-goes-${hasResult ? "first" : "next"}`}>
              <BoundText
                text={`Разговор ${upToMinutesLabel(MENTOR_TALK_MAX_SEC / 60)} — говорите, можно перебить. Или разберите ситуацию текстом.`}
              />
            </p>
          </>
        )}
      </header>
      <TrainerFirstHint
        accessToken={accessToken}
        trainer="ai_mentor"
        suppressed={isAnalyzing || talk.isLive}
      />
      {!isAccepted && (
        <FirstNotice token={accessToken} onAccepted={() => setAccepted(true)} onBack={onBack} />
      )}
      {isChoosing && (
        <>
          {isLoading ? (
            <SkeletonCard lines={2} />
          ) : (
            <ScenarioRow
              scenarios={scenarios}
              chosen={scenario}
              isLocked={talk.isActive || isAnalyzing}
              onChoose={choose}
            />
          )}
          <FormatTabs mode={mode} onSwitch={switchTo} />
        </>
      )}
      {isAccepted && mode === "voice" && (
        <MentorVoiceSession
          {...common}
          accessToken={accessToken}
          previousScores={previousScores}
          onBack={onBack}
          onSessionActiveChange={(isActive) => change({ isActive })}
          onLiveChange={(isLive) => change({ isLive })}
          onFinished={() => change({ isFinished: true })}
        />
      )}
      {isAccepted && mode === "text" && (
        <WrittenMentor {...common} written={written} onOpenTrainer={onOpenTrainer} />
      )}
    </section>
  );
}

/** What there is to talk about, and what was chosen. A list that doesn't come is the first topic. */
function useScenarios(token: string, kept: MentorScenario | null) {
  // The first built-in topic stands in until the list comes, and remains the whole list if it
  // fails.
  const [first] = DEFAULT_MENTOR_SCENARIOS;
  const [answer] = useAnswer(token, "scenarios", () => loadMentorScenarios(token));
  // Holds the user's wish, not the final choice. A topic kept from earlier writing comes before
  // the default one.
  const [wanted, choose] = useState<MentorScenario>(kept ?? first);
  const scenarios = answer.stage === "ready" ? answer.data : [first];
  const known = scenarios.find(({ id }) => id === wanted.id);
  // A ready list has the last word. If it has the wanted id, its own copy is used, with its
  // current title; if not, its first topic; if it is empty, the wanted one stays. With "b" wanted,
  // a list of "a" and "b" gives "b", and a list of "a" and "c" gives "a". While loading or after a
  // failure the wish stands as it is.
  const scenario = answer.stage === "ready" ? (known ?? scenarios[0] ?? wanted) : wanted;
  return { scenarios, isLoading: answer.stage === "loading", scenario, choose };
}

interface ScenarioRowProps {
  scenarios: readonly MentorScenario[];
  chosen: MentorScenario;
  isLocked: boolean;
  onChoose: (scenario: MentorScenario) => void;
}

/**
 * A button with the chosen topic, and a sheet to change it. The lock both disables the button and
 * hides a sheet that is already open, so the topic can't change once a talk or an analysis has
 * begun.
 */
function ScenarioRow({ scenarios, chosen, isLocked, onChoose }: ScenarioRowProps) {
  const [isOpen, setOpen] = useState(false);

  // Closes the sheet even when the chosen topic is pressed again, which makes that press a way to
  // keep it.
  function choose(scenario: MentorScenario) {
    hapticSelection();
    onChoose(scenario);
    setOpen(false);
  }

  return (
    <>
      <button
        type="button"
        className="sv-card sv-mentor-scenario"
        aria-haspopup="dialog"
        disabled={isLocked}
        onClick={() => setOpen(true)}
      >
        <small>Ситуация</small>
        <b>
          <BoundText text={chosen.title} />
        </b>
        <span>Изменить</span>
      </button>
      <Sheet open={isOpen && !isLocked} title="Что разберём" onClose={() => setOpen(false)}>
        <div className="sv-mentor-scenarios" role="radiogroup" aria-label="Ситуация">
          {scenarios.map((scenario) => (
            // biome-ignore lint/a11y/useSemanticElements: a press closes the sheet, arrows must not
            <button
              key={scenario.id}
              type="button"
              role="radio"
              aria-checked={scenario.id === chosen.id}
              onClick={() => choose(scenario)}
            >
              <span>
                <BoundText text={scenario.title} />
              </span>
              {scenario.id === chosen.id && <span aria-hidden="true">✓</span>}
            </button>
          ))}
        </div>
      </Sheet>
    </>
  );
}

/**
 * The two tabs are one stop for the Tab key: the selected one has `tabIndex` 0 and the other -1,
 * which a script can still focus. Arrows move between them.
 */
function FormatTabs({
  mode,
  onSwitch,
}: {
  mode: MentorMode;
  onSwitch: (mode: MentorMode) => void;
}) {
  // With two tabs, left and right both lead to the other one. The handler sits on the tab list, so
  // `currentTarget` is the list and the button is found by its `data-mode`. Focus and selection
  // move together; without the focus call the keyboard would stay on a tab that has just left the
  // Tab order.
  function followArrows({ key, currentTarget }: KeyboardEvent) {
    if (key !== "ArrowLeft" && key !== "ArrowRight") return;
    const other = mode === "voice" ? "text" : "voice";
    currentTarget.querySelector<HTMLElement>(`[data-mode="${other}"]`)?.focus();
    onSwitch(other);
  }
  return (
    <div
      className="sv-segments sv-mentor-modes"
      role="tablist"
      aria-label="Формат"
      onKeyDown={followArrows}
    >
      {MODES.map((one) => (
        <button
          key={one.mode}
          type="button"
          role="tab"
          data-mode={one.mode}
          aria-selected={one.mode === mode}
          tabIndex={one.mode === mode ? 0 : -1}
          onClick={() => onSwitch(one.mode)}
        >
          {one.label}
        </button>
      ))}
    </div>
  );
}

interface FirstNoticeProps {
  token: string;
  onAccepted: () => void;
  onBack: () => void;
}

/**
 * Stands in for the talk until the user agrees. It loads the disclosure and passes the panel
 * either the text, a kind of error, or neither while the answer is on its way.
 */
function FirstNotice({ token, onAccepted, onBack }: FirstNoticeProps) {
  const [answer, askAgain] = useAnswer(token, "disclosure", () => loadMentorDisclosure(token));

  function accept() {
    // Recorded before the parent is told, so a screen opened later finds the consent and starts
    // without this notice.
    recordMentorConsent();
    hapticImpact("medium");
    onAccepted();
  }

  // A 403 is told apart from other failures, so the panel can say that the mentor is closed to
  // this user and not merely that loading failed.
  const isClosed = answer.stage === "failed" && isApiError(answer.error, { status: 403 });
  return (
    <MentorAiConsentPanel
      disclosure={answer.stage === "ready" ? answer.data : undefined}
      error={answer.stage === "failed" ? (isClosed ? "closed" : "failed") : undefined}
      onAccept={accept}
      onRetry={askAgain}
      onBack={onBack}
    />
  );
}
