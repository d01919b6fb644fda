import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import type { TabKey } from "../../core/screen-key";
import { openScreen } from "../open-screen";
import { useField } from "../root/fields";
import { createRoot, RootProvider, useRoot } from "../root/root";
import { TabPane, useIsOpen } from "./TabPane";

const draw = vi.fn();

function Screen(props: { tab: TabKey; tabActive: boolean; refreshNonce: number }) {
  draw(props.tab, props.tabActive, props.refreshNonce);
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

test("a hidden tab hears once that it was left, and is as it was when it comes back", async () => {
  const root = createRoot();
  const screen = await render(
    <RootProvider value={root}>
      <Tab tab="home" />
      <Tab tab="profile" />
    </RootProvider>,
  );
  const field = screen.getByLabelText("home");
  await field.fill("черновик");
  const drawn = () => draw.mock.calls.filter(([tab]) => tab === "home");

  draw.mockClear();
  openScreen(root, "profile");
  await expect.element(field).not.toBeVisible();
  await vi.waitFor(() => expect(drawn()).toEqual([["home", false, 0]]));

  root.data.set({ refreshNonce: 1 });
  await vi.waitFor(() => expect(draw).toHaveBeenLastCalledWith("profile", true, 1));
  expect(drawn()).toHaveLength(1);

  openScreen(root, "home");
  await expect.element(field).toHaveValue("черновик");
  expect(drawn().at(-1)).toEqual(["home", true, 1]);
});
