/*
 * Checks in a browser when a tab pane lets its children draw and load. The first two tests read
 * the calls of one shared mock, which Screen makes on each render, so they show what passed the
 * gate; the third counts effect runs instead. Each test has its own root and moves it through
 * openScreen or the stores.
 */
import { useEffect } from "react";
import { flushSync } from "react-dom";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { notifyPracticeSaved } from "../../core/api/cache";
import { notingWhyItFails } from "../../core/api/server-busy";
import { useNews } from "../../core/news";
import type { TabKey } from "../../core/screen-key";
import { slowAnswer } from "../../core/util/testing";
import { openScreen } from "../navigation/open-screen";
import { useField } from "../root/fields";
import { createRoot, RootProvider, useRoot } from "../root/root";
import { TabPane, useIsOpen } from "./TabPane";

const draw = vi.fn();

function Screen(props: { tab: TabKey; tabActive: boolean; refreshNonce: number }) {
  // Called during render and not in an effect, so a pass that changes nothing on the page is
  // counted as well.
  draw(props.tab, props.tabActive, props.refreshNonce);
  // The input is uncontrolled: its text lives in the DOM element and would be lost if the pane
  // were mounted anew.
  return <input aria-label={props.tab} />;
}

function Tab({ tab }: { tab: TabKey }) {
  const refreshNonce = useField(useRoot().data, "refreshNonce");
  return (
    <TabPane tab={tab}>
      <Screen tab={tab} tabActive={useIsOpen(tab)} refreshNonce={refreshNonce} />
    </TabPane>
  );
}

// mockClear returns the mock, which is a function, and vitest runs a function returned from
// beforeEach as a cleanup. The void prevents that stray call.
beforeEach(() => void draw.mockClear());

async function showHome() {
  const root = createRoot();
  const screen = await render(
    <RootProvider value={root}>
      <Tab tab="home" />
      <Tab tab="profile" />
    </RootProvider>,
  );
  const drawn = () => draw.mock.calls.filter(([tab]) => tab === "home");
  return { root, drawn, field: screen.getByLabelText("home") };
}

test("a hidden tab hears once that it was left, and is as it was when it comes back", async () => {
  const { root, drawn, field } = await showHome();
  await field.fill("черновик");

  draw.mockClear();
  openScreen(root, "profile");
  await expect.element(field).not.toBeVisible();
  await vi.waitFor(() => expect(drawn()).toEqual([["home", false, 0]]));

  root.data.set({ refreshNonce: 1 });
  // Profile drawn with nonce 1 proves that the change has gone through, so home still having a
  // single call means it was held back and not merely late.
  await vi.waitFor(() => expect(draw).toHaveBeenLastCalledWith("profile", true, 1));
  expect(drawn()).toHaveLength(1);

  openScreen(root, "home");
  await expect.element(field).toHaveValue("черновик");
  await vi.waitFor(() => expect(drawn().at(-1)).toEqual(["home", true, 1]));
});

test("a tab that comes back is shown first and drawn after that, unless it opens on something else", async () => {
  const { root, drawn, field } = await showHome();
  const leave = async () => {
    // flushSync draws the urgent pass at once, while the deferred screen value follows later. That
    // gap is what this test looks into.
    flushSync(() => root.screen.set({ screen: "profile" }));
    await vi.waitFor(() => expect(drawn().at(-1)).toEqual(["home", false, 0]));
    draw.mockClear();
  };

  await leave();
  flushSync(() => root.screen.set({ screen: "home" }));
  expect(field.element()).toBeVisible();
  // The pane is visible already, but the deferred value still says "profile", so the gate isn't
  // settled and holds the draw back.
  expect(drawn()).toEqual([]);
  await vi.waitFor(() => expect(drawn()).toEqual([["home", true, 0]]));

  await leave();
  flushSync(() => {
    // Changing the opening store gives the gate a different wish, which lets the draw through in
    // the same synchronous pass.
    root.opening.set({ courseSlug: "golos" });
    root.screen.set({ screen: "home" });
  });
  expect(drawn()).toEqual([["home", true, 0]]);
});

function Figure({ load }: { load: () => void }) {
  const news = useNews();
  // biome-ignore lint/correctness/useExhaustiveDependencies: news are the reason to load
  useEffect(load, [news]);
  return null;
}

test("after a practice a hidden tab loads once, when the open one has its answers, or when it is opened", async () => {
  // Only intervals are faked; timeouts keep running in real time.
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] });
  onTestFinished(() => void vi.useRealTimers());
  const loads: TabKey[] = [];
  const root = createRoot();
  const { unmount } = await render(
    <RootProvider value={root}>
      {(["home", "profile"] as const).map((tab) => (
        <TabPane key={tab} tab={tab}>
          <Figure load={() => void loads.push(tab)} />
        </TabPane>
      ))}
    </RootProvider>,
  );
  // splice(0) returns the list and empties it, so each check sees just the loads since the one
  // before. The call below throws away those of the first mount.
  const listLoads = () => loads.splice(0);
  listLoads();

  const slow = slowAnswer<Response>();
  // Stands for a request of the open tab that has no answer yet. While it is pending, the hidden
  // tab doesn't load even after ten seconds.
  const call = notingWhyItFails(slow.answer);
  // Home loads for each of the two notices, yet profile owes only one load for both.
  for (const _ of ["its round", "its analysis"]) {
    notifyPracticeSaved();
    await vi.waitFor(() => expect(listLoads()).toEqual(["home"]));
  }
  await vi.advanceTimersByTimeAsync(10_000);
  expect(listLoads()).toEqual([]);
  slow.give(new Response());
  await call;
  // A page in the background holds the load back too: profile gets its turn once document.hidden
  // is false again.
  const hidden = vi.spyOn(document, "hidden", "get").mockReturnValue(true);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(listLoads()).toEqual([]);
  hidden.mockReturnValue(false);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(listLoads()).toEqual(["profile"]);

  notifyPracticeSaved();
  await vi.waitFor(() => expect(listLoads()).toEqual(["home"]));
  openScreen(root, "profile");
  await vi.waitFor(() => expect(listLoads()).toEqual(["profile"]));
  await vi.advanceTimersByTimeAsync(10_000);
  // Opening the tab has used up its waiting news, so the interval brings no second load.
  expect(listLoads()).toEqual([]);
  await unmount();
});
