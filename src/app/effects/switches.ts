/*
 * Copies the server's flags from `root.data` into the setters of other modules, and fetches ahead
 * the code that switched-on looks need. The hook pushes once as it mounts and then on each change
 * of `flags` or `config`, through a subscription instead of a render. A push sets the switches at
 * once, while the code is fetched by way of `afterStage` and `runDeferred`. Cleanup ends the
 * subscription.
 */
import { useLayoutEffect, useState } from "react";
import type { FeatureFlag, FeatureFlags } from "../../api/start/flags";
import { setHapticsEnabled } from "../../core/bridge/haptics";
import { setHapticsMicGuard } from "../../core/bridge/mic-busy";
import { setAnalysisAsk } from "../../core/device/analysis-ask";
import { setMotionSwitch } from "../../core/device/motion";
import { androidSiteParityEnabled, setAndroidSiteParity } from "../../core/host/shell-switches";
import { runDeferred } from "../../core/run-deferred";
import { loadResultViews, loadWaitGame } from "../../results/late-code";
import { loadResultV3 } from "../../results/late-result-v3";
import { loadWaitScreen } from "../../results/late-wait-screen";
import { loadClassicEntry, loadLeverEntry } from "../../trainers/framework/entry-code";
import { setMotionV3 } from "../../ui/sheet/motion-v3";
import { setUiSounds } from "../../ui/sound/ui-audio";
import { setLevelChallengesEnabled } from "../../ui/state/levels/challenge";
import { setLevelPathV2, setTrainerLevels } from "../../ui/state/levels/levels";
import { setDialogsAvailability } from "../../ui/switches/dialogs";
import * as switches from "../../ui/switches/switches";
import { setTrainerLooks } from "../../ui/switches/trainer-looks";
import { publishVoiceSilenceHint } from "../../voice/mic/voice-silence-hint";
import type { DataState } from "../root/data-state";
import { type Root, useRoot } from "../root/root";
import { afterStage } from "./after-stage";

/** Hands the server's flags to everybody who doesn't get them as props. True once they have them. */
export function useSwitches(): boolean {
  const root = useRoot();
  const [areSet, markSet] = useState(false);
  useLayoutEffect(() => {
    // A state set in a layout effect is rendered before the browser paints, and only after this
    // effect has run to its end. So `areSet` turns true when `watchFlags` has already made its
    // first push.
    markSet(true);
    return watchFlags(root);
  }, [root]);
  return areSet;
}

/**
 * Not by way of a render: a screen that comes with new flags reads its switches while it is drawn, and
 * then keeps them.
 */
function watchFlags(root: Root): () => void {
  let pushed: Pick<DataState, "flags" | "config"> | undefined;

  function push() {
    const { flags, config } = root.data.get();
    // `root.data` holds more than these two, such as the quotas, and a change there ends here. The
    // comparison is by identity: flags altered in place, without a new object, would not be
    // pushed.
    if (pushed?.flags === flags && pushed.config === config) return;
    pushed = { flags, config };
    pushSwitches(pushed, root.nativeReady !== null);
    afterStage(root, () => fetchCode(flags));
  }
  push();
  const unsubscribe = root.data.subscribe(push);
  return () => {
    unsubscribe();
    if (root.nativeReady) setDialogsAvailability({ dialogs: false });
  };
}

/** Looks that come with code of their own. It is here before the first result has to wait for it. */
const CODE: Partial<Record<FeatureFlag, readonly (() => Promise<boolean>)[]>> = {
  trainer_entry_v2: [loadClassicEntry.preload],
  trainer_entry_v3: [loadLeverEntry.preload],
  trainer_wait_v11: [preloadWaitScreen],
  wait_game_v1: [loadWaitGame.preload],
  trainer_result_v2: [loadResultViews.preload],
  results_unified_v1: [loadResultViews.preload],
  result_v3: [loadResultViews.preload, loadResultV3.preload],
};

/** The picture of the first wait, too, and those of the result after it. */
async function preloadWaitScreen() {
  // `loaded()` is asked only once the preload has settled. If there is no module by then, `?? {}`
  // leaves `warmWaitAssets` undefined and the pictures are skipped, while the boolean still goes
  // back to the caller.
  const isHere = await loadWaitScreen.preload();
  const { warmWaitAssets } = loadWaitScreen.loaded() ?? {};
  if (warmWaitAssets) runDeferred(warmWaitAssets, 2000);
  return isHere;
}

function fetchCode(flags: FeatureFlags["flags"]) {
  // With `trainer_result_v2` and `result_v3` both on, the preload of the result views is queued
  // twice, since the flags are not merged, and that of the V3 result once. A loader listed in
  // `CODE` has to put up with being called again.
  for (const [flag, pieces] of Object.entries(CODE)) {
    if (!flags[flag as FeatureFlag]) continue;
    for (const preload of pieces) runDeferred(() => void preload());
  }
}

function pushSwitches({ flags, config }: Pick<DataState, "flags" | "config">, isInShell: boolean) {
  // Stays ahead of the `androidSiteParityEnabled()` call further down, or the program would be
  // decided by the parity of the push before.
  setAndroidSiteParity(flags.android_site_parity_v2);
  setHapticsEnabled(flags.haptics);
  setHapticsMicGuard(flags.haptics_mic_guard_v1);
  setUiSounds(flags.ui_sounds);
  setAnalysisAsk(flags.analysis_ask_v1);

  setMotionSwitch(flags.motion);
  setMotionV3(flags.motion_v3);
  switches.setMotionFixes(flags.motion_fixes_1015_v1);
  switches.setMotionIosWebviewV2(flags.motion_ios_webview_v2);
  switches.setMotionMoments(flags.motion_moments_v1, config.motion_moments_v1);
  switches.setMomentAnalysisReady(flags.moment_analysis_ready_v1);
  switches.setBrandIcons(flags.brand_icons_v1);
  switches.setBrandArt(flags.brand_icons_v1, flags.brand_art_1015_v1);

  setTrainerLooks(flags);
  if (flags.voice_silence_hint_v1) publishVoiceSilenceHint(true);
  setTrainerLevels(flags.trainer_levels_v1);
  // The path and the challenges build on the trainer levels: with `trainer_levels_v1` false and
  // `level_path_v2` true, false is what gets set.
  setLevelPathV2(flags.trainer_levels_v1 && flags.level_path_v2);
  setLevelChallengesEnabled(flags.trainer_levels_v1 && flags.level_challenges_v1);
  switches.setGameIntros(flags.game_intros_v1, config.game_intros_v1);
  switches.setPracticeContentMore(flags.practice_content_more_v1);
  switches.setImpromptuB10(flags.impromptu_b10_v1);
  switches.setImpromptuRetryV2(flags.impromptu_retry_v2);
  switches.setDictionCardPicker(flags.diction_card_picker_v1);
  switches.setDictionMicKeep(flags.diction_mic_keep_v1);
  switches.setDictionV6(flags.diction_v6, config.diction_v6);
  setDialogsAvailability({ dialogs: flags.dialogs_v1, hybrid: flags.dialogs_hybrid_v1 });
  switches.setLiveSpeechSwitches({
    liveSpeech: flags.live_speech_v1,
    talk: flags.live_speech_talk_v1,
  });

  switches.setFirstRunPolish(flags.firstrun_polish_v1);
  switches.setFirstWeekSwitches({
    firstMinute: flags.first_minute_ai,
    firstWeekD2: flags.first_week_d2_v1,
    ritualsV2: flags.rituals_v2,
  });
  // The phone apps of the stores have no program.
  const mayHaveProgram = !isInShell || androidSiteParityEnabled();
  // In the shell with parity off, `program_v1: true` still gives false; outside the shell the flag
  // decides alone.
  switches.setProgramSwitches({ programV1: mayHaveProgram && flags.program_v1 });
  switches.setInviteSwitches({ three: flags.invite_three_v1, native: flags.invite_native_v1 });
}
