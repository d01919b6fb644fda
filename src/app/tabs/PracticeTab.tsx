/*
 * Draws the practice hub from three of the root's stores: flags and quotas from root.data, recent
 * sessions from root.recent, and a pending request for the person's own practice from
 * root.opening. The callbacks close over the root and hand it to the navigation functions, most of
 * them with this tab's key as the place they were called from.
 */
import { useHeaderHelp } from "../frame/header-help";
import {
  openAiMentor,
  openCourse,
  openExtraTrainer,
  openFirstMinute,
  openSituation,
  openSpeech,
  openSpeechDiagnosis,
  openTongueDeck,
  openTrainer,
} from "../navigation/navigation";
import { useField, useFields } from "../root/fields";
import { useRoot } from "../root/root";
import { PracticeHubScreen } from "../screens/lazy-screens";
import { resultOpeners } from "./result-openers";
import { TabPane } from "./TabPane";

/**
 * Names the pane and also the origin for the openers, so it has to remain a valid TabKey.
 * openFirstMinute is given "practice" instead.
 */
const HERE = "practice_hub";

export function PracticeTab({ token }: { token: string }) {
  const root = useRoot();
  const { flags, quotas } = useFields(root.data);
  const { coachSessions, hasOwnPractice } = useFields(root.recent);
  // Null while nothing is asked for, and then the hub gets 0 and null. A request with nonce 7
  // arrives as 7 until onMyPracticeOpenHandled empties the field, which keeps a handled request
  // from being passed down again.
  const ownPractice = useField(root.opening, "ownPractice");
  return (
    <TabPane tab={HERE}>
      <PracticeHubScreen
        accessToken={token}
        practiceAllowed={hasOwnPractice}
        myPracticeOpenRequest={ownPractice?.nonce ?? 0}
        myPracticeRunId={ownPractice?.runId ?? null}
        onMyPracticeOpenHandled={() => root.opening.set({ ownPractice: null })}
        initialQuotas={quotas}
        coachSessions={coachSessions}
        showAiMentor={flags.practice_ai_mentor}
        showHelp={useHeaderHelp() === null}
        showXp={flags.xp}
        practiceV3={flags.practice_v3}
        practiceV11={flags.practice_v11}
        firstMinuteAvailable={flags.first_minute_ai}
        retellEnabled={flags.retell_v1}
        eruditionEnabled={flags.erudition_v1}
        impromptuAiEnabled={flags.impromptu_ai}
        onOpenCourse={(slug) => openCourse(root, slug)}
        onOpenFirstMinute={() => openFirstMinute(root, "practice")}
        onOpenTrainer={() => openTrainer(root, HERE)}
        onOpenSituation={() => openSituation(root, HERE)}
        onOpenSpeech={() => openSpeech(root, HERE)}
        onOpenAiMentor={() => openAiMentor(root, HERE)}
        onOpenTongueDeck={() => openTongueDeck(root, HERE)}
        onOpenSpeechDiagnosis={() => openSpeechDiagnosis(root, HERE)}
        onOpenRetell={() => openExtraTrainer(root, "retell", HERE)}
        onOpenVoiceWarmup={() => openExtraTrainer(root, "voice_warmup", HERE)}
        onOpenErudition={() => openExtraTrainer(root, "erudition", HERE)}
        {...resultOpeners(root, HERE)}
      />
    </TabPane>
  );
}
