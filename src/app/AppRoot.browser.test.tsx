/*
 * Runs the real `AppEntry` and `AppRoot` with a mocked start and network, to see when a visit goes
 * on and when it ends. Each test gets hold of the root through the mocked `runBoot`, then changes
 * the token or deletes the account, and looks at both the screen and `root.boot`.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { getHost } from "../core/host/host";
import { storeAccessToken } from "../core/session/access-token";
import { clearAccountJustDeleted } from "../core/session/account-deleted";
import { signIn } from "../core/util/testing";
import { AppEntry } from "./AppEntry";
import { runBoot } from "./boot/run-boot";
import { deleteAccountAndLeave } from "./overlays/delete-account";
import type { Root } from "./root/root";
import { runRoots } from "./testing";

vi.mock("./boot/run-boot", () => ({ runBoot: vi.fn() }));

let root: Root;
const answerDeletion = vi.fn<() => Response>();

beforeEach(() => {
  clearAccountJustDeleted();
  // Only the deletion gets an answer. Other requests stay pending for good, so no late answer or
  // failure can change the screen during a test.
  vi.spyOn(window, "fetch").mockImplementation(async (address) =>
    String(address).endsWith("/v1/me/account/delete") ? answerDeletion() : new Promise(() => {}),
  );
  // Signs anna in and goes straight to "ready". A second start would sign her in again, which is
  // why both tests count the calls.
  vi.mocked(runBoot)
    .mockReset()
    .mockImplementation(async (started) => {
      root = started;
      const accessToken = signIn("anna");
      const profile = { id: "anna", status: "active", locale: "ru" };
      root.boot.set({ phase: "ready", session: { accessToken, expiresIn: 60, profile } });
    });
});

const home = { name: /^Добр/ };

test("a renewed token changes nothing on the screen, a lost one ends the visit", async () => {
  const screen = await render(<AppEntry roots={runRoots()} />);
  await expect.element(screen.getByRole("heading", home)).toBeVisible();
  const { session } = root.boot.get();
  const renewed = signIn("anna");
  // Makes sure that the token really differs; otherwise the next checks would prove nothing.
  expect(renewed).not.toBe(session?.accessToken);
  storeAccessToken(renewed);
  // The same object, not merely an equal one: the renewed token isn't written into the boot state.
  expect(root.boot.get().session).toBe(session);
  expect(runBoot).toHaveBeenCalledOnce();

  storeAccessToken(null);
  await expect.element(screen.getByRole("heading", home)).not.toBeInTheDocument();
  expect(root.boot.get()).toMatchObject({ phase: "error", session: null });
});

test("a deleted account stays deleted: nobody is signed in again behind its notice", async () => {
  const screen = await render(<AppEntry roots={runRoots()} />);
  await expect.element(screen.getByRole("heading", home)).toBeVisible();

  // A deletion that the server refuses must reject and leave the member's screen standing.
  answerDeletion.mockReturnValueOnce(new Response(null, { status: 500 }));
  await expect(deleteAccountAndLeave(root)).rejects.toThrow();
  await expect.element(screen.getByRole("heading", home)).toBeVisible();

  answerDeletion.mockReturnValueOnce(Response.json({ deleted: true }));
  await deleteAccountAndLeave(root);
  const close = vi.fn();
  // With the host's `close` replaced, the page stays open after the button and the notice can
  // still be looked for.
  vi.spyOn(getHost(), "close").mockImplementation(close);
  await screen.getByRole("button", { name: "Закрыть" }).click();
  await expect.element(screen.getByRole("heading", { name: "Аккаунт удалён" })).toBeVisible();
  expect(runBoot).toHaveBeenCalledOnce();
});
