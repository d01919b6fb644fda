import { afterEach, expect, test, vi } from "vitest";
import { type QuizAnswers, savePendingOnboarding } from "../../api/onboarding/onboarding";
import { signInToTestServer } from "../../api/testing";
import { completeQuizOnboarding, syncOnboardingBeforeContinue } from "./onboarding-sync";

afterEach(() => void vi.useRealTimers());

/** A root whose server refuses the first completions. */
async function rootWith(answers: QuizAnswers, refusals: number) {
  const { token, send } = await signInToTestServer();
  const path = "/v1/onboarding/complete";
  // Each refused request uses up one of these, so the number must match the attempts made before
  // the background one.
  await send("POST /local/faults", { path, status: 400, times: refusals });
  // Switched on after the sign-in. Time still runs by itself, so code that waits on a timeout
  // isn't stuck.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"], shouldAdvanceTime: true });

  const shown = { saving: false, done: false, notice: null as string | null, cleared: false };
  const sync = {
    token,
    answers,
    setOnboardingSaving: (saving: boolean) => Object.assign(shown, { saving }),
    setOnboardingDone: () => Object.assign(shown, { done: true }),
    setProfileError: (notice: string | null) => Object.assign(shown, { notice }),
    clearTodayPractice: () => Object.assign(shown, { cleared: true }),
  };
  async function lastSentLater() {
    // Jumps over the pause before the background attempt.
    await vi.advanceTimersByTimeAsync(2000);
    // The request itself takes real time, so its success is polled for; a cleared notice is the
    // sign of it.
    await expect.poll(() => shown.notice).toBeNull();
    // Earlier entries may be refused attempts, so the last one is taken.
    return (await send(`GET /local/calls?path=${path}`)).body.at(-1).body.answers;
  }
  return { sync, shown, lastSentLater };
}

test("a quiz that ends without a network is sent in the background", async () => {
  const { sync, shown, lastSentLater } = await rootWith({ goal: "work" }, 1);
  await completeQuizOnboarding(sync);
  const notice = "Сохраним траекторию, как только появится связь.";
  // Saving has ended, but nothing is marked done or cleared, because the answers haven't arrived.
  expect(shown).toEqual({ saving: false, done: false, notice, cleared: false });

  expect(await lastSentLater()).toEqual({ goal: "work" });
  expect(shown).toMatchObject({ done: true, cleared: true });
});

test.each<[QuizAnswers, number, string, string]>([
  [{}, 1, "Ответы сохраним, когда появится интернет. Можно начинать практику.", "public"],
  [
    { goal: "work" },
    2,
    "Нет связи для синхронизации. Можно начать практику — сохраним ответы позже.",
    "work",
  ],
])(
  "leaving offline with %j in hand holds nobody up and loses no answer",
  async (answers, refusals, notice, goal) => {
    // With no answers in hand, one refusal stops the kept ones. With answers, the kept ones are
    // refused and then those in hand, which makes two.
    const { sync, shown, lastSentLater } = await rootWith(answers, refusals);
    // Left over from earlier. Answers in hand replace them, so "work" is sent in the second case
    // and "public" in the first.
    savePendingOnboarding({ goal: "public" }, sync.token);
    await syncOnboardingBeforeContinue(sync);
    expect(shown).toMatchObject({ saving: false, done: true, notice });
    expect(await lastSentLater()).toEqual({ goal });
  },
);
