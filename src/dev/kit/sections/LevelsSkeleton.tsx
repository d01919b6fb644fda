/*
 * Shows the loading state of the levels block alone, under the profile title from its own copy.
 */
import { LevelsSkeleton } from "../../../ui/state/levels/LevelsSkeleton";
import { LEVELS_COPY } from "../../../ui/state/levels/levels";
import type { KitSection } from "../kit-section";

export default {
  group: "Баллы и рост",
  title: "Уровни загружаются",
  content: <LevelsSkeleton title={LEVELS_COPY.profileTitle} />,
} satisfies KitSection;
