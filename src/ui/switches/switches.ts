import { asRecord, listOf, stringValue } from "../../api/readers";
import { type DictionV6Config, readDictionV6Config } from "../../api/start/diction-v6-config";
import { runsInNativeShell } from "../../core/host/kind";
import { createStore, useStore } from "../../core/store";
import { createSwitch, createSwitches, useStoreAtMount } from "../../core/switch-store";

/*
 * What the server has switched on, for screens that don't get it handed down. The root alone sets
 * these, whenever its flags change. Levels and dialogs have files of their own next door.
 */

/** Animated picture icons in place of drawn lines. */
const brandIcons = createSwitch();
export const setBrandIcons = brandIcons.set;
export const brandIconsEnabled = brandIcons.get;
export const useBrandIcons = () => useStoreAtMount(brandIcons);

/** The redrawn pictures are a second edition of the picture icons, so they need those. */
const brandArt = createSwitch();
export const setBrandArt = (iconsFlag: unknown, artFlag: unknown) =>
  brandArt.set(iconsFlag === true && artFlag);
export const brandArtEnabled = brandArt.get;
export const useBrandArt = () => useStoreAtMount(brandArt);

const dictionCardPicker = createSwitch();
export const setDictionCardPicker = dictionCardPicker.set;
export const useDictionCardPicker = () => useStoreAtMount(dictionCardPicker);

const dictionMicKeep = createSwitch();
export const setDictionMicKeep = dictionMicKeep.set;
export const useDictionMicKeep = () => useStoreAtMount(dictionMicKeep);

/** Null while the newer diction cards are off. */
const dictionV6 = createStore<DictionV6Config | null>(null);
export const setDictionV6 = (flag: unknown, config: unknown) =>
  dictionV6.set(flag === true ? readDictionV6Config(config) : null);
export const dictionV6Config = dictionV6.get;
export const useDictionV6Config = () => useStoreAtMount(dictionV6);

const firstRunPolish = createSwitch();
export const setFirstRunPolish = firstRunPolish.set;
export const isFirstRunPolish = firstRunPolish.get;

const firstWeek = createSwitches("firstMinute", "firstWeekD2", "ritualsV2");
export const setFirstWeekSwitches = firstWeek.set;
export const useFirstWeekSwitches = () => useStore(firstWeek);

const impromptuB10 = createSwitch();
export const setImpromptuB10 = impromptuB10.set;
export const useImpromptuB10 = () => useStoreAtMount(impromptuB10);

const impromptuRetryV2 = createSwitch();
export const setImpromptuRetryV2 = impromptuRetryV2.set;
/** The newer second take belongs to the newer recording stage. */
export function useImpromptuRetryV2() {
  const isRetryOn = useStoreAtMount(impromptuRetryV2);
  return useImpromptuB10() && isRetryOn;
}

const invites = createSwitches("three", "native");
export const setInviteSwitches = invites.set;
/** Whether the profile offers to bring three friends. The phone shell has a switch more. */
export function useInviteThree() {
  const { three, native } = useStore(invites);
  return three && (native || !runsInNativeShell());
}

const liveSpeech = createSwitches("liveSpeech", "talk");
export const setLiveSpeechSwitches = (flags: { liveSpeech: unknown; talk: unknown }) =>
  liveSpeech.set({ ...flags, talk: flags.liveSpeech === true && flags.talk });
export const useLiveSpeechSwitches = () => useStore(liveSpeech);

const momentAnalysisReady = createSwitch();
export const setMomentAnalysisReady = momentAnalysisReady.set;
export const useMomentAnalysisReady = () => useStoreAtMount(momentAnalysisReady);

const motionFixes = createSwitch();
export function setMotionFixes(flag: unknown) {
  motionFixes.set(flag);
  tellStyleSheet("data-motion-fixes", flag);
}
export const useMotionFixes = () => useStoreAtMount(motionFixes);

export const setMotionIosWebviewV2 = (flag: unknown) => tellStyleSheet("data-motion-ios-v2", flag);

const motionMoments = createStore<ReadonlySet<string> | "all">(new Set());
export function setMotionMoments(flag: unknown, config: unknown) {
  const settings = asRecord(config);
  if (flag !== true) motionMoments.set(new Set());
  else motionMoments.set("moments" in settings ? textsIn(settings.moments) : "all");
}
export function useMotionMoment(moment: string) {
  const allowed = useStoreAtMount(motionMoments);
  return allowed === "all" || allowed.has(moment);
}

/** Unlike the moments, these have to be listed: the flag alone gives no trainer its intro. */
const gameIntros = createStore<ReadonlySet<string>>(new Set());
export const setGameIntros = (flag: unknown, config: unknown) =>
  gameIntros.set(flag === true ? textsIn(asRecord(config).trainers) : new Set());
export const useGameIntroEnabled = (trainer: string) => useStoreAtMount(gameIntros).has(trainer);

const practiceContentMore = createSwitch();
export const setPracticeContentMore = practiceContentMore.set;
export const practiceContentMoreEnabled = practiceContentMore.get;

/** The root leaves the program off in phone shells that don't offer it. */
const program = createSwitches("programV1");
export const setProgramSwitches = program.set;
export const readProgramSwitches = program.get;
export const useProgramSwitches = () => useStore(program);

function tellStyleSheet(attribute: string, flag: unknown) {
  document.documentElement.toggleAttribute(attribute, flag === true);
}

const textsIn = (list: unknown): ReadonlySet<string> => new Set(listOf(list, stringValue));
