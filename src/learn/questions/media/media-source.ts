import { createStore } from "../../../core/store";

/** Signed addresses run out after a while; one that fails sooner has another fault. */
const MEDIA_RETRY_AFTER_MS = 60_000;

export interface MediaSource {
  url: string;
  /** Each is a new element, which loads anew. */
  attempt: number;
  status: "ready" | "refreshing" | "failed";
}

/** Gives a fresh address of the same picture, sound or film. */
export type RefreshMedia = () => Promise<string | null | undefined>;

/** Where a question's picture, sound or film comes from, and goes on from after a failure. */
export function createMediaSource(givenUrl: string, now = () => Date.now()) {
  const source = createStore<MediaSource>({ url: givenUrl, attempt: 0, status: "ready" });
  let given = givenUrl;
  /** Moves when an answer that is still awaited is of no use any more. */
  let generation = 0;
  let lastRefresh: { at: number; worked: boolean } | null = null;
  let positionSec = 0;
  let resumeSec = 0;

  async function refresh(askForUrl?: RefreshMedia): Promise<void> {
    generation += 1;
    const own = generation;
    lastRefresh = { at: now(), worked: false };
    resumeSec = positionSec;
    const { url, attempt } = source.get();
    if (!askForUrl) return source.set({ url, attempt: attempt + 1, status: "ready" });

    source.set({ url, attempt, status: "refreshing" });
    const fresh = await askForUrl().catch(() => null);
    if (own !== generation) return;
    source.set(
      fresh
        ? { url: fresh, attempt: attempt + 1, status: "ready" }
        : { url, attempt, status: "failed" },
    );
  }

  return {
    source,
    refresh,

    /** The course was loaded again and names another address. */
    follow(url: string) {
      if (url === given) return;
      given = url;
      generation += 1;
      lastRefresh = null;
      resumeSec = positionSec;
      source.set({ url, attempt: 0, status: "ready" });
    },

    /** Gives the second to go on from. */
    loaded(): number {
      if (lastRefresh) lastRefresh.worked = true;
      const second = resumeSec;
      resumeSec = 0;
      return second;
    },

    playedTo(second: number) {
      positionSec = second;
    },

    failed(askForUrl?: RefreshMedia) {
      if (source.get().status === "refreshing") return;
      const mayHaveRunOut =
        !lastRefresh || (lastRefresh.worked && now() - lastRefresh.at >= MEDIA_RETRY_AFTER_MS);
      if (askForUrl && mayHaveRunOut) void refresh(askForUrl);
      else source.set({ ...source.get(), status: "failed" });
    },

    /** The player is closed: later answers are dropped. */
    leave() {
      generation += 1;
    },
  };
}
