/*
 * Checks the gate that AI calls pass before they are sent, using the real sheet and spied server
 * calls. Three sources are played against each other: the server's record, a note on the device
 * and the mentor's consent; where they don't settle it, the sheet asks the person. Each test signs
 * in to a fresh random account, so account-scoped notes don't leak from one to the next. The
 * helper analyse turns the outcome into "sent", an error code or the error itself.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { getSpeechDisclosure } from "../../api/account/privacy";
import { fetchAiConsentState, recordAiConsent } from "../../api/coach/ai-consent";
import type { AiConsentMode } from "../../core/api/ai-consent-gate";
import {
  accountScopedKey,
  currentSession,
  StaleSessionError,
  setCurrentSession,
} from "../../core/session/scope";
import { randomUuid } from "../../core/util/random-uuid";
import { slowAnswer } from "../../core/util/testing";
import { recordMentorConsent } from "../../ui/state/trainers/mentor-consent";
import { aiConsentRecorded, ensureAiConsent } from "./consent-gate";

vi.mock("../../api/account/privacy", { spy: true });
vi.mock("../../api/coach/ai-consent", { spy: true });

const read = vi.mocked(fetchAiConsentState);
const save = vi.mocked(recordAiConsent);
const sheet = page.getByRole("dialog", { name: "Перед первым разбором" });
/**
 * A function, because the key belongs to whichever account is signed in when it is called.
 */
const flag = () => accountScopedKey("sanvel.ai.consent");

/** By keyboard's way: a sheet takes no tap in its first moment. */
async function press(name: string) {
  const button = sheet.getByRole("button", { name });
  await expect.element(button).toBeEnabled();
  (button.element() as HTMLElement).click();
}

let token = "";
function signIn(provider: "native" | "telegram" = "native") {
  token = randomUuid();
  setCurrentSession({ provider, accountId: randomUuid(), accessToken: token, expiresIn: 3600 });
}

/** "sent", or why not. */
const analyse = (mode?: AiConsentMode) =>
  ensureAiConsent("/v1/speech/analyze", "POST", token, mode).then(
    () => "sent",
    (error) => error.code ?? error,
  );

beforeEach(() => {
  signIn();
  // Unless a test says otherwise, the server has no consent on record and saving succeeds. Without
  // these answers the spies would call the real functions.
  read.mockReset().mockResolvedValue("none");
  save.mockReset().mockResolvedValue();
  vi.mocked(getSpeechDisclosure).mockRejectedValue(new Error("offline"));
});
afterEach(() => void vi.useRealTimers());

test("other calls, and other hosts, pass without a question", async () => {
  await ensureAiConsent("/v1/speech/rate", "POST", token);
  signIn("telegram");
  // On this host the consent counts as recorded although the server is never asked.
  expect([await analyse(), await aiConsentRecorded(token)]).toEqual(["sent", true]);
  expect(read).not.toHaveBeenCalled();
});

// A server that answers outranks the note: "none" makes the gate ask despite a current note, and
// declining leaves that note in place. "refused" also erases it and overrules the mentor's
// consent. Only when the server can't be reached does the note decide, and then just in its
// current version: v1 passes, v0 asks.
test.each([
  { server: "granted", kept: null, mentor: false, asks: false, keeps: "voice-ai-v1" },
  { server: "offline", kept: "voice-ai-v1", mentor: false, asks: false, keeps: "voice-ai-v1" },
  { server: "offline", kept: "voice-ai-v0", mentor: false, asks: true, keeps: "voice-ai-v0" },
  { server: "none", kept: "voice-ai-v1", mentor: false, asks: true, keeps: "voice-ai-v1" },
  { server: "none", kept: null, mentor: true, asks: false, keeps: null },
  { server: "refused", kept: "voice-ai-v1", mentor: true, asks: true, keeps: null },
] as const)("server $server, device $kept, mentor $mentor: asks $asks", async (row) => {
  if (row.server === "offline") read.mockRejectedValue(new TypeError("offline"));
  else read.mockResolvedValue(row.server);
  if (row.kept) localStorage.setItem(flag(), row.kept);
  if (row.mentor) recordMentorConsent();
  // The mentor's consent lets the call through but isn't a recorded one: with server "none" and
  // mentor true nothing is asked, yet this gives false.
  expect(await aiConsentRecorded(token)).toBe(!row.asks && !row.mentor);

  const end = analyse();
  if (row.asks) await press("Не сейчас");
  expect(await end).toBe(row.asks ? "AI_CONSENT_DECLINED" : "sent");
  expect(localStorage.getItem(flag())).toBe(row.keeps);
});

/** On a weak line calls leave, and nothing comes back. */
async function onWeakLine(call: () => Promise<unknown>) {
  // Only Date is faked, so real timers go on running while the clock jumps. The call starts before
  // the jump, so its time limit is counted from the earlier moment.
  vi.useFakeTimers({ toFake: ["Date"] });
  const end = call();
  vi.setSystemTime(Date.now() + 3000);
  return end;
}

test("nobody waits long for a silent server: the device's note decides, and without one the person", async () => {
  // A promise that never settles stands for silence, unlike the rejection used for "offline".
  read.mockReturnValue(new Promise(() => {}));
  expect(await onWeakLine(() => aiConsentRecorded(token))).toBe(false);
  const asked = onWeakLine(analyse);
  await press("Не сейчас");
  expect(await asked).toBe("AI_CONSENT_DECLINED");

  localStorage.setItem(flag(), "voice-ai-v1");
  expect(await onWeakLine(() => aiConsentRecorded(token))).toBe(true);
  expect(await onWeakLine(analyse)).toBe("sent");
});

test("a withdrawn consent that the server tells of late takes back what the note allowed", async () => {
  localStorage.setItem(flag(), "voice-ai-v1");
  const late = slowAnswer<"refused">();
  read.mockReturnValueOnce(late.answer);
  // The first call gives up on the server and goes by the note. The second is sent as well, though
  // a new read would answer "none" and bring up the sheet.
  expect([await onWeakLine(analyse), await analyse()]).toEqual(["sent", "sent"]);

  late.give("refused");
  // The late answer is still listened to after the calls have gone, and it erases the note a
  // little after it arrives.
  await vi.waitFor(() => expect(localStorage.getItem(flag())).toBeNull());
  const end = analyse();
  await press("Не сейчас");
  expect(await end).toBe("AI_CONSENT_DECLINED");
});

test("calls that come together share one answer, and later ones ask nobody", async () => {
  const ends = Promise.all([analyse(), analyse(), analyse()]);
  await press("Разрешить");
  expect([...(await ends), await analyse()]).toEqual(["sent", "sent", "sent", "sent"]);
  // One read and one save serve all four calls, the last of which comes after the answer.
  expect([read.mock.calls.length, save.mock.calls.length]).toEqual([1, 1]);
});

test("a press that was on its way when the question came is no answer to it", async () => {
  vi.useFakeTimers({ toFake: ["Date"] });
  const end = analyse();
  const isAsked = () =>
    expect.element(sheet.getByRole("button", { name: "Разрешить" })).toBeEnabled();
  const pressBeside = () =>
    sheet.element().parentElement?.querySelector<HTMLElement>(".sv-sheet-backdrop")?.click();
  // The sheet must be on screen before the press, since it counts its 500 ms from the moment it
  // appeared. The clock stands still, so the first press comes at 0 ms and is ignored.
  await isAsked();
  pressBeside();
  await isAsked();

  // Exactly 500 ms is already enough, so the same press now counts as a no.
  vi.setSystemTime(Date.now() + 500);
  pressBeside();
  expect(await end).toBe("AI_CONSENT_DECLINED");
});

test("a save that takes too long is called off before the person can decline", async () => {
  vi.useFakeTimers({ toFake: ["Date"] });
  save.mockReturnValue(new Promise(() => {}));
  const end = analyse();
  await press("Разрешить");
  await expect.element(sheet.getByRole("button", { name: "Не сейчас" })).toBeDisabled();
  // Reaches the sheet's own limit of 8000 ms for a save. It then aborts the signal, which arrives
  // here as the second argument, and only after that can the person decline.
  vi.setSystemTime(Date.now() + 8000);
  await expect.element(sheet.getByRole("alert")).toHaveTextContent("Не получилось сохранить ответ");
  expect(save.mock.lastCall?.[1]?.aborted).toBe(true);
  await press("Не сейчас");
  expect(await end).toBe("AI_CONSENT_DECLINED");
});

test("a durable consent counts only when the server gives it back", async () => {
  recordMentorConsent();
  const end = analyse("durable");
  await press("Разрешить");
  // The save went through, but the server still reads "none", so the sheet treats it as failed.
  // The mentor's consent doesn't help in this mode either.
  await expect.element(sheet.getByRole("alert")).toBeVisible();
  read.mockResolvedValue("granted");
  // The failed disclosure has a retry button of the same name, but it lies inside folded details,
  // where a search by role doesn't find it.
  await press("Повторить");
  expect(await end).toBe("sent");

  read.mockRejectedValue({ code: "OFFLINE" });
  // The consent given a moment ago isn't enough here: a durable call needs the server again and
  // passes its error on.
  expect(await analyse("durable")).toBe("OFFLINE");
});

test("a token renewed meanwhile leaves the question, and the answer counts", async () => {
  const end = analyse();
  await expect.element(sheet).toBeInTheDocument();
  const session = currentSession();
  // Only the token changes and the account stays, so the question remains valid for the call that
  // began with the old token.
  if (session) setCurrentSession({ ...session, accessToken: randomUuid() });
  await press("Разрешить");
  expect(await end).toBe("sent");
});

test("another account takes the sheet away, and nothing is sent", async () => {
  const end = analyse();
  await expect.element(sheet).toBeInTheDocument();
  // A new account id makes the waiting call stale: it fails without an answer from the person, and
  // the sheet closes by itself.
  signIn();
  expect(await end).toBeInstanceOf(StaleSessionError);
  await expect.element(sheet).not.toBeInTheDocument();
});
