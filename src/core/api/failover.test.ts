/*
 * Checks how calls move between origins, with a fake network and a fake clock, so that waits of
 * seconds or hours cost nothing and can be stated exactly. A test opens a page, gives each origin
 * an outcome, sends a call, and then compares its end and the requests that went out. The storage
 * stubs last for a whole test while the modules are loaded anew for each page, so opening a second
 * page shows what was stored and what was just held in memory.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { memoryStorage } from "../util/testing";
import { endOf, fakeNetwork, type Outcome, slowBody } from "./testing";

const PRIMARY = "https://api.sanvel.example";
const PREVIEW = "https://api-preview.example";
const WAY_ROUND = "https://way-round.example/__api";

// The stubs have to stand before a page is opened, because the modules under test are imported
// after them. Fresh storage keeps one test's remembered routes out of the next.
beforeEach(() => {
  vi.useFakeTimers();
  // Two previews are configured, yet the expected lists name just the first: `originCandidates`
  // takes one preview at most.
  vi.stubEnv("VITE_API_PREVIEW_ORIGINS", `${PREVIEW} https://api-old-preview.example`);
  vi.stubEnv("VITE_API_REGIONAL_ORIGINS", WAY_ROUND);
  vi.stubGlobal("localStorage", memoryStorage());
  vi.stubGlobal("sessionStorage", memoryStorage());
});

/** What one load of the page knows of the origins begins and ends with it. */
async function openPage() {
  // Dropping the loaded modules makes the imports below build new ones with empty state, as a
  // reload would. The imports come after it without another reset between them, so the spy sits on
  // the same telemetry module that the failover code calls.
  vi.resetModules();
  const { fetchWithFailover, originCandidates } = await import("./failover");
  const { applySmartRouteSwitch } = await import("./route-memory");
  const reportClientIssue = vi.spyOn(await import("../telemetry/issues"), "reportClientIssue");

  // The defaults describe a call that may be repeated and has no probe; `options` come last and
  // override them. A failed call comes back as a value too, which is why a test can match an
  // error's message the way it matches a status.
  const send = (method: string, options: { mayRepeat?: boolean; probePath?: string } = {}) =>
    endOf(
      fetchWithFailover({
        service: "api",
        primary: PRIMARY,
        path: "/v1/thing",
        init: { method },
        timeoutMs: 25_000,
        mayRepeat: true,
        ...options,
      }),
    );
  const candidates = (hasWebSession = false, isNative = false) =>
    originCandidates("api", PRIMARY, hasWebSession, isNative);
  return { send, candidates, applySmartRouteSwitch, reportClientIssue };
}

/** Each origin's outcomes; health paths are told apart by their end. */
function networkOf(outcomes: Record<string, Outcome | (() => Outcome)>) {
  // The first key that the address starts with decides, so a longer key such as a health path must
  // stand before its bare origin. An address without a key is offline. A function is called anew
  // for each request, which lets an outcome change during a test.
  return fakeNetwork(({ url }) => {
    const [, outcome = "offline"] =
      Object.entries(outcomes).find(([start]) => url.startsWith(start)) ?? [];
    return typeof outcome === "function" ? outcome() : outcome;
  });
}

test("a read asks a second origin when the first stays silent, and remembers who answered", async () => {
  const page = await openPage();
  const calls = networkOf({ [PRIMARY]: "silent", [PREVIEW]: 200 });
  const response = await page.send("GET");

  expect(response).toMatchObject({ status: 200 });
  expect(calls).toMatchObject([
    { url: `${PRIMARY}/v1/thing`, at: 0, isAborted: true },
    { url: `${PREVIEW}/v1/thing`, at: 1200 },
  ]);
  // The answer came from the second origin at 1200 ms, the moment it was asked, so the reported
  // time includes the wait for the silent first one.
  expect(page.reportClientIssue).toHaveBeenCalledExactlyOnceWith({
    source: "api",
    code: "route_switch",
    message: "route api api-preview.example",
    context: {
      route: "api-preview.example",
      from: "api.sanvel.example",
      winner: "fallback",
      winMs: 1200,
      tried: 2,
    },
  });

  // The next start goes there straight away, for four hours.
  expect((await openPage()).candidates()).toEqual([PREVIEW, PRIMARY]);
  // Moves the clock without running timers. Exactly four hours is already too old: the primary
  // leads again.
  vi.setSystemTime(Date.now() + 4 * 3_600_000);
  expect((await openPage()).candidates()).toEqual([PRIMARY, PREVIEW]);
});

// Each `sent` entry is the time in milliseconds and the address, in order. In the second case a
// 500 from the health path still counts as a sign of life, so the call itself goes out once, to
// the preview. In the last case the primary passes the first check, then leaves the probes of 0
// and 5000 ms unanswered; at 10000 ms it is given up and the preview is asked.
test.each<{
  what: string;
  send: ["GET" | "POST", { mayRepeat?: boolean; probePath?: string }?];
  outcomes: Record<string, Outcome>;
  sent: string[];
  end: object;
}>([
  {
    what: "a gateway's failure stands only when the other origin has nothing better",
    send: ["GET"],
    outcomes: { [PRIMARY]: 502, [PREVIEW]: "offline" },
    sent: [`0 ${PRIMARY}/v1/thing`, `0 ${PREVIEW}/v1/thing`],
    end: { status: 502 },
  },
  {
    what: "what must not arrive twice goes where somebody is alive",
    send: ["POST", { mayRepeat: false }],
    outcomes: { [PRIMARY]: "silent", [`${PREVIEW}/live`]: 500, [PREVIEW]: 200 },
    sent: [`0 ${PRIMARY}/live`, `1200 ${PREVIEW}/live`, `1200 ${PREVIEW}/v1/thing`],
    end: { status: 200 },
  },
  {
    what: "where nobody seems to be alive, the first origin has to do",
    send: ["POST", { mayRepeat: false }],
    outcomes: {},
    sent: [`0 ${PRIMARY}/live`, `0 ${PREVIEW}/live`, `0 ${PRIMARY}/v1/thing`],
    end: { message: "Failed to fetch" },
  },
  {
    what: "a slow answer is waited for until the server behind it is dead",
    send: ["POST", { probePath: "/health" }],
    outcomes: {
      [`${PRIMARY}/live`]: 200,
      [`${PRIMARY}/health`]: "silent",
      [PRIMARY]: "silent",
      [PREVIEW]: 200,
    },
    sent: [
      `0 ${PRIMARY}/live`,
      `0 ${PRIMARY}/health`,
      `0 ${PRIMARY}/v1/thing`,
      `5000 ${PRIMARY}/health`,
      `10000 ${PREVIEW}/health`,
      `10000 ${PREVIEW}/v1/thing`,
    ],
    end: { status: 200 },
  },
])("$what", async ({ send, outcomes, sent, end }) => {
  const page = await openPage();
  const calls = networkOf(outcomes);

  expect(await page.send(...send)).toMatchObject(end);
  expect(calls.map(({ at, url }) => `${at} ${url}`)).toEqual(sent);
  // Whatever the outcome, no hedge, timeout or probe timer may outlive the call.
  expect(vi.getTimerCount()).toBe(0);
});

test("an answer that stops halfway is fetched elsewhere", async () => {
  const page = await openPage();
  // A function, since a body can be read just once. The pieces come 1000 ms apart, inside the 1200
  // ms hedge, and the last one arrives at 3000 ms: 3000 + 1200 gives the 4200 expected below.
  const halfway = () => slowBody(["half", "an", "answer"], 1000, { isEndless: true });
  const calls = networkOf({ [PRIMARY]: halfway, [PREVIEW]: 200 });
  await page.send("GET");

  // Each piece that arrives puts the second origin off.
  expect(calls).toMatchObject([{ at: 0 }, { at: 4200, url: `${PREVIEW}/v1/thing` }]);
});

test("once in ten minutes the primary gets another chance", async () => {
  const page = await openPage();
  let primary: Outcome = "offline";
  const calls = networkOf({ [PRIMARY]: () => primary, [PREVIEW]: 200 });
  // Emptying the array in place keeps it the one the fake network writes to, so each result holds
  // the requests of a single send.
  const laterSends = async (minutes: number) => {
    calls.length = 0;
    vi.setSystemTime(Date.now() + minutes * 60_000);
    await page.send("GET");
    return calls.map(({ url }) => url);
  };

  await page.send("GET");
  // Nine minutes after the failure the primary is left alone; at ten its health path is asked,
  // after the call was answered. That check fails and starts the wait again, so the eleventh
  // minute brings none.
  expect(await laterSends(9)).toEqual([`${PREVIEW}/v1/thing`]);
  expect(await laterSends(1)).toEqual([`${PREVIEW}/v1/thing`, `${PRIMARY}/live`]);
  expect(await laterSends(1)).toEqual([`${PREVIEW}/v1/thing`]);
  primary = 200;
  // The successful check comes too late for this call, which the preview has answered; the next
  // one goes to the primary.
  expect(await laterSends(10)).toEqual([`${PREVIEW}/v1/thing`, `${PRIMARY}/live`]);
  expect(await laterSends(0)).toEqual([`${PRIMARY}/v1/thing`]);
});

test("a page in the background blames no origin", async () => {
  const page = await openPage();
  networkOf({});
  // One object plays both document and window; being an `EventTarget`, it accepts listeners.
  const hiddenPage = Object.assign(new EventTarget(), { hidden: true });
  for (const name of ["document", "window"]) vi.stubGlobal(name, hiddenPage);
  for (const name of ["requestAnimationFrame", "cancelAnimationFrame"])
    vi.stubGlobal(name, vi.fn());
  await page.send("POST");

  expect(page.reportClientIssue).not.toHaveBeenCalled();
  expect(page.candidates()).toEqual([PRIMARY, PREVIEW]);
});

test("the server names further origins, within the product's domain, or ends the search", async () => {
  const named = ["one", "two", "three", "four", "five"].map(
    (name) => `https://${name}.sanvel.example`,
  );
  // Refused in turn for the scheme, the trailing slash, and a domain that merely begins like the
  // product's. The address with a port and the number 7 are passed over as well.
  const strange = [
    "http://a.sanvel.example",
    "https://a.sanvel.example/",
    "https://sanvel.example.org",
  ];
  const withPort = "https://a.sanvel.example:8443";
  const page = await openPage();

  page.applySmartRouteSwitch(true, { api: [...strange, withPort, 7, ...named], coach: "none" });
  // Five valid names are sent and four are kept, in the order given, between the primary and the
  // preview.
  const known = [PRIMARY, ...named.slice(0, 4)];
  expect(page.candidates()).toEqual([...known, PREVIEW]);
  expect(page.candidates(false, true)).toEqual([...known, PREVIEW, WAY_ROUND]);
  // A web session keeps to the product's domain, so the preview and the regional origin drop out
  // even when the native flag is set.
  expect(page.candidates(true, true)).toEqual(known);

  // An undefined switch leaves the known origins as they were, and a reopened page still has them;
  // `false` leaves the primary alone, now and after reopening.
  page.applySmartRouteSwitch(undefined, {});
  expect((await openPage()).candidates()).toEqual([...known, PREVIEW]);
  page.applySmartRouteSwitch(false, {});
  expect(page.candidates()).toEqual([PRIMARY]);
  expect((await openPage()).candidates()).toEqual([PRIMARY]);
});
