/*
 * Draws the screen table in a real browser and checks what a screen key leads to as flags,
 * counters and sign-in change. The tests share `show`, which fills a fresh root by hand and draws
 * the table inside it. After that a test changes fields of the root and waits for the picture to
 * follow, or clicks and looks at what the root holds. The network answers nothing but the request
 * for the switches, so other data comes in only where a test sets it.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { SAFE_FEATURE_DEFAULTS } from "../../api/start/flags";
import { normalizeUsageCounters } from "../../api/trainers/usage";
import type { ScreenKey } from "../../core/screen-key";
import { signIn } from "../../core/util/testing";
import { createRoot, RootProvider } from "../root/root";
import { ScreenTable } from "./ScreenTable";

/** Answers the question for the switches; nothing else is ever answered. */
const answerFlags = vi.fn<() => Response>();

beforeEach(() => {
  // Replies queued with `mockReturnValueOnce` but not used up would otherwise be served to the
  // next test.
  answerFlags.mockReset();
  // Other requests get a promise that never settles. A gate that waits for counters therefore
  // keeps waiting, and neither an answer nor an error can move it on behind the test's back.
  vi.spyOn(window, "fetch").mockImplementation(async (address) =>
    String(address).endsWith("/v1/features") ? answerFlags() : new Promise(() => {}),
  );
});

/**
 * Flags are laid over the safe defaults, so a test names just the ones it changes. The fields are
 * filled before the first draw, because the table draws nothing without a session.
 */
async function show(screenKey: ScreenKey, flags = {}) {
  const root = createRoot();
  const profile = { id: "anna", status: "active", locale: "ru" };
  root.boot.set({
    phase: "ready",
    session: { accessToken: signIn("anna"), expiresIn: 60, profile },
  });
  root.data.set({ flags: { ...SAFE_FEATURE_DEFAULTS, ...flags } });
  root.screen.set({ screen: screenKey });
  const screen = await render(
    <RootProvider value={root}>
      <ScreenTable />
    </RootProvider>,
  );
  return { root, screen };
}

test("a trainer that counts its rounds opens as soon as it is known how many are left", async () => {
  const { root, screen } = await show("trainer");
  await expect.element(screen.getByText("Загружаем тренировку…")).toBeInTheDocument();
  // An empty set of counters is enough here: the gate asks whether `quotas` is null, not how many
  // rounds are left.
  root.data.set({ quotas: normalizeUsageCounters({}) });
  await expect.element(screen.getByRole("heading", { name: "Экспромт" })).toBeVisible();
});

test("a stored result opens without waiting for the counters", async () => {
  const { root, screen } = await show("trainer");
  // The counters are never set in this test, so the heading can come only by passing the gate
  // uncounted.
  root.opening.set({ impromptuResult: { sessionId: "7", title: null } });
  await expect.element(screen.getByRole("heading", { name: "Экспромт" })).toBeVisible();
});

test("a trainer that is switched off says so, and comes back when it is on", async () => {
  const { root, screen } = await show("retell");
  await expect.element(screen.getByText("Тренажёр пока недоступен")).toBeVisible();
  root.data.set({ flags: { ...SAFE_FEATURE_DEFAULTS, retell_v1: true } });
  await expect.element(screen.getByRole("heading", { name: "Пересказ" })).toBeVisible();
});

test("a trainer that lives on the server's texts asks guests to sign in, and opens once they have", async () => {
  const flags = { retell_v1: true, dialogs_v1: true, practice_ai_mentor: true };
  const { root, screen } = await show("retell", flags);
  // Signs in again as a guest under a screen that is already drawn; the session in the root stays
  // as it was.
  signIn("anna", { guest: true });
  const ask = screen.getByText("Войдите, чтобы продолжить");
  // Retelling stands last on purpose: the loop leaves it open, and the check after signing in
  // looks for its heading.
  for (const [key, name] of [
    ["ai_mentor", "AI-наставник"],
    ["dialogs", "Трудные разговоры"],
    ["voice_warmup", "Голос и дыхание"],
    ["program", "Программа на 14 дней"],
    ["retell", "Пересказ"],
  ] as const) {
    root.screen.set({ screen: key });
    await expect.element(screen.getByRole("heading", { name })).toBeVisible();
    await expect.element(ask).toBeVisible();
  }
  signIn("anna");
  await expect.element(ask).not.toBeInTheDocument();
  await expect.element(screen.getByRole("heading", { name: "Пересказ" })).toBeVisible();
});

test("the speech diagnosis can be asked for again while it is off", async () => {
  const { root, screen } = await show("speech_diagnosis", { practice_speech_diagnosis: false });
  root.data.set({ quotas: normalizeUsageCounters({}) });
  // The two clicks use up one queued reply each: first a 404, which must end in a toast and leave
  // the button usable, then the switch turned on.
  answerFlags.mockReturnValueOnce(new Response(null, { status: 404 }));
  const again = screen.getByRole("button", { name: "Повторить" });
  await again.click();
  await vi.waitFor(() =>
    expect(root.sheets.get().actionToast).toBe(
      "Не удалось проверить доступность. Попробуйте снова.",
    ),
  );
  const flags = { practice_speech_diagnosis: true };
  answerFlags.mockReturnValueOnce(Response.json({ flags, config: {} }));
  await again.click();
  await expect.element(screen.getByRole("heading", { name: "Самопрезентация" })).toBeVisible();
});

test("a mentor who is switched off meanwhile leads back to practice", async () => {
  const { root, screen } = await show("ai_mentor", { practice_ai_mentor: true });
  await expect.element(screen.getByRole("heading", { name: "Наставник" })).toBeVisible();
  // Unlike retelling above, which stays and shows a notice, the mentor changes the current screen
  // itself.
  root.data.set({ flags: SAFE_FEATURE_DEFAULTS });
  await vi.waitFor(() => expect(root.screen.get().screen).toBe("practice_hub"));
});
