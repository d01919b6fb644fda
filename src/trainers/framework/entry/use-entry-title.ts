import type { TrainerKey } from "../../../core/trainer-key";
import { useStartNowConfig } from "../../../ui/state/trainers/start-now";
import { practiceActionById } from "../../../ui/trainer-names";
import { EXTRA_TRAINERS, isExtraTrainer } from "../extra-trainers";

/** What the trainer is called here. The server names the first five, so theirs may take a moment. */
export function useEntryTitle(trainer: TrainerKey, accessToken: string, title?: string) {
  const ownTitle = title ?? (isExtraTrainer(trainer) ? EXTRA_TRAINERS[trainer].title : undefined);
  const { config, loading } = useStartNowConfig(ownTitle === undefined ? accessToken : null);
  if (ownTitle !== undefined) return { title: ownTitle, pending: false };
  return { title: practiceActionById(trainer, config).title, pending: loading };
}
