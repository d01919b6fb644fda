/*
 * Takes one picture through failing, being asked for again and arriving.
 */
import { expect, test, vi } from "vitest";
import { mendLostPictures } from "./lost-pictures";

const DOT = "data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA=";

test("a lost picture leaves its place empty, and comes once the line is back", async () => {
  mendLostPictures();
  const image = document.createElement("img");
  image.alt = "";
  image.src = "data:image/gif;base64,lost";
  document.body.append(image);
  await vi.waitFor(() => expect(image).not.toBeVisible());

  // The same broken address is set anew, so a second error shows that the picture was asked for
  // again.
  const isAskedAgain = new Promise((heard) => {
    image.addEventListener("error", heard, { once: true });
  });
  window.dispatchEvent(new Event("online"));
  await isAskedAgain;

  image.src = DOT;
  await vi.waitFor(() => expect(image).toBeVisible());
});
