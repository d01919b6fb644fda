/*
 * Checks that a flag handed to a setter in `switches` comes out of the matching hook or getter
 * with the right value. Some hooks keep the value from the moment a component mounted, while
 * others follow the store, so a test either mounts anew for each reading or keeps one hook open
 * across changes. The state belongs to the imported module and outlives a single test, which is
 * why each test sets the switches that it reads or relies on the reset before it.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import * as switches from "./switches";

/**
 * Each call mounts a new component, so hooks that freeze their value at mount still give the
 * current one here.
 */
const valueAtMount = async <T,>(useValue: () => T) => (await renderHook(useValue)).result.current;

/**
 * Reads a listed and a possibly unlisted moment in one mount, so both answers come from the same
 * setting.
 */
const useMoments = () => ({
  intro: switches.useMotionMoment("intro"),
  countdown: switches.useMotionMoment("countdown"),
});

beforeEach(() => {
  // These three groups go back to off before each test. The other switches keep what the previous
  // test left, so a test that reads one of them has to set it first.
  switches.setInviteSwitches({ three: false, native: false });
  switches.setLiveSpeechSwitches({ liveSpeech: false, talk: false });
  switches.setFirstWeekSwitches({ firstMinute: false, firstWeekD2: false, ritualsV2: false });
});

test("an open screen keeps the behaviour it began with", async () => {
  switches.setDictionCardPicker(false);
  const open = await renderHook(switches.useDictionCardPicker);

  // The hook is already mounted with false. The rerender proves that drawing again isn't enough to
  // pick up the new value; it takes a new mount, as the last line shows.
  switches.setDictionCardPicker(true);
  await open.rerender();

  expect(open.result.current).toBe(false);
  expect(await valueAtMount(switches.useDictionCardPicker)).toBe(true);
});

test("what is read live follows, and only real changes are told", async () => {
  const first = { firstMinute: true, firstWeekD2: false, ritualsV2: false };
  const home = await renderHook(switches.useFirstWeekSwitches);

  await home.act(() => switches.setFirstWeekSwitches(first));
  const told = home.result.current;
  // The copy has equal values but is another object. If the store took it over, `result.current`
  // would change identity and `toBe` would fail, so equal flags cause no new value for those who
  // read them.
  await home.act(() => switches.setFirstWeekSwitches({ ...first }));

  expect(told).toEqual(first);
  expect(home.result.current).toBe(told);
});

test("only a real true switches something on", async () => {
  switches.setFirstRunPolish("true");
  expect(switches.isFirstRunPolish()).toBe(false);
  // The number 1 is not `true`, so `liveSpeech` stays off, and `talk` goes off with it although
  // its own flag is a real true.
  switches.setLiveSpeechSwitches({ liveSpeech: 1, talk: true });
  expect(await valueAtMount(switches.useLiveSpeechSwitches)).toEqual({
    liveSpeech: false,
    talk: false,
  });
});

test("what builds on another switch waits for it, in whatever order they come", async () => {
  // The retry flag arrives first and is stored as it is. The hook joins it with the recording
  // stage on reading, so turning on the latter is enough and the retry needn't be set again.
  switches.setImpromptuRetryV2(true);
  switches.setImpromptuB10(false);
  expect(await valueAtMount(switches.useImpromptuRetryV2)).toBe(false);
  switches.setImpromptuB10(true);
  expect(await valueAtMount(switches.useImpromptuRetryV2)).toBe(true);

  // Here both flags come in one call, so the setter itself drops `talk` when `liveSpeech` is off.
  switches.setLiveSpeechSwitches({ liveSpeech: false, talk: true });
  expect(await valueAtMount(switches.useLiveSpeechSwitches)).toEqual({
    liveSpeech: false,
    talk: false,
  });
  switches.setLiveSpeechSwitches({ liveSpeech: true, talk: true });
  expect(await valueAtMount(switches.useLiveSpeechSwitches)).toEqual({
    liveSpeech: true,
    talk: true,
  });
});

test("the redrawn pictures come only with the picture icons", () => {
  // The first argument is the flag of the icons, the second that of the pictures: false and true
  // give false.
  switches.setBrandArt(false, true);
  expect(switches.brandArtEnabled()).toBe(false);
  switches.setBrandArt(true, true);
  expect(switches.brandArtEnabled()).toBe(true);
});

test("the phone shell invites three friends only with its own switch", async () => {
  switches.setInviteSwitches({ three: true, native: false });
  expect(await valueAtMount(switches.useInviteThree)).toBe(true);

  // With this shell in place the same switches give false, since `three` then also needs `native`.
  // The hook looks at the shell when it renders, so stubbing it between two mounts works.
  vi.stubGlobal("phoneShell", { isNativePlatform: () => true, getPlatform: () => "ios" });
  expect(await valueAtMount(switches.useInviteThree)).toBe(false);
  switches.setInviteSwitches({ three: true, native: true });
  expect(await valueAtMount(switches.useInviteThree)).toBe(true);
});

// Columns are the flag, the config and the moments that may play. A config without `moments`
// allows all of them, an empty or unreadable list allows none, and a flag that is off wins over
// any config.
test.each<[boolean, unknown, string[]]>([
  [true, undefined, ["intro", "countdown"]],
  [true, {}, ["intro", "countdown"]],
  [true, { moments: ["intro", 3] }, ["intro"]],
  [true, { moments: [] }, []],
  [true, { moments: "intro" }, []],
  [false, {}, []],
])("moments with the flag %j and %j", async (flag, config, allowed) => {
  switches.setMotionMoments(flag, config);
  expect(await valueAtMount(useMoments)).toEqual({
    intro: allowed.includes("intro"),
    countdown: allowed.includes("countdown"),
  });
});

test("a trainer has its intro only when it is listed", async () => {
  const hasIntro = () => valueAtMount(() => switches.useGameIntroEnabled("retell"));
  // The flag is on but nothing is listed, which for intros means none; the same input would allow
  // every motion moment.
  switches.setGameIntros(true, undefined);
  expect(await hasIntro()).toBe(false);
  switches.setGameIntros(true, { trainers: ["retell"] });
  expect(await hasIntro()).toBe(true);
  switches.setGameIntros(false, { trainers: ["retell"] });
  expect(await hasIntro()).toBe(false);
});

test("the style sheets see the motion switches", () => {
  const { documentElement: page } = document;
  switches.setMotionFixes(true);
  switches.setMotionIosWebviewV2(true);
  // `toggleAttribute` adds the attribute with an empty value, and the selector asks for just that
  // on the root element.
  expect(page.matches("[data-motion-fixes=''][data-motion-ios-v2='']")).toBe(true);
  switches.setMotionFixes(false);
  switches.setMotionIosWebviewV2(false);
  expect(page.matches("[data-motion-fixes], [data-motion-ios-v2]")).toBe(false);
});

test("the newer diction cards take odd settings by their defaults", () => {
  // Each setting is judged on its own: the unknown layout "c" becomes "a" and the text "yes"
  // becomes false, while the valid `helpInHeader` is kept and the absent setting is filled in.
  switches.setDictionV6(true, { layout: "c", helpInHeader: false, readRatingsCount: "yes" });
  expect(switches.dictionV6Config()).toEqual({
    layout: "a",
    helpInHeader: false,
    readRatingsCount: false,
    fastDistinctCards: false,
  });
  switches.setDictionV6(false, { layout: "b" });
  expect(switches.dictionV6Config()).toBeNull();
});
