/*
 * Shows TrainerLoadGate with a skeleton as its loading view and handlers that do nothing. The
 * title tells the viewer to wait 8 seconds.
 */
import { ScreenSkeleton } from "../../../ui/skeleton/ScreenSkeleton";
import { TrainerLoadGate } from "../../../ui/state/trainers/TrainerLoadGate";
import type { KitSection } from "../kit-section";

const nothing = () => {};

export default {
  group: "Сообщения",
  title: "Тренировка не\u00a0открылась (через 8\u00a0секунд)",
  content: (
    <TrainerLoadGate
      loading={<ScreenSkeleton label="Загружаем тренировку…" />}
      onAsk={nothing}
      onBack={nothing}
    />
  ),
} satisfies KitSection;
