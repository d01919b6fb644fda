/*
 * Puts one visit to the trainer together: `useScreen` builds a single model, and the parts drawn
 * here read from it. An open topic library takes the whole screen; otherwise the content is either
 * the second attempt or the main section, framed or bare depending on the looks. The share, abort,
 * confirm and retry sheets lie beside that content, so they can open over either of the two.
 */
import { type ReactNode, useEffect } from "react";
import { useTelegramBackVisible } from "../../../core/bridge/back-handlers";
import { SectionHelpTrigger } from "../../../ui/help/SectionHelpTrigger";
import { SocialShareSheet } from "../../../ui/share/SocialShareSheet";
import { TrainerRoundScreen } from "../../framework/TrainerRoundScreen";
import { showsRetryScreen } from "../retry/kept";
import { RetryChoiceSheet } from "../retry/RetryChoiceSheet";
import { RoundAction } from "../round/RoundAction";
import type { ImpromptuSessionProps } from "../session/session";
import { loadStage } from "../stage/late-stage";
import { AbortSheet, ConfirmSheet } from "./ConfirmSheets";
import { MainSection } from "./MainSection";
import { roundTitle } from "./round-title";
import { SecondAttempt } from "./SecondAttempt";
import { TopicLibrary } from "./TopicLibrary";
import { type ImpromptuScreenModel, useScreen } from "./use-screen";
import "./ImpromptuScreen.css";

/** One visit to the trainer, as a game or as practice. */
export function ImpromptuScreen(props: ImpromptuSessionProps) {
  const screen = useScreen(props);
  const { session, looks, share } = screen;
  const { hasStage, hasRetryScreen, hasFrame } = looks;

  // Asks for the stage's code ahead of the round, so that it need not begin loading when the stage
  // is first drawn.
  useEffect(() => {
    if (hasStage) void loadStage.preload();
  }, [hasStage]);

  // This return has to stay below the hooks, because React needs them called in the same order on
  // each render.
  if (session.isLibraryOpen) return <TopicLibrary screen={screen} />;

  // `hasRetryScreen` already implies `hasFrame` in `useLooks`, so the retry screen comes up inside
  // the frame.
  const isRetry = hasRetryScreen && showsRetryScreen(session);
  const content = isRetry ? <SecondAttempt screen={screen} /> : <MainSection screen={screen} />;
  return (
    <section ref={session.screenRef} className="sv-impromptu" data-hue="impromptu">
      {hasFrame ? <Frame screen={screen}>{content}</Frame> : content}
      {share.item && (
        <SocialShareSheet item={share.item} storyShare={props.shareStory} onClose={share.close} />
      )}
      <AbortSheet session={session} />
      <ConfirmSheet session={session} />
      <RetryChoiceSheet
        texts={session.retryChoice}
        onPick={session.startSecondAttempt}
        onClose={session.cancelRetryChoice}
      />
      {session.intro.node}
    </section>
  );
}

/**
 * Wraps the content in the shared bar and action slot. The round's button stays while a take is
 * being sent, although the phase is already "done" by then.
 */
function Frame({ screen, children }: { screen: ImpromptuScreenModel; children: ReactNode }) {
  const { props, session, looks, isEntry, isEntryDrawn, isPractice, isRound, isSending } = screen;
  const isBackElsewhere = useTelegramBackVisible();
  // The close button gives way when the host registers a back handler and Telegram's own back
  // button is visible; with one of the two missing it stays, so there is still a way out.
  return (
    <TrainerRoundScreen
      trainer="trainer"
      hue="impromptu"
      title={roundTitle(session)}
      bar={!isEntry || session.isResultOpened}
      onClose={session.leaveTrainer}
      showClose={!(props.onRegisterBackHandler && isBackElsewhere)}
      barEnd={
        screen.showHelp && (
          <SectionHelpTrigger
            accessToken={props.accessToken}
            sectionKey="trainer"
            autoOpenOnFirstVisit={false}
          />
        )
      }
      action={(isRound || isSending) && <RoundAction screen={screen} />}
      actionPlacement="flow"
      tabs={!(looks.hasLever && isPractice && isEntryDrawn)}
    >
      {children}
    </TrainerRoundScreen>
  );
}
