/*
 * Runs one experience of the trainer by mapping the phase of the current round to what is on
 * screen: entry, loading, reading and speaking, checking, result, gate or failure. The round hook
 * owns the phase, the level and the recorder, and the texts hook owns the choice of text; this
 * component joins the two and hands their methods to the views as callbacks. Exits that could lose
 * an unsent recording go through one shared question first. The look switches change only the
 * frames and views, not the course of a round.
 */
import { retellGateCopy } from "../../results/retell-verdict";
import { ResultSlotFrame, RetellResultSlot } from "../../results/slots";
import { WaitFrame } from "../../ui/frames/WaitFrame";
import { SectionHelpTrigger } from "../../ui/help/SectionHelpTrigger";
import { Button } from "../../ui/kit/Button";
import { LoadingLines } from "../../ui/kit/LoadingLines";
import { useLossQuestion } from "../../ui/kit/use-loss-question";
import { useTrainerResultV2, useTrainerRoundV11 } from "../../ui/switches/trainer-looks";
import { ExperienceChangeButton } from "../framework/entry/TrainerExperienceChoice";
import { TrainerPage } from "../framework/head/TrainerPage";
import { useGameIntro } from "../framework/intro/use-game-intro";
import { TrainerRoundScreen } from "../framework/TrainerRoundScreen";
import { RetellIntro } from "./intro/RetellIntro";
import { useRetellTexts } from "./intro/use-retell-texts";
import { RetellFailure } from "./RetellFailure";
import { RetellResultView } from "./RetellResultView";
import { RETELL_TITLE, toRetellLevel } from "./retell-copy";
import type { RetellRoundsProps } from "./retell-props";
import { ClassicRound } from "./round/ClassicRound";
import { RetellRoundStage } from "./round/RetellRoundStage";
import type { RetellStage } from "./round/retell-round";
import { useNextText, useRetellRound } from "./round/use-retell-round";
import "./retell.css";

const CHECKING = "Проверяем пересказ…";

/** One experience of the trainer, from its entry to the results of its rounds. */
export function RetellRounds(props: RetellRoundsProps) {
  const { accessToken, experience, soundEnabled = true, showHelp } = props;
  const { onBack, onChangeExperience, onSwitchExperience } = props;
  // Practice works on a text the user picked and can repeat it, while the game takes its text from
  // the reels or starts by level alone.
  const isPractice = experience === "practice";
  const hasRoundFrame = useTrainerRoundV11();
  const hasSharedResult = useTrainerResultV2();
  const intro = useGameIntro("retell");
  const shown = useRetellRound({
    token: accessToken,
    isPractice,
    soundEnabled,
    intro,
    // The two hooks need each other: the texts are loaded from the standing this hook returns, and
    // this hook asks the texts for titles. The arrows break the circle because they read texts
    // only when called. Called during this very render, before the const below is set, they would
    // throw.
    titleOf: (id) => texts.titleOf(id),
    forgetPracticeText: () => texts.clearPractice({ isGone: true }),
  });
  const { round, stage, level, size, standing, recorder } = shown;
  const texts = useRetellTexts(accessToken, standing.state);
  // In the game the text follows from the values the reels stopped on together with the level, so
  // it can change without a tap on a text.
  const chosenText = isPractice ? texts.practiceText : texts.pick(texts.values, level);
  useNextText(shown, accessToken, { isPractice, text: chosenText });

  // Only a repeated sending counts here. The first analysis of a recording is not guarded by the
  // loss question.
  const isSendingAgain = stage.phase === "analyzing" && stage.isAgain;
  // There is something to lose in two cases: a failure whose recording can still be sent, and that
  // recording being sent again. The "in" check is needed because not each phase carries isKept.
  const { beforeLoss, leave, question } = useLossQuestion({
    isHeld: stage.phase === "error" ? stage.canResend : isSendingAgain,
    isKept: "isKept" in stage && stage.isKept,
    onBack,
    title: "Удалить пересказ?",
    text: "Он ещё не отправлен, и эта запись пропадёт.",
  });

  const changeButton = onChangeExperience && (
    <ExperienceChangeButton
      mode={experience}
      onChange={beforeLoss(() => {
        // Or the other experience would send what was just thrown away.
        round.openIntro();
        onChangeExperience();
      })}
    />
  );

  // Called as a plain function, not rendered as a component. A component defined in here would be
  // a new type on each render, and React would remount the round's view and drop its state.
  function content() {
    switch (stage.phase) {
      case "intro":
        return (
          <RetellIntro
            screen={props}
            level={level}
            size={size}
            standing={standing}
            texts={texts}
            changeButton={changeButton}
            onLevel={round.level.set}
            onReload={round.load}
            onStart={(of, textId) => round.start(of, { textId })}
          />
        );
      case "loading":
        return <Loading text={`Подбираем текст уровня ${level}…`} />;
      // Three phases share one branch, so React keeps the same view mounted from the text through
      // to the recording.
      case "ready":
      case "read":
      case "record": {
        const View = hasRoundFrame ? RetellRoundStage : ClassicRound;
        return (
          <View
            stage={stage}
            reading={shown.reading}
            speaking={shown.speaking}
            recorder={recorder}
            onRetell={round.startTake}
            onFinish={() => void recorder.stop()}
          />
        );
      }
      // The result slot frame gets the length of the recording for its own waiting view, with the
      // simple waiting frame as its child.
      case "analyzing":
        return (
          <ResultSlotFrame
            label={CHECKING}
            wait={{ trainer: "retell", durationSec: stage.seconds }}
          >
            <WaitFrame
              role="status"
              art={<img src="/trainers/mascot-v1/retell.webp" alt="" />}
              title={CHECKING}
              text="Обычно это занимает несколько секунд."
            />
          </ResultSlotFrame>
        );
      case "result":
        return (
          <>
            {changeButton}
            {resultOf(stage)}
          </>
        );
      // No more rounds are allowed, so going back is the one way out and no recording is at stake
      // in the question.
      case "gate":
        return (
          <WaitFrame
            role="status"
            title={stage.error.message}
            text={retellGateCopy().note}
            action={
              <Button full variant="ghost" onClick={onBack}>
                Назад
              </Button>
            }
          />
        );
      // Resending is offered only while the stage says it can work. The other button leads
      // practice back to its entry to choose a text and starts a new game round at the current
      // level; both ask first if a recording would be lost.
      case "error":
        return (
          <>
            {changeButton}
            <RetellFailure
              message={stage.error.message}
              onResend={stage.canResend ? round.resend : undefined}
              otherLabel={isPractice ? "Выбрать текст" : "Другой текст"}
              onOther={beforeLoss(() => (isPractice ? round.openIntro() : void round.start(level)))}
              onBack={leave}
            />
          </>
        );
    }
  }

  function resultOf({ text, result }: Extract<RetellStage, { phase: "result" }>) {
    // After a round at level 2 this looks for the row of level 3. Past the highest level there is
    // no such row, and null hides the "harder" button.
    const nextLevel = result.levels.find((row) => row.level === result.level + 1) ?? null;
    const view = {
      result,
      text,
      nextLevel,
      // Practice passes the id of the same text to repeat it. The game passes no id, so the round
      // is not tied to the text just retold.
      onAgain: () => void round.start(level, isPractice ? { textId: text.id } : {}),
      againLabel: isPractice ? "Повторить этот текст" : undefined,
      onHarder() {
        const harder = toRetellLevel(result.level + 1);
        // The game can go straight into a harder round because it needs no text chosen by hand.
        if (!isPractice) return void round.start(harder);
        // Practice has to choose again: the level moves up, the old text is dropped because it
        // belongs to the lower level, and the entry opens for a new pick.
        round.level.set(harder);
        texts.clearPractice();
        round.openIntro();
      },
    };
    return hasSharedResult ? (
      <RetellResultSlot {...view} accessToken={accessToken} />
    ) : (
      <RetellResultView {...view} />
    );
  }

  const isIntro = stage.phase === "intro";
  // A stage that holds a text shows that text's level, which can differ from the selected one.
  // With level 1 selected and a text of level 2 on screen, the title says 2.
  const titleLevel = "text" in stage ? stage.text.level : level;
  // With the round frame on, each phase sits inside it, and the entry only loses the bar. Without
  // it the entry stands alone, since it brings its own page, and the other phases get a trainer
  // page whose back button is replaced by leave. Passing onBack there unchanged would skip the
  // question about an unsent recording.
  const page = hasRoundFrame ? (
    <TrainerRoundScreen
      trainer="retell"
      hue="retell"
      title={`${RETELL_TITLE} · уровень ${titleLevel}`}
      bar={!isIntro}
      tabs={!(isIntro && isPractice && onSwitchExperience)}
      resetScrollKey={stage.phase}
      barEnd={
        showHelp && (
          <SectionHelpTrigger
            accessToken={accessToken}
            sectionKey="retell"
            autoOpenOnFirstVisit={false}
          />
        )
      }
      onClose={leave}
    >
      {content()}
    </TrainerRoundScreen>
  ) : isIntro ? (
    content()
  ) : (
    <TrainerPage trainer="retell" screen={{ ...props, onBack: leave }}>
      {content()}
    </TrainerPage>
  );

  return (
    <div className="sv-retell" data-retell-phase={stage.phase}>
      {page}
      {intro.node}
      {question}
    </div>
  );
}

/**
 * The same text is shown and used as the label of the placeholder lines. The countdown is
 * decoration and stays hidden from screen readers.
 */
const Loading = ({ text }: { text: string }) => (
  <div className="sv-retell-page">
    <p>{text}</p>
    <i className="sv-countdown" aria-hidden="true" />
    <LoadingLines label={text} lines={4} />
  </div>
);
