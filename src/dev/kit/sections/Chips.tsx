/*
 * Shows chips in their plain, toned and icon forms, then progress bars and a row of steps.
 */
import { Chip } from "../../../ui/kit/Chip";
import { ProgressBar } from "../../../ui/kit/ProgressBar";
import type { KitSection } from "../kit-section";

/**
 * The bars take 0, 6 and 12 against a max of 10: empty, partway, and a value past the end.
 */
export default {
  group: "Основа",
  title: "Метки и ход",
  content: (
    <>
      <div className="kit-line">
        <Chip>Закрыт</Chip>
        <Chip tone="primary">Обращение</Chip>
        <Chip tone="secondary">После шагов</Chip>
        <Chip tone="accent" icon="check">
          Сделано
        </Chip>
      </div>
      {[0, 6, 12].map((value) => (
        <ProgressBar key={value} value={value} max={10} label={`Уровень: ${value} из 10`} />
      ))}
      <div className="sv-steps">
        <i className="is-done" />
        <i className="is-done" />
        <i />
        <i />
      </div>
    </>
  ),
} satisfies KitSection;
