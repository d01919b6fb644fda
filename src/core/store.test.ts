/*
 * Checks who is told of a change: listeners of a store, and those who wait for another account.
 * The second test is one sequence, in which each step builds on the session before it.
 */
import { expect, test, vi } from "vitest";
import { clearCurrentSession } from "./session/scope";
import { createStore, onAccountChange } from "./store";
import { signIn } from "./util/testing";

test("a store tells only those who still listen, and only of something new", () => {
  const store = createStore("a");
  const [stays, leaves] = [vi.fn(), vi.fn()];
  store.subscribe(stays);
  const leave = store.subscribe(leaves);

  // Equal to the value held, so nobody is told.
  store.set("a");
  leave();
  store.set("b");

  expect(store.get()).toBe("b");
  expect(stays).toHaveBeenCalledOnce();
  expect(leaves).not.toHaveBeenCalled();
});

test("what belongs to an account goes when it does, not before its first sign-in", () => {
  const reset = vi.fn();
  onAccountChange(reset);

  clearCurrentSession(true, "entry.cancel");
  signIn("anna");
  // The same account again counts as no change.
  signIn("anna");
  expect(reset).not.toHaveBeenCalled();

  signIn("boris");
  expect(reset).toHaveBeenCalledTimes(1);
  clearCurrentSession();
  expect(reset).toHaveBeenCalledTimes(2);
});
