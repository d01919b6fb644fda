/*
 * Checks that `useLearningCourse` keeps a course through a failed reload and drops it when the
 * account changes. `isDown` switches the fake network, and `wishes` holds the arguments that each
 * rerender reads.
 */
import { expect, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { invalidateCache } from "../../core/api/cache";
import { fakeNetwork } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import { useLearningCourse } from "./learning";

test("home keeps somebody's course while the line is gone, also under a renewed token", async () => {
  let isDown = false;
  const items = [{ id: "1", slug: "bolshoe-vystuplenie", title: "Большое выступление" }];
  const calls = fakeNetwork(() => (isDown ? 403 : Response.json({ items })));
  const wishes = { token: signIn("learner"), nonce: 0 };
  const { result, rerender } = await renderHook(() =>
    useLearningCourse(wishes.token, true, wishes.nonce),
  );
  await expect.poll(() => result.current?.id).toBe("1");

  isDown = true;
  invalidateCache();
  Object.assign(wishes, { token: signIn("learner"), nonce: 1 });
  await rerender();
  expect(result.current?.id).toBe("1");
  await vi.waitFor(() => expect(calls).toHaveLength(2));
  // The second call has been made, but its failure may not have reached the hook yet; without this
  // pause the last check could pass too early.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(result.current?.id).toBe("1");

  wishes.token = signIn("somebody else");
  await rerender();
  // No waiting here: what is held belongs to another owner, so it's hidden in the same render.
  expect(result.current?.id).toBeUndefined();
});
