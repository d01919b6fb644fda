import "../ui/tokens.css";
import "../ui/base.css";
import { StrictMode } from "react";
import { createRoot, hydrateRoot } from "react-dom/client";
import { AppEntry } from "../app/AppEntry";
import type { PageRoots } from "../app/boot/page-roots";
import { LastBoundary } from "../app/LastBoundary";
import type { Root } from "../app/root/root";
import { hasDataOwner } from "../core/session/data-owner";
import { installInertFallback } from "../ui/inert-fallback";
import { ChunkErrorBoundary } from "../ui/lazy/ChunkErrorBoundary";
import { mendLostPictures } from "../ui/lost-pictures";

/** The page's own boot stage stands meanwhile, but can't show how far the start has come. */
const FIRST_SCREEN_MS = 400;
/** Where somebody lives, home is here already, and only waits for the sign-in. */
const HOME_MS = 1200;

/** Puts the app where the page has painted the boot stage. */
export async function drawApp(place: Element, roots: PageRoots | null): Promise<void> {
  installInertFallback();
  mendLostPictures();
  const app = (
    <StrictMode>
      <LastBoundary roots={roots}>
        <ChunkErrorBoundary>
          <AppEntry roots={roots} />
        </ChunkErrorBoundary>
      </LastBoundary>
    </StrictMode>
  );
  if (roots) {
    await waitForFirstScreen(roots.current.get().root);
    const { root } = roots.current.get();
    if (!needsStage(root)) root.boot.set({ stage: "gone" });
    else if (isAsPainted(place)) return void hydrateRoot(place, app);
  }
  createRoot(place).render(app);
}

/** One that comes within a moment is drawn without bringing the stage to life first. */
const waitForFirstScreen = ({ boot }: Root) =>
  new Promise<void>((resolve) => {
    const end = () => {
      clearTimeout(timer);
      unsubscribe();
      resolve();
    };
    const look = () => boot.get().phase === "loading" || end();
    const timer = setTimeout(end, hasDataOwner() ? HOME_MS : FIRST_SCREEN_MS);
    const unsubscribe = boot.subscribe(look);
    look();
  });

/** The door, an error and a home from the stored copy simply take its place; other screens see it off. */
function needsStage({ boot }: Root): boolean {
  const { phase, isDataSettled } = boot.get();
  return phase === "loading" || (phase === "ready" && isDataSettled);
}

/** The page adds a notice when the start takes long. */
const isAsPainted = (place: Element) =>
  place.querySelector(".boot-stage") !== null && !place.querySelector(".boot-stage__slow");
