/*
 * Checks the privacy requests together with the texts made from their answers. Most tests sign in
 * to a test server and compare what the client functions return with the server's raw answer, or
 * plant a faulty answer and expect a named error. The paging test replaces the network with a
 * scripted one, because it has to control how many records a page holds. The last tests need no
 * server: they run the text functions against a fixed moment.
 */
import { expect, test, vi } from "vitest";
import { fakeNetwork } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import { analyseMinute, signInToTestServer } from "../testing";
import {
  clearAnalysisHistory,
  getSpeechDisclosure,
  listPrivacyConsents,
  requestDataExport,
} from "./privacy";
import {
  clearHistoryResultText,
  consentRecordLine,
  exportLimitText,
  isExportLinkExpired,
  latestConsentsByDocument,
} from "./privacy-copy";

// The daily limit is three. The first request leaves 2, two more use those up, and each one after
// that is refused with the same limit and retry time.
test("somebody takes their data along, once for each link and three times a day", async () => {
  const { token, sent, accountId, url } = await signInToTestServer({ provider: "native" });
  const ticket = await requestDataExport(token);
  expect(ticket).toMatchObject({
    status: "ready",
    fileName: "sanvel-data.json",
    remainingToday: 2,
  });

  // A limited ticket has no `url`; the empty text then makes `new URL` throw, which fails the test
  // at this point.
  const { pathname, origin } = new URL("url" in ticket ? ticket.url : "");
  expect(origin).toBe("https://api.sanvel.example");
  // The ticket names the public API host, so only its path is used, on the address of the test
  // server.
  const file = await fetch(url + pathname);
  expect(file.headers.get("content-disposition")).toContain("attachment");
  expect(await file.json()).toMatchObject({
    profile: { id: accountId },
    league: { division: 1 },
    duels: [],
  });
  // The first download used the link up, so the same address now answers 410.
  expect((await fetch(url + pathname)).status).toBe(410);

  await requestDataExport(token);
  await requestDataExport(token);
  // This fourth request goes past the client function to get the raw refusal, which the fifth must
  // then repeat as a "limited" ticket.
  const { limit, retryAt } = await sent("POST /v1/me/export");
  expect(await requestDataExport(token)).toEqual({ status: "limited", limit, retryAt });
});

test("outside the phone shell the file lies on the app's own host", async () => {
  // Without a native session the link is built on the page's own origin, which has to exist before
  // the request is made.
  vi.stubGlobal("location", { origin: "https://app.example" });
  const { token } = await signInToTestServer();
  const url = expect.stringMatching(/^https:\/\/app\.example\/v1\/me\/export\/[\w-]+$/);
  expect(await requestDataExport(token)).toMatchObject({ url });
});

// The three cases are an id of 3 characters where at least 16 are needed, a full address on
// another host where only a path is accepted, and no link at all.
test.each([
  ["/v1/me/export/abc"],
  ["https://elsewhere.example/v1/me/export/abcdefghijklmnopqrst"],
  [undefined],
])("a link to %s is no link to their data", async (url) => {
  const { token, send } = await signInToTestServer({ provider: "native" });
  await send("POST /local/faults", { path: "*/me/export", body: { url } });
  await expect(requestDataExport(token)).rejects.toThrow("EXPORT_URL_SHAPE");
});

test("what was said is forgotten, and how well it was said stays", async () => {
  const server = await signInToTestServer();
  const { token, sent } = server;
  // With no history yet the four counts are zero, which selects the "nothing to delete" text.
  expect(clearHistoryResultText(await clearAnalysisHistory(token))).toContain("Удалять нечего");
  const sessionId = await analyseMinute(server);
  // Taken before clearing, so that the comparison at the end can show that the scores didn't move.
  const trend = await sent("GET /v1/speech/score-trend?days=7");

  const cleared = await clearAnalysisHistory(token);
  expect(cleared).toEqual({ analyses: 1, retellRounds: 0, recordings: 0, mentorDialogs: 0 });
  expect(clearHistoryResultText(cleared)).toBe("Готово, тексты разборов удалены.");
  const { session } = await sent(`GET /v1/speech/sessions/${sessionId}`);
  // The session itself can still be fetched; only its transcript and the quoted evidence are gone.
  expect([session.transcript, session.analysis.evidence]).toEqual([null, []]);
  expect(await sent("GET /v1/speech/score-trend?days=7")).toEqual(trend);
});

test("the disclosure of who processes recordings comes from the coach, and a broken one is refused", async () => {
  const { token, sent, send } = await signInToTestServer();
  const disclosure = await getSpeechDisclosure(token);
  expect(disclosure).toEqual(expect.objectContaining(await sent("GET /v1/speech/disclosure")));
  // A processor made of one space is blank after trimming, so the disclosure is refused even
  // though the field is there.
  await send("POST /local/faults", { path: "/v1/speech/disclosure", body: { processor: " " } });
  await expect(getSpeechDisclosure(token)).rejects.toThrow("DISCLOSURE_SHAPE");
});

test("consents arrive as the server has them", async () => {
  const { token, sent } = await signInToTestServer();
  const terms = { documentType: "terms", documentVersion: "1.1", accepted: true };
  await sent("POST /v1/me/consents", { documents: [terms] });
  const consents = await listPrivacyConsents(token);
  expect(consents).toEqual((await sent("GET /v1/me/consents")).items);
  // The request named no source, and the server recorded the answer as "automatic".
  expect(consents).toMatchObject([{ ...terms, source: "automatic" }]);
});

test("answers beyond the first page are asked for by document", async () => {
  const token = signIn("anna");
  const record = { documentType: "terms", documentVersion: "1.1", acceptedAt: "2026-03-09" };
  const older = { ...record, documentType: "privacy" };
  // One record short of a full page, so the first call must not look any further.
  let newest = Array(49).fill(record);
  const calls = fakeNetwork(({ url }) => {
    if (url.endsWith("/consents")) return Response.json({ items: newest });
    // Only the privacy query succeeds, and it also returns a record of another type. The other
    // queries get 403, which must not spoil the whole list.
    return url.endsWith("=privacy") ? Response.json({ items: [older, record] }) : 403;
  });
  expect(await listPrivacyConsents(token)).toHaveLength(49);
  newest = Array(50).fill(record);
  const consents = await listPrivacyConsents(token);
  // 50 from the full page and one older privacy record. The stray terms record is filtered out,
  // and the refused queries add nothing.
  expect(consents).toHaveLength(51);
  expect(consents.at(-1)).toMatchObject(older);
  // The first two calls are the plain list requests. Terms are already on the page, so only the
  // other three documents are asked for, in their listed order.
  expect(calls.slice(2).map(({ url }) => url.split("=")[1])).toEqual([
    "privacy",
    "marketing_notifications",
    "ai_processing",
  ]);
});

/**
 * Local time, with months counted from 0, so this is 9 March 2026, 14:00. `at` also starts from
 * local parts, so the expected clock times hold in any time zone.
 */
const NOW = new Date(2026, 2, 9, 14, 0);
const at = (day: number, hour: number, minute = 0) =>
  new Date(2026, 2, day, hour, minute).toISOString();

// The second case is only ten and a half hours away but past midnight, hence "завтра". The last
// has no readable time and ends with the general advice.
test.each([
  [1, at(9, 18, 5), "Файл можно запросить 1 раз за сутки. Следующий — в 18:05."],
  [3, at(10, 0, 30), "Файл можно запросить 3 раза за сутки. Следующий — завтра в 00:30."],
  [12, at(12, 9), "Файл можно запросить 12 раз за сутки. Следующий — 12 марта в 09:00."],
  [22, "soon", "Файл можно запросить 22 раза за сутки. Попробуйте позже."],
])("a limit of %d until %s", (limit, retryAt, text) => {
  expect(exportLimitText(limit, retryAt, NOW)).toBe(text);
});

// The undated record is dropped and the refusal of 5 March beats the acceptance of 1 March. All
// three concern one document, so a single entry remains.
test("each document shows its latest dated answer", () => {
  const record = { documentType: "terms", documentVersion: "1.1", accepted: true, source: null };
  const records = [
    { ...record, acceptedAt: "yesterday" },
    { ...record, acceptedAt: at(1, 9) },
    { ...record, acceptedAt: at(5, 9), accepted: false, source: "user" as const },
  ];
  const [latest, ...others] = latestConsentsByDocument(records);
  expect(others).toEqual([]);
  expect(latest && consentRecordLine(latest)).toBe("Отказ · 5 марта 2026 · версия 1.1 · ваш выбор");
  expect(records[0] && consentRecordLine(records[0])).toBe("Согласие · версия 1.1");
  expect(isExportLinkExpired("", NOW)).toBe(true);
  expect(isExportLinkExpired(at(9, 14, 1), NOW)).toBe(false);
});
