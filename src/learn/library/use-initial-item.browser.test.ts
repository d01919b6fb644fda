/*
 * Runs the link hook in a browser against a fake network and a hand-made library. A helper follows
 * one link and returns spies together with a way to simulate the next answer of the list. The
 * tests cover a material found at once, a tongue twister found on the server, and one that never
 * turns up.
 */
import { afterEach, expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { fakeNetwork } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import { useInitialItem } from "./use-initial-item";
import type { Library } from "./use-library";

afterEach(() => vi.useRealTimers());

const HERE = { id: "here", title: "Пауза" };
const TWISTER = { id: "twister", title: "Шла Саша", type: "tongue_twister" };

/**
 * Gives each followed link a sign-in of its own.
 */
let people = 0;

async function followLink(initialItemId: string) {
  people += 1;
  const accessToken = signIn(`guest ${people}`);
  // Every request gets just the tongue twister, so the id "gone" is found nowhere.
  fakeNetwork(() => Response.json({ items: [TWISTER] }));
  const [onFound, onTongueTwister, reload] = [vi.fn(), vi.fn(), vi.fn()];
  let answers = 1;
  const items = [HERE];
  const library = () =>
    ({ items, isLoading: false, loadError: null, answers, reload }) as unknown as Library;
  const link = { accessToken, initialItemId, initialItemNonce: 1, onFound, onTongueTwister };
  const hook = await renderHook(() => useInitialItem({ ...link, library: library() }));
  /** The list comes again, or fails to. */
  const answer = async () => {
    // The raised count is read on the rerender and makes the hook look again.
    answers += 1;
    await hook.rerender();
  };
  return { hook, items, answer, onFound, onTongueTwister, reload };
}

test("a link opens its material once, and that of a tongue twister its deck", async () => {
  const { answer, onFound } = await followLink("here");
  // A second answer must not open the material again.
  await answer();
  expect(onFound).toHaveBeenCalledExactlyOnceWith(HERE);

  const deck = await followLink("twister");
  await vi.waitFor(() => expect(deck.onTongueTwister).toHaveBeenCalledExactlyOnceWith("twister"));
  expect(deck.reload).not.toHaveBeenCalled();
});

test("a material that isn't there is asked for four times, whatever comes of it", async () => {
  vi.useFakeTimers();
  const { hook, answer, reload } = await followLink("gone");
  // Looks 50 ms before and 50 ms after each delay, so the reload must fall in between. The
  // rerender then starts the next look.
  for (const [index, delayMs] of [400, 800, 1500, 2500].entries()) {
    await vi.advanceTimersByTimeAsync(delayMs - 50);
    expect(reload).toHaveBeenCalledTimes(index);
    await vi.advanceTimersByTimeAsync(100);
    expect(reload).toHaveBeenCalledTimes(index + 1);
    expect(hook.result.current.isMissing).toBe(false);
    await answer();
  }
  // The fifth look finds no delay left and reports the material as missing.
  await vi.advanceTimersByTimeAsync(100);
  expect(hook.result.current.isMissing).toBe(true);
});
