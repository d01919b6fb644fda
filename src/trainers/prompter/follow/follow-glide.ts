/*
 * Scrolls the prompter after the voice and lets the word marks run on behind it. Each animation
 * frame reads the follower's view, aims at the word after the last heard one, moves the text a
 * step of the spring towards it and advances the marks. Aiming comes before gliding because the
 * glide uses the target and the line height set there. The marks are the one thing written back to
 * the follower, through `markSaid`.
 */
import { readMotionPrefs } from "../../../core/device/motion";
import type { TextMover } from "../stage/text-mover";
import type { Follower } from "./follower";
import { followScrollTarget, type Spring, saidStep, springStep } from "./spring";

const TOUCH_PAUSE_MS = 6000;

/** Holds the next word at the reading line and lets the marks run, until the answered function is called. */
export function glideAfterVoice(follower: Follower, mover: TextMover): () => void {
  const { scroller, text } = mover;
  let spring: Spring = { y: mover.position(), v: 0 };
  let target = spring.y;
  let line = 40;
  let aimedAt = "";
  let aimedIndex = 0;
  let layout = "";
  let shown = 0;
  let restsUntil = 0;
  let last = performance.now();

  function aim(index: number, matched: number) {
    const nowLayout = `${text.offsetHeight} ${scroller.clientWidth} ${scroller.clientHeight}`;
    const paragraph = mover.paragraph(index);
    // The page may be a frame behind the follower.
    if (!paragraph?.classList.contains("is-active")) return;
    if (aimedAt === `${index} ${matched}` && layout === nowLayout) return;
    const words = paragraph.querySelectorAll<HTMLElement>("[data-word]");
    const word = words[Math.min(words.length - 1, matched)];
    line = Number.parseFloat(getComputedStyle(paragraph).lineHeight) || word?.offsetHeight || line;
    const next = followScrollTarget(
      (word ?? paragraph).offsetTop,
      word?.offsetHeight || line,
      scroller.clientHeight,
    );
    // Within one layout the target doesn't move back: with a target of 300, a next value of 280
    // leaves it at 300. A changed layout, an earlier paragraph or the very start of the text may
    // pull it back.
    const mayGoBack = layout !== nowLayout || index < aimedIndex || (index === 0 && matched === 0);
    target = mayGoBack ? next : Math.max(target, next);
    aimedAt = `${index} ${matched}`;
    aimedIndex = index;
    layout = nowLayout;
  }

  function glide(now: number, dtMs: number) {
    const position = mover.position();
    const rests = now < restsUntil;
    // More than 2 px between the scroller and the spring means something else has moved the text.
    // The spring then starts again from the real position at rest, so after a pause it doesn't
    // jump back to where it was.
    if (rests || Math.abs(position - spring.y) > 2) spring = { y: position, v: 0 };
    if (rests || (spring.y === target && spring.v === 0)) return;
    spring = readMotionPrefs().motionOff
      ? { y: target, v: 0 }
      : springStep(spring, target, dtMs / 1000, {
          vMax: 3 * line,
          catchUpPx: 2 * scroller.clientHeight,
        });
    mover.moveTo(spring.y);
  }

  function fill(dtMs: number) {
    const { index, matched, said } = follower.view.get();
    // A new paragraph has taken the marks away.
    if (said !== Math.floor(shown) || shown > matched) shown = said;
    if (shown === matched) return;
    shown = saidStep(shown, matched, dtMs);
    // With 3.4 words shown, `--fill` becomes 0.400 and three words are stored as said. The next
    // frame finds 3 in the view, equal to the floor of 3.4, and goes on; a 0 there means the marks
    // were reset.
    mover.paragraph(index)?.style.setProperty("--fill", (shown % 1).toFixed(3));
    follower.markSaid(Math.floor(shown));
  }

  let frame = requestAnimationFrame(function step() {
    const now = performance.now();
    const { index, matched, recognition } = follower.view.get();
    aim(index, matched);
    glide(now, now - last);
    if (recognition === "listening") fill(now - last);
    last = now;
    frame = requestAnimationFrame(step);
  });

  const rest = () => {
    restsUntil = performance.now() + TOUCH_PAUSE_MS;
  };
  scroller.addEventListener("touchmove", rest, { passive: true });
  scroller.addEventListener("wheel", rest, { passive: true });
  return () => {
    cancelAnimationFrame(frame);
    scroller.removeEventListener("touchmove", rest);
    scroller.removeEventListener("wheel", rest);
  };
}
