import type { Plugin } from "vite";

/**
 * In a browser, `vi.mock` learns its test's file from a stack trace, where a blank or a Cyrillic letter
 * is percent-encoded. No such file exists, so the mock would find nothing, and say nothing.
 */
export function mocksInAnyFolder(): Plugin {
  return {
    name: "sanvel-mocks-in-any-folder",
    enforce: "pre",
    resolveId(id, importer = "") {
      const { root } = this.environment.config;
      const encoded = encodeURI(root);
      const start = encoded === root ? -1 : importer.lastIndexOf(encoded);
      return start < 0 ? undefined : this.resolve(id, decodeURI(importer.slice(start)));
    },
  };
}
