/*
 * Checks that an open survey holds back the two things home asks of newcomers. The survey hook is
 * replaced by a store the test can switch, and the two sheets by lines of text that show their
 * active flag.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { SAFE_FEATURE_DEFAULTS } from "../../api/start/flags";
import { createStore, useStore } from "../../core/store";
import { signIn } from "../../core/util/testing";
import { createRoot, RootProvider } from "../root/root";
import { Overlays } from "./Overlays";

/**
 * A store and not a plain variable, so that set(false) renders the survey's user again.
 */
const isSurveyOpen = createStore(true);

vi.mock("../../ui/survey/use-app-survey", () => ({
  useAppSurvey: () => ({ open: useStore(isSurveyOpen) }),
}));
vi.mock("../../ui/survey/AppSurveySheetHost", () => ({ AppSurveySheetHost: () => null }));
// The other lazy screens stay real; only these two are replaced.
vi.mock("../screens/lazy-screens", async (original) => ({
  ...(await original<object>()),
  NameAskSheet: ({ active }: { active?: boolean }) => <p>имя {active ? "видно" : "ждёт"}</p>,
  HomeScreenHint: ({ active }: { active: boolean }) => <p>совет {active ? "виден" : "ждёт"}</p>,
}));

test("the name question and the home-screen hint wait until the survey is closed", async () => {
  const root = createRoot();
  const profile = { id: "anna", status: "active", locale: "ru" };
  const session = { accessToken: signIn("anna"), expiresIn: 60, profile };
  root.boot.set({ phase: "ready", session });
  root.data.set({ flags: { ...SAFE_FEATURE_DEFAULTS, first_run_v9: true } });
  // Together with first_run_v9 above, this brings up both: an empty first name asks for the name,
  // and the flag allows the hint.
  root.person.set({ isOnboarded: true, mayAskName: true, firstName: "" });
  const screen = await render(
    <RootProvider value={root}>
      <Overlays />
    </RootProvider>,
  );
  // Both are mounted from the start and merely inactive. What changes after the survey closes is
  // the flag, not their presence.
  await expect.element(screen.getByText("имя ждёт")).toBeVisible();
  await expect.element(screen.getByText("совет ждёт")).toBeVisible();

  isSurveyOpen.set(false);
  await expect.element(screen.getByText("имя видно")).toBeVisible();
  await expect.element(screen.getByText("совет виден")).toBeVisible();
});
