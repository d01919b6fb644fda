/*
 * Presses the button in a browser and reaches its audio element through the contexts of the `play`
 * spy, as the element is never put into the page.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { recording } from "../../dev/results/analyses";
import { ListenMomentButton } from "./ListenMomentButton";

test("plays its moment from the start each time, and stops at a press or when it is over", async () => {
  const play = vi.spyOn(HTMLMediaElement.prototype, "play");
  const player = () => play.mock.contexts[0] as HTMLAudioElement;
  const screen = await render(
    <ListenMomentButton recording={recording()} moment={{ startSec: 12, endSec: 12.6 }} />,
  );
  const button = screen.getByRole("button", { name: "Послушать этот момент, 0:12" });
  await expect.element(button).toHaveTextContent("0:12 — послушать этот момент");

  await button.click();
  // Both ends read 0:12, because 12.6 is shown in whole seconds.
  await expect.element(button).toHaveTextContent("0:12–0:12");
  await vi.waitFor(() => expect(player().currentTime).toBeGreaterThanOrEqual(12));
  await button.click();
  await expect.element(button).toHaveAttribute("aria-pressed", "false");

  await button.click();
  await expect.element(button).toHaveAttribute("aria-pressed", "true");
  // Nobody presses here: the moment lasts 0.6 seconds, and its end releases the button.
  await expect.element(button).toHaveAttribute("aria-pressed", "false");
  expect(player().currentTime).toBeGreaterThanOrEqual(12.6);
  // The presses so far shared one player.
  expect(new Set(play.mock.contexts).size).toBe(1);

  await button.click();
  await screen.unmount();
  expect(player().paused).toBe(true);
});
