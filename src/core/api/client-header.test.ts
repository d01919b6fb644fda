/*
 * Checks how a client names itself in its calls and how it learns that it is too old. The
 * formatter throws at fields that don't fit, while the resolver gives null, so that a call can go
 * out without the header. The notice about an update stays in a store of the module, which is why
 * the answers that must be ignored come first in the last test.
 */
import { expect, test } from "vitest";
import {
  applyClientHeader,
  applyCorrelationId,
  type ClientHeaderFields,
  clientUpgradeRequiredState,
  formatClientHeader,
  getSessionCorrelationId,
  noteClientUpgradeRequired,
  resolveClientHeader,
} from "./client-header";

test.each<[ClientHeaderFields, string]>([
  [{ platform: "web", version: "0.5.170" }, "web/0.5.170"],
  [
    { platform: "android-hybrid", version: "1.4.0", build: 57, bridge: 3, store: "site" },
    "android-hybrid/1.4.0+57 bridge/3 store/site",
  ],
])("%o calls itself %s", (fields, header) => {
  expect(formatClientHeader(fields)).toBe(header);
});

// A number may not begin with a zero, there have to be three of them, and only "android-hybrid"
// may name a store.
test.each<[ClientHeaderFields, string]>([
  [{ platform: "web", version: "1.02.3" }, "INVALID_CLIENT_VERSION"],
  [{ platform: "web", version: "1.2" }, "INVALID_CLIENT_VERSION"],
  [{ platform: "ios-hybrid", version: "1.2.3", store: "play" }, "INVALID_CLIENT_STORE"],
])("%o is refused: %s", (fields, error) => {
  expect(() => formatClientHeader(fields)).toThrow(error);
});

test("a call that names itself keeps its names", async () => {
  const headers = new Headers({ "x-sanvel-client": "mine" });
  await applyClientHeader(headers);
  applyCorrelationId(headers);
  // Headers are walked through in the order of their names, so "x-correlation-id" comes before
  // "x-sanvel-client".
  expect([...headers.values()]).toEqual([getSessionCorrelationId(), "mine"]);
  expect(await resolveClientHeader("0.6.0-beta")).toBeNull();
});

test("a client that is too old learns what to install", async () => {
  const refusal = { error: "CLIENT_UPGRADE_REQUIRED", platform: "windows", minVersion: "2.0.0" };
  // "windows" is not among the known platforms, and the "?" after it is not JSON; neither may
  // throw or set the notice.
  await noteClientUpgradeRequired(Response.json(refusal));
  await noteClientUpgradeRequired(new Response("?"));
  expect(clientUpgradeRequiredState()).toBeNull();

  const response = Response.json({ ...refusal, platform: "ios-hybrid", storeUrl: "" });
  await noteClientUpgradeRequired(response);
  expect(clientUpgradeRequiredState()).toEqual({
    error: "CLIENT_UPGRADE_REQUIRED",
    platform: "ios-hybrid",
    minVersion: "2.0.0",
    storeUrl: null,
  });
  // Whoever throws the error still reads the answer.
  expect(await response.json()).toMatchObject({ error: "CLIENT_UPGRADE_REQUIRED" });
});
