/*
 * Counts how often `AppEntry` mounts its root while accounts come and go. The mocked `AppRoot`
 * takes the next number on mounting and shows it, so a changed number means that the app was made
 * anew.
 */
import { useState } from "react";
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { clearCurrentSession } from "../core/session/scope";
import { signIn } from "../core/util/testing";
import { AppEntry } from "./AppEntry";
import { runRoots } from "./testing";

let mounts = 0;

vi.mock("./boot/run-boot", () => ({ runBoot: vi.fn() }));
vi.mock("./AppRoot", () => ({
  AppRoot: function CountedRoot() {
    // The number is taken in the initializer, so drawing the same root again keeps it.
    const [id] = useState(() => (mounts += 1));
    return <p>Корень {id}</p>;
  },
}));

beforeEach(() => {
  mounts = 0;
  clearCurrentSession();
});

test("the app begins anew for another account, and for nothing else", async () => {
  const screen = await render(<AppEntry roots={runRoots()} />);
  signIn("anna");
  signIn("anna");
  await expect.element(screen.getByText("Корень 1")).toBeVisible();
  signIn("boris");
  await expect.element(screen.getByText("Корень 2")).toBeVisible();
  clearCurrentSession();
  await expect.element(screen.getByText("Корень 3")).toBeVisible();
  // Root 3 began with nobody signed in, so anna takes it over.
  signIn("anna");
  await expect.element(screen.getByText("Корень 3")).toBeVisible();
});
