import { mkdir, open, readFile, rename } from "node:fs/promises";
import { dirname } from "node:path";
import type { ServerState } from "./state";

/** Changes come in bursts; one write takes them all. */
const GATHER_MS = 250;

export async function readStateFile(path: string): Promise<ServerState | undefined> {
  const text = await readFile(path, "utf8").catch((error: NodeJS.ErrnoException) => {
    if (error.code === "ENOENT") return undefined;
    throw error;
  });
  if (text === undefined) return undefined;
  try {
    const state = JSON.parse(text);
    if (state?.version === 1) return state;
  } catch {
    // Not JSON: set aside below, like a file of another version.
  }
  const aside = `${path}.unreadable-${Date.now()}`;
  await rename(path, aside);
  console.warn(`The kept state can't be read. It is now ${aside}, and the server starts afresh.`);
  return undefined;
}

/** The new text replaces the old file in one step, so that a crash leaves one of them whole. */
async function replaceFile(path: string, text: string): Promise<void> {
  await mkdir(dirname(path), { recursive: true });
  const draft = `${path}.draft`;
  const file = await open(draft, "w");
  try {
    await file.writeFile(text);
    await file.sync();
  } finally {
    await file.close();
  }
  await rename(draft, path);
}

/** Writes the state down some time after `changed()`, and at once on `close()`. */
export function keepStateFile(path: string, read: () => ServerState) {
  let written = "";
  let timer: NodeJS.Timeout | undefined;
  let writing = Promise.resolve();

  function write() {
    timer = undefined;
    writing = writing.then(async () => {
      const text = JSON.stringify(read());
      if (text === written) return;
      try {
        await replaceFile(path, text);
        written = text;
      } catch (error) {
        console.error("The server's state was not saved.", error);
      }
    });
    return writing;
  }

  return {
    changed() {
      timer ??= setTimeout(write, GATHER_MS);
    },
    async close() {
      clearTimeout(timer);
      await write();
    },
  };
}
