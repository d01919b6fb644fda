/*
 * Checks what sets off the action given to `useWhenOnline`: the online event and a recovered
 * sign-in do, a renewed token alone does not.
 */
import { expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { noteSignInLapsed, noteSignInWorks } from "../session/sign-in-lapse";
import { signIn } from "./testing";
import { useWhenOnline } from "./use-when-online";

test("what waits goes with the line, or with a sign-in that had lapsed, not with every new token", async () => {
  const act = vi.fn();
  signIn("anna");
  const first = await renderHook(() => useWhenOnline(true, act));
  signIn("anna");
  expect(act).not.toHaveBeenCalled();
  window.dispatchEvent(new Event("online"));
  expect(act).toHaveBeenCalledOnce();
  await first.unmount();

  // Noted before the render: the hook listens for a returning sign-in only if its effect finds one
  // lapsed.
  noteSignInLapsed();
  await renderHook(() => useWhenOnline(true, act));
  signIn("anna");
  expect(act).toHaveBeenCalledOnce();
  noteSignInWorks();
  expect(act).toHaveBeenCalledTimes(2);
});
