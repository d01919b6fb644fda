/*
 * Takes what somebody answers in the first quiz and turns some of it into settings that other
 * families keep: name and focus in the profile, days a week in progress. Saving and completing
 * both store the answers through keepAnswers; completing then reads the stored record, fills those
 * settings and makes the account active. Activating does that last part without touching the
 * answers.
 */
import type { T10SituationKey } from "../../src/api/onboarding/first-run-vocabulary";
import type { GoalKey } from "../../src/api/onboarding/onboarding";
import { DEFAULT_QUIZ_QUESTIONS } from "../../src/api/onboarding/quiz-questions";
import { WEEK_GOAL_OPTIONS } from "../../src/api/trainers/trainer-constants";
import { answerValues, normalizeStringChoices } from "../../src/core/util/quiz-answers";
import { type Call, readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import { chooseFocus, type FocusKey, isName, profile } from "./profile";
import { progress } from "./progress";

/** Where somebody wants to sound stronger, and what their profile calls it. */
const FOCUS_OF: Record<string, FocusKey | undefined> = {
  work: "work",
  public: "public",
  personal: "personal",
  blog: "public",
  job: "work",
  talk: "public",
  deal: "work",
  boss: "work",
  new: "personal",
  self: "personal",
} satisfies Record<GoalKey | "blog" | T10SituationKey, FocusKey>;

export const onboarding = defineFamily({
  name: "onboarding",
  content: { quizVersion: "onboarding-v1", questions: DEFAULT_QUIZ_QUESTIONS },
  routes(app, service) {
    app.get("/v1/onboarding/config", (c) => c.json(onboarding.content(service)));

    /** Keeps the answers; what was completed before stays so. */
    async function keepAnswers(c: Call) {
      const account = service.account(c);
      const { quizVersion, answers } = await readBody(c);
      if (typeof quizVersion !== "string" || !quizVersion) refuse(400, "QUIZ_VERSION_REQUIRED");
      // The new answers replace the old ones whole, so a question missing from this call loses its
      // earlier answer. What is returned as quiz is the kept record itself: completing writes its
      // time straight into it.
      account.onboarding = {
        quizVersion,
        answers: normalizeStringChoices(answers),
        completedAt: account.onboarding?.completedAt ?? null,
      };
      return { account, quiz: account.onboarding };
    }

    app.put("/v1/onboarding/quiz", async (c) => {
      await keepAnswers(c);
      return c.json({ ok: true });
    });

    app.post("/v1/onboarding/complete", async (c) => {
      const { account, quiz } = await keepAnswers(c);
      // Has to be read before the next line fills completedAt; after it, a first run would look
      // like a repeated one.
      const isFirst = !quiz.completedAt;
      quiz.completedAt ??= service.isoNow();
      account.status = "active";
      delete account.firstRunReoffer;

      const { name, week_days, goal, situation } = quiz.answers;
      if (typeof name === "string" && isName(name)) profile.of(account).displayName = name;
      const [goalKey] = answerValues(goal);
      // The situation goes before the goal: "boss" with the goal "public" gives "work". An answer
      // left out becomes the text "undefined", which has no entry here, so the goal gets its turn.
      const focusKey = FOCUS_OF[String(situation)] ?? FOCUS_OF[String(goalKey)];
      // chooseFocus sets focusDay to today, so calling it for an unchanged focus would start the
      // count towards the goal anew.
      if (focusKey && focusKey !== profile.of(account).focusKey)
        chooseFocus(service, account, focusKey);
      const goalDays = WEEK_GOAL_OPTIONS.find((days) => String(days) === week_days);
      if (goalDays) progress.of(account).goalDays = goalDays;
      // What this run says to those who chose nothing.
      else if (isFirst && quiz.quizVersion === "first-run-t10") progress.of(account).goalDays = 3;
      return c.json({ ok: true });
    });

    app.post("/v1/onboarding/activate", (c) => {
      const account = service.account(c);
      account.status = "active";
      delete account.firstRunReoffer;
      return c.json({ ok: true });
    });
  },
});
