import * as v from "valibot";
import { listOf } from "../../api/readers";
import { keptAtNow, readKeptAt } from "../../core/session/kept-time";
import { accountScopedKey, onGenerationChange, sessionGeneration } from "../../core/session/scope";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import type { FinishedTalk } from "./live-talk-api";

const schema = v.object({
  id: v.string(),
  keptAt: v.number(),
  durationSec: v.number(),
  chunkCount: v.number(),
  marks: v.array(v.number()),
});

/**
 * Those of this page, with the sign-in under which they were recorded. While that lasts, it tells the
 * server itself, once the last minute has arrived.
 */
const ownTalks = new Map<string, number>();

const lockOf = (id: string) => `sanvel.live.${id}`;

/** Tells the other tabs for just as long; a browser ends it for a page that is closed or crashes. */
function holdTalk(id: string): void {
  const signInIsOver = () => new Promise<void>((resolve) => void onGenerationChange(resolve));
  globalThis.navigator?.locks?.request(lockOf(id), signInIsOver).catch(() => {});
}

async function isHeldByOtherTab(): Promise<(id: string) => boolean> {
  const { held = [] } = (await globalThis.navigator?.locks?.query()) ?? {};
  return (id) => !ownTalks.has(id) && held.some(({ name }) => name === lockOf(id));
}

/**
 * The server has the minutes of a talk, but analyses nothing until it hears that this was all. From the
 * end of the recording until then the end lies here, since the page may go first. Make it while the
 * speaker is signed in: their session may be over by the time of the end.
 */
export function createEndedTalks() {
  const key = accountScopedKey("sanvel.draft.take.live");
  const generation = sessionGeneration();
  const readAll = () =>
    readStoredJson(key, (stored) =>
      listOf(stored, (item) => {
        const read = v.safeParse(schema, item);
        return read.success && readKeptAt(read.output.keptAt) !== null ? read.output : null;
      }),
    );

  function drop(id: string): void {
    const all = readAll();
    const others = all.filter((talk) => talk.id !== id);
    if (others.length < all.length) writeStoredJson(key, others.length > 0 ? others : null);
  }

  return {
    keep(id: string, talk: FinishedTalk): void {
      ownTalks.set(id, generation);
      if (generation === sessionGeneration()) holdTalk(id);
      writeStoredJson(key, [...readAll(), { id, keptAt: keptAtNow(), ...talk }]);
    },
    drop,
    /** Those whose page or sign-in has gone. */
    async listLeft() {
      const isSeenTo = await isHeldByOtherTab();
      return readAll().filter(({ id }) => ownTalks.get(id) !== generation && !isSeenTo(id));
    },
  };
}
