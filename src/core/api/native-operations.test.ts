/*
 * Pins down which web operations have a native path, which are refused, and what guests may ask
 * for. The tables hold one operation per row as method and path. Rows that are refused are mostly
 * near misses of listed ones, so loosening a pattern by one character or one query shows up here.
 * The Android case goes through the host modules, because its extra operations depend on a switch
 * that is set at run time.
 */
import { expect, test, vi } from "vitest";
import { loadNativeShellInfo } from "../host/shell-info";
import { setAndroidSiteParity } from "../host/shell-switches";
import * as issues from "../telemetry/issues";
import {
  guestRequestListed,
  nativeOperationPath,
  supportsNativeOperation,
} from "./native-operations";

/**
 * Upper and lower case are mixed on purpose of the pattern, which takes hexadecimal digits in
 * either.
 */
const ID = "3f1f4a52-8F5E-4c39-9d4e-000000000001";
const LESSON = `/v1/courses/${ID}/lessons`;

// Covers each way to a native path: the plain prefix, renamed operations, those that keep their
// path, and the shared content. A query is carried over, but a bare question mark is dropped.
// Lesson ids stay encoded in the result.
test.each([
  ["GET /v1/me/stats?x=1", "/v1/native/me/stats?x=1"],
  ["get /v1/me/stats?", "/v1/native/me/stats"],
  ["GET /v2/duels", "/v2/native/duels"],
  ["GET /v1/me/visit-streak", "/v1/native/home"],
  ["POST /v1/me/link-claim", "/v1/native/auth/claim"],
  ["GET /v1/legal?documentType=x", "/v1/legal?documentType=x"],
  ["DELETE /v1/native/push/devices", "/v1/native/push/devices"],
  ["GET /v1/duels/games", "/v1/native/duels/games"],
  [`GET /v2/duels/${ID}`, `/v2/native/duels/${ID}`],
  [
    "POST /v1/me/trainer-levels/speech/ceremony/ack",
    "/v1/native/me/trainer-levels/speech/ceremony/ack",
  ],
  ["GET /v1/knowledge/items", "/v1/native/shared/knowledge/items"],
  ["GET /v1/knowledge/items?type=tongue_twister", "/v1/native/shared/knowledge/tongue-twisters"],
  [
    `GET /v1/knowledge/items/${ID}/pdf?disposition=inline`,
    `/v1/native/shared/knowledge/items/${ID}/pdf?disposition=inline`,
  ],
  ["GET /v1/courses", "/v1/native/shared/courses"],
  [
    `POST ${LESSON}/%D1%83рок%201/progress`,
    `/v1/native/shared/courses/${ID}/lessons/%D1%83рок%201/progress`,
  ],
])("%s is served under %s", (operation, nativePath) => {
  const [method = "", path = ""] = operation.split(" ");
  expect(nativeOperationPath(path, method)).toBe(nativePath);
  expect(supportsNativeOperation(path, method)).toBe(true);
});

// Some rows differ by method, a stray query, a fragment or a trailing slash. The lesson rows fail
// after decoding: `%2Fetc` holds a slash, `%2E%2E` is a parent folder, `%20one` begins with a
// space, `%E0%A4%A` is a broken escape, and 257 characters are one too many.
test.each([
  "GET /v1/me/program",
  "POST /v1/me/stats",
  "GET /v1/me/stats#top",
  `GET /v1/duels/${ID}?x=1`,
  `GET /v1/duels/${ID}0`,
  "GET /v1/me/trainer-levels/speech/ceremony/ack",
  "GET /v1/me/trainer-levels/impromptu",
  "GET /v1/knowledge/items?",
  "GET /v1/knowledge/items?type=article",
  `GET /v1/knowledge/items/${ID}/pdf-download-url?disposition=inline`,
  `GET /v1/knowledge/items/${ID}/progress`,
  "GET /v1/courses?page=2",
  `POST /v1/courses/${ID}`,
  `GET /v1/courses/${ID}/`,
  `GET ${LESSON}/%2Fetc/media`,
  `GET ${LESSON}/../media`,
  `GET ${LESSON}/%2E%2E/media`,
  `GET ${LESSON}/%20one/media`,
  `GET ${LESSON}/%E0%A4%A/media`,
  `GET ${LESSON}/${"a".repeat(257)}/media`,
])("the phone apps lack %s", (operation) => {
  const reportError = vi.spyOn(issues, "reportError");
  const [method = "", path = ""] = operation.split(" ");
  // Asking whether an operation exists must stay silent, since a missing one is a normal answer
  // here; fetching its path throws and reports once.
  expect(supportsNativeOperation(path, method)).toBe(false);
  expect(reportError).not.toHaveBeenCalled();

  expect(() => nativeOperationPath(path, method)).toThrow("Раздел пока недоступен в этой версии");
  expect(reportError).toHaveBeenCalledOnce();
});

test("the Android app from the site has what the browser has", async () => {
  const info = {
    platform: "android",
    bridgeVersion: 3,
    appVersion: "2.4.0",
    build: "310",
    osVersion: "15",
    store: "site",
    capabilities: {},
  };
  vi.stubGlobal("window", {
    phoneShell: {
      isNativePlatform: () => true,
      getPlatform: () => "android",
      Plugins: { SanvelNativeShell: { info: async () => info } },
    },
  });
  await loadNativeShellInfo();
  const day = "/v1/me/program/days/12/steps/3/complete";
  // The shell's info alone doesn't open these operations; the switch set below does.
  expect(supportsNativeOperation(day, "POST")).toBe(false);

  setAndroidSiteParity(true);
  // `slice(3)` cuts off `/v1`, which leaves `/me/program/days/12/steps/3/complete` to follow the
  // site prefix.
  expect(nativeOperationPath(day, "POST")).toBe(`/v1/native/site${day.slice(3)}`);
  expect(nativeOperationPath("/v1/me/theme", "PUT")).toBe("/v1/native/site/me/theme");
  expect(supportsNativeOperation("/v1/me/theme?x=1", "PUT")).toBe(false);
  // A day has one or two digits, so 123 matches no pattern.
  expect(supportsNativeOperation(day.replace("12", "123"), "POST")).toBe(false);
});

// Method case and query are ignored, while a placeholder covers a single segment: `abc` passes and
// `abc/extra` doesn't.
test.each([
  ["api", "get", "/v1/native/me?fields=x", true],
  ["api", "GET", "/v1/native/me/stats", false],
  ["coach", "GET", "/v1/speech/sessions/abc", true],
  ["coach", "GET", "/v1/speech/sessions/by-client/abc", true],
  ["coach", "GET", "/v1/speech/sessions/abc/extra", false],
  ["coach", "POST", "/v1/speech/session/start", false],
] as const)("a guest may ask %s for %s %s: %s", (service, method, path, isAllowed) => {
  expect(guestRequestListed(service, method, path)).toBe(isAllowed);
});
