/*
 * Renders the brand pictures, awards and rewards in a real browser and checks what a person would
 * see, fallbacks included. Two tests swap the global Image for a class that notes addresses, since
 * the load-ahead functions work through `new Image()`. What those functions remember lives as long
 * as their module, so an address asked for in one test is still known in the next. The hooks put
 * the art switch and the body class back between tests.
 */
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { setBrandArt } from "../switches/switches";
import { AchievementReveal } from "./AchievementReveal";
import { loadMascotManifest } from "./achievement-art";
import { BrandPicture } from "./BrandPicture";
import { LayeredScene } from "./LayeredScene";
import { isImagePrimed, preloadBrandIcons, preloadImage, primeImage } from "./load-ahead";
import { ProfileAchievementMark } from "./ProfileAchievementMark";
import { RewardBurst } from "./RewardBurst";
import "../tokens.css";
import "../base.css";

const DOT = "data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///ywAAAAAAQABAAACAUwAOw==";

/** Counts what is asked for, without asking. */
function watchImages() {
  const asked: string[] = [];
  vi.stubGlobal(
    "Image",
    class {
      decoding = "";
      srcset = "";
      /**
       * `decode` in load-ahead sets srcset first and src after it, so noting src gives one entry
       * for a picture, whatever sharper versions srcset names.
       */
      set src(url: string) {
        asked.push(url);
      }
      decode = async () => {
        // Runs in the same turn as the src setter, so the last entry is this picture's own even
        // when several are asked for together.
        if (asked.at(-1)?.includes("broken")) throw new Error("broken");
      };
    },
  );
  return asked;
}

beforeEach(() => setBrandArt(false, false));
afterEach(() => document.body.classList.remove("ui-lite"));

test("the redrawn picture comes with its switch, and the fallback without", async () => {
  const picture = <BrandPicture retina="/profile/rows/docs" size={24} fallback="Документы" />;
  const plain = await render(picture);
  expect(plain.container.innerHTML).toBe("Документы");

  setBrandArt(true, true);
  const redrawn = await render(picture);
  const image = redrawn.container.querySelector("img");
  expect(image?.getAttribute("src")).toBe("/profile/rows/docs@2x.webp");
  expect(redrawn.container.textContent).toBe("");
});

test("a picture is primed once, and a broken one is not tried again", async () => {
  const asked = watchImages();
  // The promise is stored before anything is awaited, so the second call for /a.webp gets the
  // first one's. A broken picture settles instead of rejecting, or Promise.all would throw here.
  await Promise.all([primeImage("/a.webp"), primeImage("/a.webp"), primeImage("/broken.webp")]);
  await primeImage("/broken.webp");
  await primeImage("");
  expect(asked).toEqual(["/a.webp", "/broken.webp"]);
  expect([isImagePrimed("/a.webp"), isImagePrimed("/broken.webp")]).toEqual([true, false]);
});

test("icons are fetched ahead once, withheld ones never, and a failed one again", async () => {
  const asked = watchImages();
  preloadBrandIcons(["row-save", "row-save", "listen"]);
  // The second row-save is already in the set, listen is withheld, and the 3x address goes into
  // srcset, which is not noted.
  expect(asked).toEqual(["/result/row-save-move@2x.webp"]);

  preloadImage("/broken-icon.webp");
  preloadImage("/broken-icon.webp");
  // A failed address leaves the set in a catch handler, which cannot run until the test yields.
  // Until then a repeated call is turned away.
  await new Promise((resolve) => setTimeout(resolve));
  preloadImage("/broken-icon.webp");
  expect(asked.filter((url) => url === "/broken-icon.webp")).toHaveLength(2);
});

test("an award whose picture is broken shows its letter", async () => {
  const { container } = await render(
    <ProfileAchievementMark code="week" imageUrl="/broken.webp" unlocked={false} eager />,
  );
  await expect.element(container).toHaveTextContent("W?");
});

test("an award comes in layers, or whole when one of them is missing", async () => {
  const place = { feet_y: 0.9, feet_y_air: 0.8, fx_anchor: [0.5, 0.2], fx_motion: "pop" };
  await loadMascotManifest(async () => Response.json({ awards: { streak_7: place } }));
  const onFallback = vi.fn();
  const reveal = (unlocked: boolean) => (
    <AchievementReveal
      code="streak_7"
      imageUrl={DOT}
      unlocked={unlocked}
      layered
      onFallback={onFallback}
    />
  );

  const locked = await render(reveal(false));
  expect(locked.container.querySelector(".achievement-reveal--locked")).not.toBeNull();

  // Looked at before any of its pictures can have come, or failed.
  const container = document.createElement("div");
  // flushSync commits the first render at once; without it the container could still be empty on
  // the next line.
  flushSync(() => createRoot(container).render(reveal(true)));
  const layers = [...container.querySelectorAll("[data-art] img")];
  expect(layers).toHaveLength(4);
  // Two layers fail, so the single onFallback call expected below also shows that a second failure
  // is not reported again.
  for (const layer of layers.slice(2)) layer.dispatchEvent(new Event("error"));
  await vi.waitFor(() =>
    expect(container.querySelector(".achievement-art--earned")).not.toBeNull(),
  );
  expect(container.querySelector("[data-art]")).toBeNull();
  expect(onFallback).toHaveBeenCalledOnce();
});

test("sparks fly to their places, and are not drawn where nothing moves", async () => {
  const { container } = await render(<RewardBurst />);
  const spark = container.querySelectorAll("i")[1];
  // The same figures as `rewardSparks(0)[1]`: radius 72 + 29 % 54 = 101 at 22.5 degrees, so x is
  // 93.3 and y is 38.7 before rounding.
  expect(spark?.getAttribute("style")).toBe("--sv-spark-x: 93px; --sv-spark-y: 39px;");
  // offsetParent is null for an element inside `display: none`, which tells drawn from not drawn.
  expect(spark?.offsetParent).not.toBeNull();
  document.body.classList.add("ui-lite");
  expect(spark?.offsetParent).toBeNull();
});

test("a still scene shows how it ends: the diploma is open", async () => {
  const { container } = await render(<LayeredScene scene="course-complete" className="is-still" />);
  const opacityOf = (layer: string) =>
    getComputedStyle(container.querySelector(`.sv-scene__${layer}`) as Element).opacity;
  expect([opacityOf("scroll"), opacityOf("scroll-open"), opacityOf("cap")]).toEqual([
    "0",
    "1",
    "1",
  ]);
});
