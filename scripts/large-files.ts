import type { Plugin } from "vite";

const LARGEST_BYTES = 500_000;

/** The PDF reader's worker comes as one file, and only with a document. */
const MEANT = /\/pdf\.worker-[^/]+\.js$/;

/** The bundler's own warning knows no exception, so that nobody would read it any more. */
export const warnOfLargeFiles = (): Plugin => ({
  name: "sanvel-large-files",
  apply: "build",
  config: () => ({ build: { chunkSizeWarningLimit: Number.MAX_SAFE_INTEGER } }),
  writeBundle(_, bundle) {
    for (const [name, file] of Object.entries(bundle)) {
      if (!name.endsWith(".js") || MEANT.test(name)) continue;
      const { length } = Buffer.from(file.type === "chunk" ? file.code : file.source);
      if (length > LARGEST_BYTES) {
        this.warn(`${name} has ${Math.round(length / 1000)} kB. Load a part of it later.`);
      }
    }
  },
});
