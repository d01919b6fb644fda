/*
 * Drives the stale-build controller with a made-up page, so that rules about minutes are tested
 * without waiting for them. `openPage` sets the usual scene, an old build against a newer server,
 * and each test replaces what it needs. Much depends on `wait`: one that never ends holds the
 * controller in the middle of a reload, one that ends at once takes it past the reload to
 * "failed".
 */
import { expect, test, vi } from "vitest";
import { memoryStorage, slowAnswer } from "../../core/util/testing";
import {
  createStaleBuildController,
  RELOADED_AT_KEY,
  type StaleBuildEnvironment,
} from "./stale-build";

const NOW = 1_000_000_000;
/**
 * Upper case and a missing pair of quotes are still valid HTML; the entry must be found however
 * the server spells its tag.
 */
const pageOf = (entry: string) => `<head><SCRIPT src="${entry}" TYPE=module></SCRIPT></head>`;

const failureOf = (chunk: string) =>
  new Error(`Failed to fetch dynamically imported module: /assets/${chunk}-a1b2c3d4.js`);

/** A page that began with "/assets/index-old.js"; the server has a newer one unless told otherwise. */
function openPage(more: Partial<StaleBuildEnvironment> = {}) {
  const page = {
    now: () => NOW,
    online: () => true,
    // Read only when the controller asks, by which time the constant below is set. A test may pass
    // its own storage instead.
    storage: () => storage,
    reload: vi.fn(),
    isInUse: () => false,
    currentEntry: () => "/assets/index-old.js",
    fetchIndex: vi.fn(async () => pageOf("/assets/index-new.js")),
    report: vi.fn(async () => {}),
    wait: () => new Promise<void>(() => {}),
    snapshot: () => ({ kind: "chunk" }),
    preferNext: vi.fn(),
    ...more,
  };
  const storage = memoryStorage();
  return { page, storage, recovery: createStaleBuildController(page) };
}

test("after a new build the page loads itself anew, once for all screens that failed", async () => {
  const { page, storage, recovery } = openPage();
  // The second "Home" finds its name already seen and a check running, so it returns at once:
  // three reports, one fetch.
  for (const chunk of ["Home", "Courses", "Profile", "Home"])
    void recovery.onFailure(failureOf(chunk));
  // Set before the first await, so it can be read without waiting.
  expect(recovery.getState()).toBe("checking");

  await vi.waitFor(() => expect(page.reload).toHaveBeenCalledOnce());
  expect(recovery.getState()).toBe("reloading");
  expect(page.fetchIndex).toHaveBeenCalledOnce();
  expect(vi.mocked(page.report).mock.calls).toEqual(
    ["Home", "Courses", "Profile"].map((chunk) => [
      { chunk, stale: true, context: { kind: "chunk" } },
    ]),
  );
  expect(storage.getItem(RELOADED_AT_KEY)).toBe(String(NOW));
});

test("the page doesn't reload twice within a minute, nor where it can't remember that it did", async () => {
  // The first storage holds a reload 30 seconds old, within the 60 that must lie between two. With
  // null, the time just written can't be read back, and that forbids a reload as well.
  for (const storage of [memoryStorage({ [RELOADED_AT_KEY]: String(NOW - 30_000) }), null]) {
    const { page, recovery } = openPage({ storage: () => storage, wait: async () => {} });
    await recovery.onFailure(failureOf("Home"));
    expect(recovery.getState()).toBe("failed");
    expect(page.reload).not.toHaveBeenCalled();
  }
});

test("a reload that changes nothing ends as a failure", async () => {
  // The limit for a reload passes at once while the page still runs, which is how the controller
  // knows that the reload did nothing.
  const { page, recovery } = openPage({ wait: async () => {} });
  await recovery.onFailure(failureOf("Home"));
  expect(page.reload).toHaveBeenCalledOnce();
  expect(recovery.getState()).toBe("failed");
});

test("with the newest build running, another server is asked for the code", async () => {
  // The leading "./" or "/" is cut off before comparing, so this is the same entry as
  // "/assets/index-old.js" and the build counts as current.
  const { page, recovery } = openPage({ fetchIndex: async () => pageOf("./assets/index-old.js") });
  await recovery.onFailure(failureOf("Home"));
  expect(recovery.getState()).toBe("failed");
  expect(page.preferNext).toHaveBeenCalledOnce();
  expect(page.report).toHaveBeenCalledWith(expect.objectContaining({ stale: false }));
  expect(page.reload).not.toHaveBeenCalled();
});

test("a build that the server refuses is loaded anew once, and not while somebody records", async () => {
  let isInUse = true;
  // The third look ends the recording. The loop then stops, and the second `onOutdated` has long
  // returned because the first was still under way.
  const wait = vi.fn(async () => {
    if (wait.mock.calls.length === 3) isInUse = false;
  });
  const { page, recovery } = openPage({ isInUse: () => isInUse, wait });
  vi.mocked(page.reload).mockImplementation(() => expect(isInUse).toBe(false));
  await Promise.all([recovery.onOutdated(), recovery.onOutdated()]);
  expect(page.reload).toHaveBeenCalledOnce();

  const newest = openPage({ fetchIndex: async () => pageOf("/assets/index-old.js") });
  await newest.recovery.onOutdated();
  expect(newest.page.reload).not.toHaveBeenCalled();
});

test("code that is gone doesn't reload a page in which somebody writes, until they are done", async () => {
  let isInUse = true;
  // The time limit of the failure report goes through this same mock, so it is counted among the
  // five calls.
  const wait = vi.fn(async () => {
    if (wait.mock.calls.length === 5) isInUse = false;
  });
  const { page, recovery } = openPage({ isInUse: () => isInUse, wait });
  vi.mocked(page.reload).mockImplementation(() => expect(isInUse).toBe(false));
  await recovery.onFailure(failureOf("Home"));
  // The reload that waits for the writer runs beside this failure and doesn't touch the state.
  expect(recovery.getState()).toBe("failed");
  await vi.waitFor(() => expect(page.reload).toHaveBeenCalledOnce());
});

test("without a network the page stays as it is", async () => {
  // `wait` never ends here, so `onFailure` can finish only when the report does; "failed" must be
  // there before that.
  const { answer, give } = slowAnswer<void>();
  const { page, recovery } = openPage({ online: () => false, report: vi.fn(() => answer) });
  const handled = recovery.onFailure(failureOf("Home"));
  expect(recovery.getState()).toBe("failed");
  give();
  await handled;
  expect(page.report).toHaveBeenCalledWith(expect.objectContaining({ stale: null }));
  expect(page.fetchIndex).not.toHaveBeenCalled();
  expect(page.reload).not.toHaveBeenCalled();
});
