/*
 * Removes a paragraph that carries the exit ref and looks for the fading copy it leaves in the
 * document. The copy is made as the element goes, and only then are the caller's wish and the
 * motion setting asked.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import "../tokens.css";
import "../base.css";
import { useExitDissolve } from "./exit-dissolve";

/**
 * The hook lives on while the paragraph goes, so `fades` of the very render that removes it
 * decides.
 */
function Panel({ isShown, fades }: { isShown: boolean; fades: boolean }) {
  const ref = useExitDissolve(() => fades);
  return isShown && <p ref={ref}>Слушаем запись</p>;
}
const copies = () => document.querySelectorAll(".sv-exit-dissolve");

// The body outlives a test, and this class would stop the next one's motion.
beforeEach(() => document.body.classList.remove("ui-lite"));

test("what leaves fades out in its place, and then nothing is left of it", async () => {
  const screen = await render(<Panel isShown fades={false} />);
  const { top, left } = screen.getByText("Слушаем запись").element().getBoundingClientRect();
  await screen.rerender(<Panel isShown={false} fades />);

  expect(copies()).toHaveLength(1);
  expect(copies()[0]?.getBoundingClientRect()).toMatchObject({ top, left });
  await vi.waitFor(() => expect(copies()).toHaveLength(0));
});

test("nothing fades that isn't asked to, or where nothing moves", async () => {
  const calm = await render(<Panel isShown fades />);
  await calm.rerender(<Panel isShown={false} fades={false} />);
  expect(copies()).toHaveLength(0);

  const still = await render(<Panel isShown fades />);
  document.body.classList.add("ui-lite");
  await still.rerender(<Panel isShown={false} fades />);
  expect(copies()).toHaveLength(0);
});
