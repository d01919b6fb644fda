/*
 * Loads the home screen's code on demand, with one skeleton for both waiting states, an error
 * screen with a retry, and a way to preload.
 */
import { lazy, Suspense, useState } from "react";
import { ChunkErrorBoundary } from "../../ui/lazy/ChunkErrorBoundary";
import { LoadErrorScreen } from "../../ui/lazy/LoadErrorScreen";
import { preloadableImport } from "../../ui/lazy/preloadable-import";
import { ScreenSkeleton } from "../../ui/skeleton/ScreenSkeleton";
import type { HomeV3Props } from "./home-v3-props";

const loadHomeV3 = preloadableImport(() => import("./HomeV3"));
export const preloadHomeV3 = loadHomeV3.preload;
const createScreen = () => lazy(loadHomeV3);

/** The newer home, whose code not everybody needs. */
export function LateHomeV3(props: HomeV3Props) {
  // Retry needs a new `lazy` component, since React keeps a failed load on the old one.
  // `setScreen(createScreen)` calls the function and stores its result.
  const [Screen, setScreen] = useState(createScreen);
  const skeleton = <ScreenSkeleton label="Загружаем главную…" shape="home" />;
  return (
    <ChunkErrorBoundary
      pending={skeleton}
      section={(retry) => <LoadErrorScreen title="Главная не открылась" onRetry={retry} />}
      onRetry={() => setScreen(createScreen)}
    >
      <Suspense fallback={skeleton}>
        <Screen {...props} />
      </Suspense>
    </ChunkErrorBoundary>
  );
}
