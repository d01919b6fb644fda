/*
 * Runs the voice comparison in a real browser through a small host component, with the network
 * faked. One test goes from the offer through the scene to its end; the other checks that day 6
 * shows nothing and requests nothing.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { fakeNetwork } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import { Button } from "../../ui/kit/Button";
import { useVoiceCompareMoment } from "./use-voice-compare-moment";
import type { VoiceSnapshot } from "./voice-compare";

/**
 * The other measures are null so that the score gives the single row: the lookup below calls
 * element(), which expects one match.
 */
const first: VoiceSnapshot = {
  at: "2026-03-02T10:00:00Z",
  score: 54,
  fillersPerMinute: null,
  wordsPerMinute: null,
  durationSec: null,
  quote: "Меня зовут Анна",
};

// Storage is emptied so that a comparison finished in one test can't affect the next.
beforeEach(() => {
  localStorage.clear();
  fakeNetwork(() => Response.json({ status: "ready", first, last: { ...first, score: 71 } }));
});

function Home({ token, day }: { token: string; day: number }) {
  const { home, element } = useVoiceCompareMoment({
    enabled: true,
    active: true,
    token,
    day,
    record: vi.fn(),
  });
  return (
    <>
      {home?.kind === "ready" && <Button onClick={home.open}>Сравнить</Button>}
      {home?.kind === "done" && <p>Сравнили</p>}
      {element}
    </>
  );
}

test("on the seventh day the voices are compared; a tap brings the numbers to their end", async () => {
  const screen = await render(<Home token={signIn("anna")} day={7} />);
  await screen.getByRole("button", { name: "Сравнить" }).click();

  const scene = screen.getByRole("dialog", { name: "Ваш голос тогда и сейчас" });
  await expect.element(scene.getByRole("heading")).toHaveFocus();
  const score = () => scene.getByRole("listitem").element().querySelector("b")?.textContent;
  // Counting starts only 1100 ms into the scene, so the first score still stands here.
  expect(score()).toBe("54");
  // The heading has no click handler; the tap bubbles up to the dialog, which skips to the end
  // values.
  await scene.getByRole("heading").click();
  await vi.waitFor(() => expect(score()).toBe("71"));

  await scene.getByRole("button", { name: "Дальше" }).click();
  await expect.element(scene).not.toBeInTheDocument();
  await expect.element(screen.getByText("Сравнили")).toBeVisible();
});

test("on other days nothing is asked for", async () => {
  // This replaces the ready answer from beforeEach and records the calls. An empty screen alone
  // could also follow from the 404, so the empty list is the real proof.
  const calls = fakeNetwork(() => 404);
  const screen = await render(<Home token={signIn("boris")} day={6} />);
  expect(screen.container.textContent).toBe("");
  expect(calls).toEqual([]);
});
