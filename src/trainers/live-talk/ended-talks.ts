import * as v from "valibot";
import { listOf } from "../../api/readers";
import { notifyPracticeSaved } from "../../core/api/cache";
import { isAiConsentDeclined } from "../../core/api/errors";
import { keptAtNow, readKeptAt } from "../../core/session/kept-time";
import { onGenerationChange, sessionGeneration } from "../../core/session/scope";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import { cancelLiveRecording, type FinishedTalk, finishLiveRecording } from "./live-talk-api";
import { endedTalksKey } from "./live-talk-chunk";
import { isLineLost, isRetryableLiveError } from "./live-talk-model";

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
 * first minute until then its end, as far as it has come, lies here: the page may go or crash first. Make
 * it while the speaker is signed in: their session may be over by the time of the end.
 */
export function createEndedTalks() {
  const key = endedTalksKey();
  const generation = sessionGeneration();
  const readAll = () =>
    readStoredJson(key, (stored) =>
      listOf(stored, (item) => {
        const read = v.safeParse(schema, item);
        return read.success && readKeptAt(read.output.keptAt) !== null ? read.output : null;
      }),
    );

  const readOthers = (id: string) => readAll().filter((talk) => talk.id !== id);
  const write = (talks: object[]) => writeStoredJson(key, talks.length > 0 ? talks : null);

  return {
    /** From the beginning of the recording, this page sees to its end. */
    begin(id: string): void {
      ownTalks.set(id, generation);
      holdTalk(id);
    },
    /** Takes the place of what was known of the same talk. */
    keep: (id: string, talk: FinishedTalk) =>
      void write([...readOthers(id), { id, keptAt: keptAtNow(), ...talk }]),
    drop: (id: string) => void write(readOthers(id)),
    /** Those whose page or sign-in has gone. */
    async listLeft() {
      const isSeenTo = await isHeldByOtherTab();
      const all = readAll();
      // Those that are too old to be read.
      if (all.length === 0) write([]);
      return all.filter(({ id }) => ownTalks.get(id) !== generation && !isSeenTo(id));
    },
  };
}

/** The start of the app and the talk's own screen may come at once. */
const onTheirWay = new Set<string>();

/** Has those analysed whose page or sign-in had gone before the server heard of their end. */
export async function endLeftTalks(token: string): Promise<void> {
  const endedTalks = createEndedTalks();
  const left = (await endedTalks.listLeft()).filter(({ id }) => !onTheirWay.has(id));
  for (const { id } of left) onTheirWay.add(id);
  for (const { id, keptAt: _, ...talk } of left) {
    if (await isEndKnown(token, id, talk)) endedTalks.drop(id);
    onTheirWay.delete(id);
  }
}

/** False while the server may still hear of it. */
async function isEndKnown(token: string, id: string, talk: FinishedTalk): Promise<boolean> {
  try {
    await finishLiveRecording(token, id, talk);
    notifyPracticeSaved();
  } catch (error) {
    if (isLineLost(error) || isRetryableLiveError(error)) return false;
    if (isAiConsentDeclined(error)) await cancelLiveRecording(token, id).catch(() => {});
  }
  return true;
}
