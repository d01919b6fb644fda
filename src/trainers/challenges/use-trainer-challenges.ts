import { useEffect, useState } from "react";
import { sessionIdentityKey } from "../../api/keys";
import { isApiError } from "../../core/api/errors";
import { useNews } from "../../core/news";
import { useAnswer } from "../../core/session/use-answer";
import { createStore, onAccountChange, useStore } from "../../core/store";
import type { TrainerKey } from "../../core/trainer-key";
import { fetchTrainerChallenges, type TrainerChallengeView } from "./challenges-api";

/** What was heard last, for the next entry of the same trainer. */
const seen = new Map<TrainerKey, { owner: string; view: TrainerChallengeView }>();
onAccountChange(() => seen.clear());

const versions = createStore<Partial<Record<TrainerKey, number>>>({});

/** What is known of a trainer isn't true any more: whoever shows it asks the server anew. */
export function invalidateTrainerChallenges(trainer: TrainerKey): void {
  seen.delete(trainer);
  versions.set({ ...versions.get(), [trainer]: (versions.get()[trainer] ?? 0) + 1 });
}

/** One trainer's challenges: those that were seen last at once, then the server's word. */
export function useTrainerChallenges(token: string, trainer: TrainerKey) {
  const version = useStore(versions)[trainer] ?? 0;
  const [answer, retry] = useAnswer(
    token,
    `${trainer} ${version}`,
    () => fetchTrainerChallenges(token, trainer),
    useNews(),
  );
  const owner = sessionIdentityKey(token);
  const [shown, setShown] = useState(() => {
    const last = seen.get(trainer);
    return last?.owner === owner ? last.view : null;
  });
  const fresh = answer.stage === "ready" ? answer.data : null;
  if (fresh && fresh !== shown) setShown(fresh);
  useEffect(() => {
    if (fresh) seen.set(trainer, { owner, view: fresh });
  }, [owner, trainer, fresh]);

  const error = answer.stage === "failed" ? answer.error : null;
  if (isApiError(error, { status: 404 }) || isApiError(error, { status: 403 })) {
    return { status: "hidden", data: null, retry } as const;
  }
  // A view stays while the next one is on its way, or doesn't come.
  const data = fresh ?? shown;
  if (data) return { status: "ready", data, retry } as const;
  return { status: error ? "error" : "loading", data: null, retry } as const;
}
