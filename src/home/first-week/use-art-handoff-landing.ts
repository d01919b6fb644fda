/*
 * Flies an image from the place it had on the previous screen to its place on the card, then calls
 * onLanded and gives a haptic signal. The effect takes the handoff, waits for the card's entrance,
 * measures the target and animates a temporary copy on the body. Callers should keep onLanded
 * stable: a new function reruns the effect, and its cleanup cancels the flight.
 */
import { type RefObject, useEffect } from "react";
import { hapticNotify } from "../../core/bridge/haptics";
import { motionReduced } from "../../core/device/motion";
import { takeScreenHandoffOnce } from "../../ui/kit/screen-handoff";

const FLIGHT_MS = 440;
const EASING = "cubic-bezier(0.12, 0.9, 0.2, 1)";

/** The figure of the first run's last screen flies to its place on the card. */
export function useArtHandoffLanding(art: RefObject<HTMLElement | null>, onLanded: () => void) {
  useEffect(() => {
    const handoff = takeScreenHandoffOnce();
    const place = art.current;
    if (!handoff || !place) return undefined;

    let isHere = true;
    let flight: Animation | undefined;
    let flyer: HTMLImageElement | undefined;
    const tidyUp = () => {
      flyer?.remove();
      place.classList.remove("is-landing");
    };
    const land = () => {
      onLanded();
      hapticNotify("success");
    };

    async function fly(target: HTMLElement, { rect: from, src }: NonNullable<typeof handoff>) {
      // The card has an entrance of its own; until it stands, its place is not known.
      const card = target.closest("section");
      // Where getAnimations is missing the list is empty and nothing is waited for. allSettled
      // also goes on when an entrance is cancelled.
      const entrances = [card, card?.closest("[data-home-block]")].flatMap(
        (element) => element?.getAnimations?.() ?? [],
      );
      await Promise.allSettled(entrances.map(({ finished }) => finished));
      if (!isHere) return;

      const to = target.getBoundingClientRect();
      // A target of no width would make the scale below divide by zero, so it lands without a
      // flight, as with reduced motion.
      if (motionReduced() || !target.animate || to.width === 0) return land();

      flyer = new Image();
      flyer.src = src;
      flyer.alt = "";
      flyer.ariaHidden = "true";
      const { left, top, width, height } = to;
      Object.assign(flyer.style, {
        position: "fixed",
        zIndex: "60",
        left: `${left}px`,
        top: `${top}px`,
        width: `${width}px`,
        height: `${height}px`,
        transformOrigin: "0 0",
        pointerEvents: "none",
      });
      document.body.append(flyer);
      target.classList.add("is-landing");
      const easing = getComputedStyle(target).getPropertyValue("--sv-ease-spring").trim() || EASING;
      // The copy stands at its final place and is moved back to the start. From left 100 and width
      // 200 to left 20 and width 50, that is a shift of 80px and a scale of 4, which is right only
      // with the origin at the top left corner.
      const shift = `translate(${from.left - left}px, ${from.top - top}px)`;
      const scale = `scale(${from.width / width}, ${from.height / height})`;
      flight = flyer.animate([{ transform: `${shift} ${scale}` }, { transform: "none" }], {
        duration: FLIGHT_MS,
        easing,
      });
      await flight.finished;
      tidyUp();
      land();
    }

    fly(place, handoff).catch(() => {}); // cancelled: the card has left
    return () => {
      // The flag stops a flight that still waits for the entrance; cancelling rejects one under
      // way, so land isn't reached.
      isHere = false;
      flight?.cancel();
      tidyUp();
    };
  }, [art, onLanded]);
}
