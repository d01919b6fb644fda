/*
 * Takes the browser's own `inert` property away, installs the fallback, and checks that it hides
 * elements from screen readers yet leaves alone an `aria-hidden` that the page had set itself.
 */
import { expect, onTestFinished, test } from "vitest";
import { render } from "vitest-browser-react";
import { installInertFallback } from "./inert-fallback";

test("without the browser's own inert, screen readers are kept out and let in again", async () => {
  const own = Object.getOwnPropertyDescriptor(HTMLElement.prototype, "inert") ?? {};
  Reflect.deleteProperty(HTMLElement.prototype, "inert");
  onTestFinished(() => void Object.defineProperty(HTMLElement.prototype, "inert", own));
  installInertFallback();
  const screen = await render(
    <>
      <p>Текст</p>
      <p aria-hidden="true">Узор</p>
    </>,
  );
  const both = [...screen.container.querySelectorAll("p")];
  const readHidden = () => both.map((element) => element.ariaHidden);

  for (const element of both) element.inert = true;
  // Polled, because the fallback's mutation observer answers only after the running code has
  // finished.
  await expect.poll(readHidden).toEqual(["true", "true"]);
  for (const element of both) element.inert = false;
  await expect.poll(readHidden).toEqual([null, "true"]);
});
