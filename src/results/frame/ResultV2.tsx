import type { ResultFrameProps } from "./props";

/** The one frame in which every result is shown: it says what stands where. */
export function ResultV2({ hue, label = "Результат", hero, children, footer }: ResultFrameProps) {
  return (
    <section className={`rv2 rv2--${hue}`} aria-label={label} data-result-v2={hue}>
      {hero}
      {children}
      {footer}
    </section>
  );
}
