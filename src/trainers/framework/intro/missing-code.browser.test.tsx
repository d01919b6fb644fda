/*
 * Makes the intro's code fail to load and checks that the round begins all the same.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { setGameIntros } from "../../../ui/switches/switches";
import { type GameIntroController, useGameIntro } from "./use-game-intro";

// loaded() has nothing and the call rejects, so the hook first shows its plain cover and then
// takes the path that gives up.
vi.mock("../../../ui/lazy/preloadable-import", () => ({
  preloadableImport: () =>
    Object.assign(() => Promise.reject(new Error("offline")), {
      preload: async () => false,
      loaded: () => undefined,
    }),
}));

let intro: GameIntroController;
function Trainer() {
  intro = useGameIntro("diction");
  return intro.node;
}

test("a round begins without its intro when the intro's code can't be loaded", async () => {
  setGameIntros(true, { trainers: ["diction"] });
  await render(<Trainer />);
  const start = vi.fn();
  intro.play({ hero: { src: "", fallback: "" }, line: "Ш и С" }, start);
  await vi.waitFor(() => expect(start).toHaveBeenCalledOnce());
  // Giving up also clears the pending intro, and the cover goes with it.
  await expect.poll(() => document.querySelector(".sv-intro-cover")).toBeNull();
});
