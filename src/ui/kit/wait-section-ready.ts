import { primeImage } from "../brand/load-ahead";

const SECTION_READY_MAX_IMAGES = 4;
const MAX_WAIT_MS = 800;

/**
 * Waits until the first screenful can be drawn whole: its data, the fonts and the first pictures.
 * Only the data may take longer than a moment, and only the data may fail.
 */
export async function waitSectionReady(
  loaders: readonly (Promise<unknown> | (() => unknown))[],
  images: readonly string[] = [],
): Promise<void> {
  const first = images.slice(0, SECTION_READY_MAX_IMAGES).filter((url) => url.trim());
  await Promise.all([
    ...loaders.map((loader) => (typeof loader === "function" ? loader() : loader)),
    atMost(globalThis.document?.fonts?.ready),
    atMost(Promise.all(first.map(primeImage))),
  ]);
}

function atMost(work: Promise<unknown> | undefined): Promise<void> {
  return new Promise((resolve) => {
    const timer = setTimeout(resolve, MAX_WAIT_MS);
    const finish = () => {
      clearTimeout(timer);
      resolve();
    };
    Promise.resolve(work).then(finish, finish);
  });
}
