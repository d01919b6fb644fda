import { type ComponentProps, Suspense } from "react";
import { LateResultV3 } from "../../late-result-v3";
import { ResultSkeleton } from "../../ResultSkeleton";

/** The third look, with its code. */
export const LazyResultV3 = (props: ComponentProps<typeof LateResultV3>) => (
  <Suspense fallback={<ResultSkeleton label="Готовим результат…" />}>
    <LateResultV3 {...props} />
  </Suspense>
);
