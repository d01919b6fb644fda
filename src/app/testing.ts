import { onTestFinished } from "vitest";
import { type PageRoots, runPageRoots } from "./boot/page-roots";

/** The roots of a page that lives as long as the test. */
export function runRoots(): PageRoots {
  const roots = runPageRoots();
  onTestFinished(roots.stop);
  return roots;
}
