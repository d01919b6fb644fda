import { ScreenSkeleton } from "../../ui/skeleton/ScreenSkeleton";
import type { SkeletonShape } from "../../ui/skeleton/SkeletonSection";

/** Stands there until the screen's code or its data have come. */
export const ScreenLoadingSection = ({
  label,
  shape,
}: {
  label: string;
  shape?: SkeletonShape;
}) => (
  <section className="sv-screen">
    <ScreenSkeleton label={label} shape={shape} />
  </section>
);
