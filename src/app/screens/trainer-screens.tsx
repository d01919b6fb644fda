/*
 * Places the trainers on the screen and wires them to the root. A slot merges the common props of
 * useTrainerProps with its own flags, starting values and way out; props written after the spread
 * override the common ones. The main trainer, situation, speech and diagnosis slots stand behind
 * TrainerGate, while the tongue deck, retelling, voice warm-up and erudition slots render without
 * it. When the diagnosis is switched off, its fallback fetches the flags again and stores them in
 * the root, which lets the slot choose anew.
 */
import { useMemo, useState } from "react";
import { getFeatureFlags } from "../../api/home/home";
import { trainerUiSettings } from "../../api/trainers/trainer-ui-settings";
import { isAndroidSiteBuild } from "../../core/host/shell-info";
import { reloadPage } from "../../core/reload-page";
import type { ScreenKey } from "../../core/screen-key";
import { useAction } from "../../core/session/use-action";
import { useGuestMode } from "../../core/session/use-guest-mode";
import { Button } from "../../ui/kit/Button";
import { noteCoachProgress } from "../effects/coach-progress";
import { noteFirstValue } from "../effects/first-value";
import { useHeaderHelp } from "../frame/header-help";
import { useShowsInlineBack } from "../navigation/back";
import {
  leaveSituation,
  leaveSpeechDiagnosis,
  leaveTongueDeck,
  leaveTrainer,
  openPracticeMode,
} from "../navigation/navigation";
import { openScreen } from "../navigation/open-screen";
import { openBugReport } from "../overlays/support-sheets";
import { useField, useFields } from "../root/fields";
import { useRoot } from "../root/root";
import { GuestScreen } from "./GuestScreen";
import {
  EruditionScreen,
  RetellScreen,
  SpeechDiagnosisScreen,
  SpeechTeleprompterScreen,
  TextCoachScreen,
  TongueDeckScreen,
  TrainerScreen,
  VoiceWarmupScreen,
} from "./lazy-screens";
import { SectionErrorBoundary } from "./SectionErrorBoundary";
import { type SlotProps, useBackSlot } from "./slot";
import { TrainerGate } from "./TrainerGate";
import { UnavailableTrainer } from "./UnavailableTrainer";

/** What most trainers ask of the root. */
function useTrainerProps({ session }: SlotProps) {
  // This is a hook that calls further hooks, so a slot must call it on each render and before any
  // early return.
  const root = useRoot();
  return {
    accessToken: session.accessToken,
    showInlineBack: useShowsInlineBack(),
    showHelp: useHeaderHelp() === null,
    // The argument type is taken from noteCoachProgress, so a change there reaches the trainers at
    // compile time. The returned promise is dropped on purpose: the trainer does not wait for it.
    onCoachProgress: (take: Parameters<typeof noteCoachProgress>[1]) =>
      void noteCoachProgress(root, take),
    onFirstValue: (kind?: "attempt" | "done") => noteFirstValue(root, kind),
  };
}

export function TrainerSlot({ session }: SlotProps) {
  const root = useRoot();
  const { impromptuResult, trainerFocus, trainerTopicId, trainerSource } = useFields(root.opening);
  const { flags, config } = useFields(root.data);
  // Rebuilt when the flags or config object is replaced, otherwise the trainer gets the same
  // object again. The order inside matters: analysis: false comes after the spread and so wins
  // over whatever the settings say.
  const trainerUi = useMemo(
    () => ({
      ...trainerUiSettings({ enabled: flags.trainer_ui_config, config: config.trainer_ui_config }),
      analysis: false,
    }),
    [flags, config],
  );
  const props = useTrainerProps({ session });
  const onRegisterBackHandler = useBackSlot("trainer");
  // For good: a result that is closed again must not begin the trainer anew.
  const [isUncounted, setUncounted] = useState(false);
  // Setting state while rendering makes React repeat this component at once, before its children
  // render, so the gate does not first mount with false when a result or focus is already there.
  // The !isUncounted check ends the repetition: the second pass finds true and sets nothing.
  if (!isUncounted && (impromptuResult || trainerFocus)) setUncounted(true);

  // Inviting a friend needs both flags and the Android site build; the build is asked about last,
  // when both flags are on.
  return (
    <TrainerGate token={session.accessToken} isUncounted={isUncounted}>
      <TrainerScreen
        {...props}
        trainerUi={trainerUi}
        impromptuAiEnabled={flags.impromptu_ai}
        impromptuOneTap={flags.impromptu_one_tap_v1}
        shareStory={flags.share_story_v1}
        challengeFriend={
          flags.challenge_friend_v1 && flags.android_site_parity_v2 && isAndroidSiteBuild()
        }
        initialImpromptuResult={impromptuResult}
        onImpromptuResultClosed={() => root.opening.set({ impromptuResult: null })}
        initialTopicId={trainerTopicId}
        initialFocus={trainerFocus}
        openSource={trainerSource}
        onOpenPracticeMode={(mode) => {
          // A mode that openPracticeMode does not accept must still lead somewhere, so a falsy
          // answer opens the practice hub.
          if (!openPracticeMode(root, mode, "practice_hub")) openScreen(root, "practice_hub");
        }}
        onRegisterBackHandler={onRegisterBackHandler}
        onReportBug={() => openBugReport(root, "trainer")}
        onExit={() => leaveTrainer(root)}
      />
    </TrainerGate>
  );
}

/**
 * Labels of the back button by the screen the person returns to. Screens left out get the general
 * word: "ai_mentor" gives "К наставнику", while "home" has no entry and gives "Назад".
 */
const SITUATION_BACK: Partial<Record<ScreenKey, string>> = {
  trainer: "Без подсказки",
  practice_hub: "К практике",
  ai_mentor: "К наставнику",
};

export function SituationSlot({ session }: SlotProps) {
  const root = useRoot();
  // Read through a hook, unlike the return screens fetched at the press, because the label drawn
  // on the button depends on it.
  const returnsTo = useField(root.screen, "situationReturn");
  const { situation_text_input } = useField(root.data, "flags");
  // The hooks among the props below belong to this slot, not to the gate: they run on each render
  // even if the gate shows something else. That works because nothing returns before them; an
  // early return added above would break their order.
  return (
    <TrainerGate token={session.accessToken}>
      <TextCoachScreen
        {...useTrainerProps({ session })}
        showInlineBack={false}
        allowTextInput={situation_text_input}
        initialScenarioId={useField(root.opening, "scenarioId")}
        backLabel={SITUATION_BACK[returnsTo] ?? "Назад"}
        onRegisterBackHandler={useBackSlot("coach")}
        onReportBug={() => openBugReport(root, "text_coach")}
        onBack={() => leaveSituation(root)}
      />
    </TrainerGate>
  );
}

export function TongueDeckSlot({ session }: SlotProps) {
  const root = useRoot();
  const cardId = useField(root.opening, "tongueCardId");
  const props = useTrainerProps({ session });
  const onRegisterBackHandler = useBackSlot("trainer");
  const onBack = () => leaveTongueDeck(root);
  // The last hook of this slot, called inside the condition but still on each render. A hook added
  // below this line would be skipped for guests and break the order.
  if (useGuestMode()) return <GuestScreen {...props} title="Дикция" onBack={onBack} />;
  // The key mounts a new deck when another card is asked for, so initialItemId is taken up again.
  // Without a card the key is "default".
  return (
    <TongueDeckScreen
      key={cardId ?? "default"}
      {...props}
      initialItemId={cardId}
      onRegisterBackHandler={onRegisterBackHandler}
      onBack={onBack}
      onExplore={() => openScreen(root, "practice_hub")}
    />
  );
}

export function SpeechSlot({ session }: SlotProps) {
  const root = useRoot();
  const { prompter_follow_v1, prompter_v2 } = useField(root.data, "flags");
  // The error boundary sits inside the gate, so it catches failures of the teleprompter, not of
  // the gate itself. Its retry reloads the whole page instead of mounting the section again. The
  // stage goes to root.screen, where code outside this screen can read it.
  return (
    <TrainerGate token={session.accessToken}>
      <SectionErrorBoundary
        eyebrow="Телесуфлёр"
        title="Тренажёр временно недоступен"
        description="Обновите экран — текст подгрузится снова. Если ошибка повторяется, закройте Mini App и откройте его заново."
        onRetry={reloadPage}
        onReport={() => openBugReport(root, "speech")}
      >
        <SpeechTeleprompterScreen
          {...useTrainerProps({ session })}
          followEnabled={prompter_follow_v1}
          prompterV2={prompter_v2}
          onBack={() => openScreen(root, root.screen.get().speechReturn)}
          onStageActiveChange={(speechStage) => root.screen.set({ speechStage })}
        />
      </SectionErrorBoundary>
    </TrainerGate>
  );
}

export function SpeechDiagnosisSlot({ session }: SlotProps) {
  const root = useRoot();
  const { situation_text_input, practice_speech_diagnosis } = useField(root.data, "flags");
  // These hooks are called ahead of the choice below, since a hook inside one of its branches
  // would come and go with the flag.
  const props = useTrainerProps({ session });
  const onRegisterBackHandler = useBackSlot("coach");
  return (
    <TrainerGate token={session.accessToken}>
      {practice_speech_diagnosis ? (
        <SpeechDiagnosisScreen
          {...props}
          showInlineBack={false}
          allowTextInput={situation_text_input}
          onRegisterBackHandler={onRegisterBackHandler}
          onReportBug={() => openBugReport(root, "speech_diagnosis")}
          onBack={() => leaveSpeechDiagnosis(root)}
        />
      ) : (
        <DiagnosisCheckAgain token={session.accessToken} />
      )}
    </TrainerGate>
  );
}

/** The server takes the analysis away at times, and may have given it back by now. */
function DiagnosisCheckAgain({ token }: { token: string }) {
  const root = useRoot();
  const showsInlineBack = useShowsInlineBack();
  // The token ties the action to the session it was started in, and the button below starts it.
  const [check, checkAgain] = useAction(token, async (sameSession) => {
    try {
      // The answer passes through sameSession before it is stored. If the new flags have
      // practice_speech_diagnosis on, SpeechDiagnosisSlot renders the real screen and this
      // fallback disappears without any navigation.
      root.data.set(sameSession(await getFeatureFlags(token)));
    } catch (error) {
      // An error that belongs to a session already over is dropped, so that no toast about it
      // appears. Other failures leave the flags as they were and ask the person to try again.
      if (sameSession.isOver(error)) return;
      root.sheets.set({ actionToast: "Не удалось проверить доступность. Попробуйте снова." });
    }
  });
  // The button is disabled while a check runs, so a second press does not start another beside it.
  return (
    <section className="sv-screen">
      <h1 className="sv-title">AI-разбор временно недоступен</h1>
      <p role="alert">Попробуйте проверить доступность ещё раз.</p>
      <Button disabled={check.stage === "running"} onClick={checkAgain}>
        Повторить
      </Button>
      {showsInlineBack && (
        <Button variant="ghost" onClick={() => leaveSpeechDiagnosis(root)}>
          Назад
        </Button>
      )}
    </section>
  );
}

function useExtraTrainerBack() {
  const root = useRoot();
  // Shared by the retelling, voice warm-up and erudition slots. The return screen is looked up at
  // the press, so these slots need not follow the field.
  return () => openScreen(root, root.screen.get().extraTrainerReturn);
}

export function RetellSlot({ session }: SlotProps) {
  const { retell_v1, ui_sounds } = useField(useRoot().data, "flags");
  const props = useTrainerProps({ session });
  const onBack = useExtraTrainerBack();
  const isGuest = useGuestMode();
  // Availability is decided first: a guest with retell_v1 off sees the unavailable screen, with it
  // on the guest screen.
  if (!retell_v1) return <UnavailableTrainer {...props} onBack={onBack} />;
  if (isGuest) return <GuestScreen {...props} title="Пересказ" onBack={onBack} />;
  return <RetellScreen {...props} soundEnabled={ui_sounds} onBack={onBack} />;
}

export function VoiceWarmupSlot({ session }: SlotProps) {
  const root = useRoot();
  const props = useTrainerProps({ session });
  const onBack = useExtraTrainerBack();
  // No flag is asked here; guest mode alone decides between the two screens.
  if (useGuestMode()) return <GuestScreen {...props} title="Голос и дыхание" onBack={onBack} />;
  return (
    <VoiceWarmupScreen
      {...props}
      onBack={onBack}
      onOpenCourses={() => openScreen(root, "courses")}
    />
  );
}

export function EruditionSlot({ session }: SlotProps) {
  const { erudition_v1, erudition_ai_synonyms } = useField(useRoot().data, "flags");
  const props = useTrainerProps({ session });
  const onBack = useExtraTrainerBack();
  // The flag is the sole condition here: guests get the same screen as everyone else.
  if (!erudition_v1) return <UnavailableTrainer {...props} onBack={onBack} />;
  return <EruditionScreen {...props} aiSynonyms={erudition_ai_synonyms} onBack={onBack} />;
}
