/*
 * Shows loading placeholders: a live hand-over from skeleton to content, both cards, and every
 * listed screen shape behind a fold. In the live part a button starts a timed load, and
 * useSkeletonHold turns that flag into what is shown.
 */
import { useEffect, useState } from "react";
import { Button } from "../../../ui/kit/Button";
import { Row } from "../../../ui/kit/Row";
import { ScreenSkeleton } from "../../../ui/skeleton/ScreenSkeleton";
import { SkeletonCard } from "../../../ui/skeleton/SkeletonCard";
import { SkeletonSection, type SkeletonShape } from "../../../ui/skeleton/SkeletonSection";
import { useSkeletonHold } from "../../../ui/skeleton/skeleton-hold";
import { syncSkeletonSheen } from "../../../ui/skeleton/skeleton-sheen";
import type { KitSection } from "../kit-section";

/** Loads as long as one asks it to, to see how the skeleton comes and hands over. */
function Loading() {
  const [isLoading, setLoading] = useState(false);
  // The markup follows showsSkeleton rather than isLoading, so the hook has the say over when the
  // skeleton comes and goes. It needs the animation start reported back from the skeleton's
  // wrapper, and its class belongs on the content that follows.
  const [showsSkeleton, onSkeletonStart, contentClass] = useSkeletonHold(isLoading);

  // Runs once on mount; whatever syncSkeletonSheen returns becomes the effect's cleanup.
  useEffect(() => syncSkeletonSheen(document), []);

  // Stands in for a request: load(400) raises the flag now and drops it about 400 ms later.
  function load(ms: number) {
    setLoading(true);
    setTimeout(() => setLoading(false), ms);
  }

  // The minimum height of 172 keeps the space from collapsing when the skeleton and the two rows
  // change places.
  return (
    <>
      <div className="kit-line">
        {[250, 400, 2500].map((ms) => (
          <Button key={ms} variant="secondary" size="sm" onClick={() => load(ms)}>
            {`${ms} мс`}
          </Button>
        ))}
      </div>
      <div style={{ minHeight: 172 }}>
        {showsSkeleton ? (
          <div className="sv-skel" onAnimationStart={onSkeletonStart}>
            <SkeletonSection shape="list" />
          </div>
        ) : (
          <div className={`sv-rows ${contentClass}`}>
            <Row icon="mic" title="Скороговорки" subtitle="10 карточек" />
            <Row icon="book" title="Пересказ" subtitle="Короткий текст" />
          </div>
        )}
      </div>
    </>
  );
}

/**
 * Types are gone at run time, so the list is kept by hand and a new shape has to be added here to
 * be seen.
 */
const SHAPES: SkeletonShape[] = [
  "home",
  "practice",
  "courses",
  "materials",
  "profile",
  "media",
  "list",
  "card",
  "reading",
  "chart",
  "screen",
];

export default {
  group: "Сообщения",
  title: "Пока грузится",
  content: (
    <>
      <Loading />
      <SkeletonCard />
      <SkeletonCard variant="card" />
      {SHAPES.map((shape) => (
        <details key={shape}>
          <summary className="sv-link">{shape}</summary>
          <ScreenSkeleton label="Загружаем…" shape={shape} />
        </details>
      ))}
    </>
  ),
} satisfies KitSection;
