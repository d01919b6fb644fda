/*
 * Renders the practice tab in a real browser over a fake network and checks what people see when
 * answers are late, wrong, missing or changed. Each test fills `answers` by parts of the address,
 * opens the tab with openTab, and then often changes the answers before an event that makes the
 * tab ask again. Cache, league flags and switches live outside the component, so some are reset
 * before each test and others are set by the test that needs them.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import "../../ui/tokens.css";
import "../../ui/base.css";
import "../../ui/fonts.css";
import { invalidateCache } from "../../core/api/cache";
import { fakeNetwork, type Outcome } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import { progressWith } from "../../home/sample-progress";
import { DEFAULT_LEAGUE_FLAGS } from "../../trainers/league/league-flags";
import { closeLeagueOverlay, publishLeagueFlags } from "../../trainers/league/league-state";
import { LiveTalkHost } from "../../trainers/live-talk/LiveTalkHost";
import { liveTalkChunk } from "../../trainers/live-talk/live-talk-chunk";
import { plugInTrainerLevelsUi, setTrainerLevels } from "../../ui/state/levels/levels";
import { setLiveSpeechSwitches } from "../../ui/switches/switches";
import { PracticeHubScreen, type PracticeHubScreenProps } from "./PracticeHubScreen";
import "../../ui/tokens.css";
import "../../ui/base.css";

/**
 * Returns a function, because the body of a Response can be read only once and each request needs
 * a fresh one.
 */
const json = (body: unknown) => () => Response.json(body);
/**
 * Takes a single digit; a longer number would make the last group too long for a UUID.
 */
const uuid = (last: number) => `8a1b7a5e-0000-4000-8000-00000000000${last}`;

/**
 * The number is also the age in hours, so session 1 is the newest.
 */
const session = (last: number, scenarioId: string) => ({
  id: uuid(last),
  createdAt: new Date(Date.now() - last * 3_600_000).toISOString(),
  scenarioId,
  scenarioTitle: `Тема ${last}`,
  mode: "voice",
  score: 60,
  summary: "Мысль понятна.",
});

/** What the server says, by a part of the path; it fails for the rest. */
let answers: Record<string, () => Outcome | Promise<Outcome>> = {};

beforeEach(() => {
  // Without this, answers cached by one test could be served to the next.
  invalidateCache();
  publishLeagueFlags(DEFAULT_LEAGUE_FLAGS);
  answers = { "sessions?": json({ items: [] }), "trainer-rounds": json({ items: [] }) };
  // The first part found in the address wins, in the order in which the keys were added. `answers`
  // is read at each request, so a test can change it while the tab is open.
  fakeNetwork(
    ({ url }) => Object.entries(answers).find(([part]) => url.includes(part))?.[1]() ?? 400,
  );
});

async function openTab(props: Partial<PracticeHubScreenProps> = {}) {
  const accessToken = signIn("anna");
  // `more` comes after `props`, so a rerender can replace single props and keep the rest of what
  // the test opened the tab with.
  const hub = (more: Partial<PracticeHubScreenProps> = {}) => (
    <PracticeHubScreen
      accessToken={accessToken}
      practiceV3
      showHelp={false}
      onOpenAiMentor={vi.fn()}
      onOpenCourse={vi.fn()}
      onOpenTrainer={vi.fn()}
      onOpenSituation={vi.fn()}
      onOpenSpeech={vi.fn()}
      onOpenTongueDeck={vi.fn()}
      onOpenSpeechDiagnosis={vi.fn()}
      {...props}
      {...more}
    />
  );
  const screen = await render(hub());
  const button = (name: string | RegExp) => screen.getByRole("button", { name });
  return { screen, hub, button };
}

test("somebody new is asked for a minute, and blocks that failed say so one by one", async () => {
  const onOpenSpeechDiagnosis = vi.fn();
  // Only the lists of sessions and rounds have answers here, both empty; the week and the trainers
  // fail, and each must show its own message while the other blocks stay.
  const { screen, hub, button } = await openTab({ onOpenFirstMinute: vi.fn() });
  await expect.element(screen.getByText("Не удалось загрузить неделю")).toBeVisible();
  await expect.element(screen.getByText("Не удалось загрузить тренажёры")).toBeVisible();
  await expect.element(button("Дикция. —")).toBeVisible();

  await screen.rerender(hub({ onOpenSpeechDiagnosis }));
  await button("Записать минуту").click();
  expect(onOpenSpeechDiagnosis).toHaveBeenCalledOnce();
  // query() looks once without waiting, which is enough here because the tab has already settled.
  expect(screen.getByText("История").query()).toBeNull();
});

test("nothing moves away from a finger while it is found out who is new", async () => {
  // The executor below runs at once and puts the real resolver here, so the test decides when the
  // list of sessions arrives.
  let find: (outcome: Outcome) => void = () => {};
  const found = new Promise<Outcome>((resolve) => {
    find = resolve;
  });
  answers["sessions?"] = () => found;
  const { button } = await openTab({ practiceAllowed: true });
  const top = () => button("Моя практика").element().getBoundingClientRect().top;
  await expect.element(button("Моя практика")).toBeVisible();
  await expect.element(button("Дикция. —")).toBeVisible();

  // A machine's own fonts may need a line more for the card.
  await Promise.all([...document.fonts].map((font) => font.load()));
  // Measured only after the fonts have loaded; otherwise a late change of font could pass for a
  // jump of the layout.
  const before = top();
  find(Response.json({ items: [] }));
  await expect.element(button("Записать минуту")).toBeVisible();
  expect(Math.abs(top() - before)).toBeLessThan(20);
});

test("the history narrows to a trainer, and a row of its sheet opens the saved attempt", async () => {
  const items = [1, 2, 3, 4, 5, 6].map((last) => session(last, "erudition-synonyms"));
  // Six sessions belong to one trainer and the seventh to another, so the "· 6" on the button
  // below shows that the filter is at work.
  answers["sessions?"] = json({ items: [...items, session(7, "impromptu")] });
  // The answer for session 6 carries the id of session 1. Its transcript must not appear under the
  // wrong attempt, so the sheet reports a failed load instead.
  const saved = { scenarioId: "", status: "succeeded", transcript: "Чужие слова", analysis: null };
  answers[uuid(6)] = json({ session: { ...saved, sessionId: uuid(1) } });
  const { screen, button } = await openTab();

  await button(/^Словарный запас$/).click();
  await button("Показать всю историю · 6").click();
  const whole = screen.getByRole("dialog", { name: "История: Словарный запас" });
  await whole.getByRole("button", { name: /^Тема 6/ }).click();

  const sheet = screen.getByRole("dialog", { name: "Сохранённая попытка" });
  await expect.element(sheet).toHaveTextContent("Не удалось загрузить этот разбор.");
  await expect.element(sheet).not.toHaveTextContent("Чужие слова");
  await expect.element(whole).not.toBeInTheDocument();

  // Now the server answers that it has no such session. That is no failure: the sheet shows the
  // score of 60 known from the list and says that no details were kept.
  answers[uuid(6)] = json({ session: null });
  await button("Повторить загрузку").click();
  await expect
    .element(sheet)
    .toHaveTextContent(/60 \/ 100Подробный разбор этой попытки не сохранён/);
});

test("a newcomer's tab stays as it is when the line drops", async () => {
  const { screen, button } = await openTab();
  await expect.element(button("Записать минуту")).toBeVisible();
  let failures = 0;
  const fail = () => {
    failures += 1;
    return "offline" as const;
  };
  // Replaces all answers, so what the tab still shows must come from before the line dropped.
  answers = { "sessions?": fail, "trainer-rounds": fail };
  window.dispatchEvent(new Event("offline"));
  await expect.element(screen.getByText("Нет сети — показываем сохранённое")).toBeVisible();
  // Proves that the tab did ask again and was refused; otherwise the unchanged screen would prove
  // nothing.
  expect(failures).toBeGreaterThan(1);
  await expect.element(button("Записать минуту")).toBeVisible();
  expect(screen.getByText("Навыки за 30 дней").query()).toBeNull();
});

const Talk = () => <p>Идёт запись</p>;

test("a block whose code doesn't come leaves the tab, and a talk that lies over it", async () => {
  liveTalkChunk.plugIn(async () => ({ LiveTalkScreen: Talk }));
  plugInTrainerLevelsUi(() => Promise.reject(new Error("Importing a module script failed.")));
  setLiveSpeechSwitches({ liveSpeech: true, talk: false });
  // React reports errors caught by a boundary to the console; this failure is expected, so the
  // output is silenced.
  vi.spyOn(console, "error").mockImplementation(() => {});
  const { screen, button } = await openTab();
  // The host is rendered apart from the tab, which lets the talk outlive the tab's unmounting
  // below.
  const host = await render(<LiveTalkHost token={signIn("anna")} />);
  await button(/^Живая речь/).click();
  await expect.element(host.getByText("Идёт запись")).toBeVisible();

  // Switched on only once the talk is open, so the failure happens underneath it.
  setTrainerLevels(true);
  await expect.element(screen.getByText("Не удалось загрузить уровни")).toBeVisible();
  await expect.element(button("Дикция. —")).toBeVisible();
  await screen.unmount();
  await expect.element(host.getByText("Идёт запись")).toBeVisible();
  // The switch is shared state and would otherwise stay on after this test.
  setTrainerLevels(false);
});

test("a tab that stays open over the night begins the week anew", async () => {
  const sunday = new Date("2026-03-15T18:00:00Z");
  // Only Date is faked. Real timers keep running, and the waiting assertions need them.
  vi.useFakeTimers({ toFake: ["Date"], now: sunday });
  // Registered as a hook, so the real clock returns even if an assertion below fails.
  onTestFinished(() => void vi.useRealTimers());
  answers["/me/progress"] = json(
    progressWith({ practiced: [0, 1, 2, 3, 4, 5, 6], goalDays: 5, streak: { current: 7 } }),
  );
  const { screen } = await openTab();
  const week = screen.getByRole("region", { name: /^Эта неделя/ });
  // The count isn't capped at the goal: seven days of practice against a goal of five.
  await expect.element(week).toHaveTextContent("7 из 5");

  answers["/me/progress"] = json(
    progressWith({ monday: "2026-03-16", goalDays: 5, streak: { current: 7 } }),
  );
  // Twelve hours after 18:00 UTC on Sunday it is 06:00 UTC on Monday, 16 March, the first day of
  // the new progress.
  vi.setSystemTime(sunday.getTime() + 12 * 3_600_000);
  // The clock alone triggers nothing; this event stands for somebody coming back to the tab.
  document.dispatchEvent(new Event("visibilitychange"));
  await expect.element(week).toHaveTextContent("0 из 5");
});

test("a renewed token leaves the tab as it is", async () => {
  setLiveSpeechSwitches({ liveSpeech: true, talk: false });
  const { screen, hub, button } = await openTab();
  const row = button(/^Живая речь/);
  await expect.element(row).toBeVisible();
  const before = row.element();
  await screen.rerender(hub({ accessToken: signIn("anna") }));
  // Compares the DOM node itself: a row that had been removed and built anew would look the same
  // but be a different element.
  expect(row.element()).toBe(before);
});

test("the league's card asks anew once the league is closed", async () => {
  const league = { rulesVersion: 1, eligibility: { canJoin: true }, emblems: [] };
  answers["/league"] = json({ ...league, week: { status: "not_member" } });
  publishLeagueFlags({ ...DEFAULT_LEAGUE_FLAGS, league: true, readV2: true });
  const { screen, button } = await openTab({ practiceV11: true });
  await expect.element(button(/^Мои дуэли/)).toBeVisible();
  await button(/^Лига недели/).click();

  const member = { status: "active", divisionName: "Бронза", countsFrom: "2026-03-09" };
  // The new answer must be in place before the overlay closes, since closing it is what makes the
  // card ask again.
  answers["/league"] = json({ ...league, member, week: { status: "starts_next_week" } });
  closeLeagueOverlay();
  await expect
    .element(screen.getByRole("region", { name: "Лига недели" }))
    .toHaveTextContent(/Вы в.лиге/);
  expect(button("Дуэль с другом").query()).toBeNull();
});
