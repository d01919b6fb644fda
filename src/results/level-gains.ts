import { useEffect, useEffectEvent, useState } from "react";
import type { TrainerKey } from "../core/trainer-key";
import type { ResultLevelParts, ResultLevelRow } from "./upper-parts";

/** The server may not have counted the take yet. Then it is asked once more. */
const ASK_AGAIN_MS = 2500;

/** What each requirement of the level has gained since `first`. */
export function levelRequirementGains(first: ResultLevelRow | null, row: ResultLevelRow) {
  if (first?.level !== row.level) return [];
  return row.reqs.flatMap(({ id, label, have, need }) => {
    const before = first.reqs.find((requirement) => requirement.id === id);
    if (!before || have <= before.have) return [];
    return [{ id, label, have, need, delta: have - before.have, done: have >= need }];
  });
}

interface LevelOfResult {
  accessToken: string;
  trainer: TrainerKey;
  levels: Pick<ResultLevelParts, "useTrainerLevelOf" | "levelProgressDelta">;
}

/** The trainer's level as it was when the result appeared, and what the take has changed since. */
export function useLevelGains({ accessToken, trainer, levels }: LevelOfResult) {
  const { status, data: row, retry } = levels.useTrainerLevelOf(accessToken, trainer);
  const [first] = useState(row);
  const [last, setLast] = useState({ row: first, news: 0 });
  if (status === "ready" && row && row !== last.row) setLast({ row, news: last.news + 1 });

  const isUncounted = last.news === 1 && first !== null && row !== null && isSameStand(first, row);
  const askAgain = useEffectEvent(() => retry());
  useEffect(() => {
    if (!isUncounted) return undefined;
    const timer = setTimeout(() => askAgain(), ASK_AGAIN_MS);
    return () => clearTimeout(timer);
  }, [isUncounted]);

  const hasNews = last.news > 0 && !isUncounted;
  return { row, first, gain: row && hasNews ? levels.levelProgressDelta(first, row) : null };
}

const isSameStand = (before: ResultLevelRow, after: ResultLevelRow) =>
  before.level === after.level &&
  before.progress === after.progress &&
  before.trial?.state === after.trial?.state;
