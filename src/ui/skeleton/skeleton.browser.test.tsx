/*
 * Renders the real components with their styles and checks when skeletons appear, stay and give
 * way to content. Two clocks are at work: the tests move the faked Date and timeouts, while CSS
 * animations follow the browser's own time. To join them, a helper pauses a skeleton's fade and
 * dispatches its start event by hand, which lets the hook note the moment on the faked clock.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import "../tokens.css";
import "../base.css";
import { ScreenSkeleton } from "./ScreenSkeleton";
import { SkeletonSection } from "./SkeletonSection";
import { useSkeletonHold } from "./skeleton-hold";
import { syncSkeletonSheen } from "./skeleton-sheen";

function Lesson({ loading }: { loading: boolean }) {
  const [showsSkeleton, onSkeletonStart, contentClass] = useSkeletonHold(loading);
  if (!showsSkeleton) return <p className={contentClass}>Урок</p>;
  return (
    <div className="sv-skel" onAnimationStart={onSkeletonStart}>
      <SkeletonSection shape="card" />
    </div>
  );
}

/**
 * Without `subtree` this sees the element's own animations and not those of its children; the
 * first is taken as the fade.
 */
const fadeOf = (skeleton: Element) => skeleton.getAnimations()[0] as CSSAnimation;

/** The style's clock is held, so that the test decides when the skeleton appears. */
function heldSkeleton() {
  const skeleton = document.querySelector(".sv-skel");
  if (!skeleton) throw new Error("no skeleton");
  const fade = fadeOf(skeleton);
  fade.pause();
  return {
    opacityAt(ms: number) {
      // The animation's time includes its delay, so 0 to 300 is the wait before the fade.
      fade.currentTime = ms;
      return Number(getComputedStyle(skeleton).opacity);
    },
    // React listens at its root, so the event has to bubble to reach the handler.
    appear: () =>
      skeleton.dispatchEvent(
        new AnimationEvent("animationstart", { animationName: "sv-fade", bubbles: true }),
      ),
  };
}

beforeEach(() => {
  vi.useFakeTimers({ toFake: ["Date", "setTimeout", "clearTimeout"], now: 1_000_000 });
});
afterEach(() => {
  vi.useRealTimers();
  document.documentElement.removeAttribute("data-motion");
});

test.each(["on", "off"])("a load of 250 ms shows no skeleton, with motion %s", async (motion) => {
  document.documentElement.dataset.motion = motion;
  const screen = await render(<Lesson loading />);
  const skeleton = heldSkeleton();
  expect(skeleton.opacityAt(250)).toBe(0);
  expect(skeleton.opacityAt(300)).toBe(0);
  expect(skeleton.opacityAt(450)).toBe(1);

  // `appear` isn't called here: with no moment of appearance noted, the end of the load leaves
  // nothing to hold.
  vi.advanceTimersByTime(250);
  await screen.rerender(<Lesson loading={false} />);
  expect(document.querySelector(".sv-skel")).toBeNull();
  expect(screen.getByText("Урок").element().className).toBe("");
});

test("a load that ends 100 ms after the skeleton came keeps it for 300 ms, then the content fades in for 400 ms", async () => {
  const screen = await render(<Lesson loading />);
  vi.advanceTimersByTime(300);
  // Noted 300 ms after the start, so the hold lasts until 700; the load ends at 400.
  heldSkeleton().appear();
  vi.advanceTimersByTime(100);
  await screen.rerender(<Lesson loading={false} />);

  // No paragraph means that the skeleton still stands; an empty class means that the fade-in is
  // over.
  const shows = () => document.querySelector("p")?.className ?? "skeleton";
  // Renders again after moving the clock, so the hook reads the new time at once.
  const pass = async (ms: number) => {
    vi.advanceTimersByTime(ms);
    await screen.rerender(<Lesson loading={false} />);
  };
  await pass(299);
  expect(shows()).toBe("skeleton");
  await pass(1);
  expect(shows()).toBe("sv-crossfade-in");
  await pass(399);
  expect(shows()).toBe("sv-crossfade-in");
  await pass(1);
  expect(shows()).toBe("");
});

test("the content fades in without another render", async () => {
  const screen = await render(<Lesson loading />);
  heldSkeleton().appear();
  await screen.rerender(<Lesson loading={false} />);

  // Nothing renders from outside here, so the change must come from the hook's own timer. The wait
  // lets React commit it, and the effect after that render sets the timer for the reveal.
  vi.advanceTimersByTime(400);
  await vi.waitFor(() => expect(document.querySelector("p")?.className).toBe("sv-crossfade-in"));
  vi.advanceTimersByTime(400);
  await vi.waitFor(() => expect(document.querySelector("p")?.className).toBe(""));
});

test("a skeleton that follows a visible one shows without its delay", async () => {
  const screen = await render(<ScreenSkeleton key="screen" label="Загружаем…" />);
  await expect.element(screen.getByRole("status")).toHaveTextContent("Загружаем…");
  heldSkeleton().appear();

  // Another key makes React mount a new element, whose fade would otherwise begin with its delay.
  await screen.rerender(<ScreenSkeleton key="list" label="Загружаем карточки…" shape="list" />);
  const successor = document.querySelector(".sv-skel");
  expect(successor && Number(fadeOf(successor).currentTime)).toBeGreaterThanOrEqual(300);
});

test("all skeletons shine as one", async () => {
  // Must come before the first render, because the alignment happens on the start event of each
  // sheen.
  const stop = syncSkeletonSheen(document);
  const sheens = () =>
    document
      .getAnimations()
      .filter((animation) => (animation as CSSAnimation).animationName === "sv-skel-sheen");
  await render(<ScreenSkeleton label="Первый" shape="list" />);
  await vi.waitFor(() => expect(sheens()[0]?.startTime).toBe(0));
  await render(<ScreenSkeleton label="Второй" shape="list" />);
  // The first screen is still on the page: two sheens with the same start time are always at the
  // same point.
  await vi.waitFor(() => expect(sheens().map((sheen) => sheen.startTime)).toEqual([0, 0]));
  stop();
});

test("a page with its own title gets a skeleton without one", async () => {
  const { container } = await render(<SkeletonSection shape="screen" title={false} />);
  expect(container.querySelector(".sv-skel-section")?.firstElementChild?.className).toBe(
    "sv-skeleton-card",
  );
});
