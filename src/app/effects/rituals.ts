import { useEffect } from "react";
import { ackAchievementEvent } from "../../api/profile";
import { ackVisitRitual } from "../../api/visit-streak";
import { type ProgressRitual, useRewardQueue } from "../../ui/state/rewards";
import { useField } from "../root/fields";
import { type Root, useRoot } from "../root/root";

/** Shows what the person has earned, one celebration after the other. */
export function useRituals(): void {
  const root = useRoot();
  const accountId = useField(root.boot, "session")?.profile.id;
  const { rituals_v2: ritualsV2 } = useField(root.data, "flags");
  const [ritual, celebrate] = useRewardQueue(accountId, { ritualsV2 });

  useEffect(() => {
    root.upkeep.celebrate = celebrate;
  }, [root, celebrate]);
  useEffect(() => root.sheets.set({ ritual }), [root, ritual]);
}

/** The celebration on the screen was seen: it doesn't come back, and the server hears of it. */
export function dismissProgressRitual(root: Root): void {
  const { ritual } = root.sheets.get();
  if (!ritual) return;
  root.sheets.set({ ritual: null });
  root.upkeep.celebrate();

  const token = root.boot.get().session?.accessToken;
  if (!token) return;
  for (const { eventId, visitAchievementCode } of withInner(ritual)) {
    if (eventId) ackAchievementEvent(token, eventId).catch(() => {});
    if (visitAchievementCode) ackVisitRitual(token, visitAchievementCode).catch(() => {});
  }
}

/** A big one may have taken others in, and they were seen with it. */
const withInner = (ritual: ProgressRitual): ProgressRitual[] => [
  ritual,
  ...[...(ritual.more ?? []), ...(ritual.absorbed ?? [])].flatMap(withInner),
];
