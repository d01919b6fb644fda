import { SkeletonCard } from "../../../ui/skeleton/SkeletonCard";
import "./T10Step.css";

/** While a screen's code or its take is on the way. */
export const T10Skeleton = () => (
  <section className="sv-column sv-t10-skeleton" aria-busy="true">
    <SkeletonCard variant="card" />
  </section>
);
