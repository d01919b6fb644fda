/*
 * Mounts the hook in a small root with a real toast host, to see what a person reads and which
 * bundles the root receives. The plugged-in notice and the waiting bundle live in modules, not in
 * the component, so they outlast a mount; the second test relies on this.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import type { BootstrapBundle } from "../../api/start/bootstrap";
import { ToastHost } from "../toast/ToastHost";
import { mergeIdentityProfile, publishResumeBundle } from "./resume-bundle";
import { plugInPageStartNotice, useWarmResume } from "./use-warm-resume";

interface RootProps {
  isReady: boolean;
  accountId: string;
  onBundle?: (bundle: BootstrapBundle) => void;
}

function Root({ isReady, accountId, onBundle = () => {} }: RootProps) {
  useWarmResume(isReady, accountId, onBundle);
  return <ToastHost />;
}

/**
 * Only the identity of the object is compared later, so one field and a cast are enough.
 */
const bundle = (name: string) => ({ profile: { firstName: name } }) as unknown as BootstrapBundle;

test("who comes back hears that a recording was cut, once the app is ready", async () => {
  const notePageInteractive = vi.fn(() => "Запись прервалась");
  plugInPageStartNotice(async () => ({ notePageInteractive }));
  // While the root isn't ready the effect returns early, and the notice isn't even asked for.
  const screen = await render(<Root isReady={false} accountId="anna" />);
  expect(notePageInteractive).not.toHaveBeenCalled();

  await screen.rerender(<Root isReady accountId="anna" />);
  await expect.element(screen.getByText("Запись прервалась").first()).toBeVisible();
  expect(notePageInteractive).toHaveBeenCalledExactlyOnceWith(false, expect.any(Function));
});

test("a fresh bundle reaches the account it belongs to, also when it was early", async () => {
  const onBundle = vi.fn();
  // Nobody listens yet, so this bundle waits. Anna's mount takes it out and drops it, as it
  // belongs to another account.
  publishResumeBundle(bundle("Борис"), "boris");
  const screen = await render(<Root isReady accountId="anna" onBundle={onBundle} />);
  expect(onBundle).not.toHaveBeenCalled();
  // Without this the receiver would stay, and the next bundle would be delivered directly instead
  // of waiting.
  await screen.unmount();

  const early = bundle("Анна");
  publishResumeBundle(early, "anna");
  await render(<Root isReady accountId="anna" onBundle={onBundle} />);
  const later = bundle("Анна К.");
  publishResumeBundle(later, "anna");
  publishResumeBundle(bundle("Борис"), "boris");
  expect(onBundle.mock.calls).toEqual([[early], [later]]);
});

test("a profile that says nothing new changes nothing", () => {
  const state = { profile: { id: "7", name: "Анна" }, screen: "home" };
  // Identity matters here, not equality: the same object lets React skip a new drawing.
  expect(mergeIdentityProfile(state, { id: "7", name: "Анна" })).toBe(state);
  expect(mergeIdentityProfile(state, { id: "8", name: "Борис" })).toBe(state);
  expect(mergeIdentityProfile(state, null)).toBe(state);
  expect(mergeIdentityProfile(state, { id: "7", name: "Анна К." })).toEqual({
    profile: { id: "7", name: "Анна К." },
    screen: "home",
  });
});
