/*
 * Opens a disc out of the rect of the pressed button, taken from the screen handoff, and drops it
 * from the tree after 620 ms. The same layout effect writes the end of the 440 ms growth to a
 * module-level time, which wowGrowLeftMs reads so that a sheet elsewhere can wait for it. With no
 * handoff, or with motion off, nothing is drawn and that time stays as it was.
 */
import { type CSSProperties, useLayoutEffect, useState } from "react";
import { clamp } from "../../core/util/clamp";
import { takeScreenHandoff } from "../../ui/kit/screen-handoff";
import { centerOf, floodBox, floodFrom } from "./flood";
import "./GrowDisc.css";

const WOW_GROW_MS = 440;
const GONE_AFTER_MS = 620;

let growEndsAt = 0;

/** A sheet rises only once the disc has filled the screen. */
export const wowGrowLeftMs = (now = Date.now()) => Math.max(0, growEndsAt - now);

/** Daylight opens out of the welcome's button that was pressed. */
export function WowGrowDisc({ still }: { still: boolean }) {
  const [button, setButton] = useState<DOMRect | null>(null);

  useLayoutEffect(() => {
    const handoff = takeScreenHandoff();
    if (!handoff || still) return;
    growEndsAt = Date.now() + WOW_GROW_MS;
    setButton(handoff.rect);
    setTimeout(() => setButton(null), GONE_AFTER_MS);
  }, [still]);

  if (!button) return null;
  const flood = floodFrom(centerOf(button));
  // A button 56 px high and a flood radius of 700 give 28 / 700 = 0.04; the clamp keeps the value
  // between 0.02 and 1.
  const from = clamp(button.height / 2 / flood.radius, 0.02, 1);
  return (
    <div className="sv-grow-disc" data-wow-grow aria-hidden="true">
      <i style={{ ...floodBox(flood), "--sv-grow-from": from } as CSSProperties} />
    </div>
  );
}
