/*
 * Shows the pieces of the trainer levels: medals, a progress bar, requirements, lock labels and
 * skeletons. The values are constants or written in place, so no account is needed here. One
 * sample requirement is spread into variants that each change a few fields.
 */
import { LevelBar } from "../../../trainers/levels/LevelBar";
import { LevelEmblem } from "../../../trainers/levels/LevelEmblem";
import { LevelRequirementItem } from "../../../trainers/levels/LevelRequirementItem";
import { LevelListSkeleton, LevelRowSkeleton } from "../../../trainers/levels/LevelSkeletons";
import { LockLabel } from "../../../trainers/levels/LockLabel";
import { DrawnMedal } from "../../../trainers/levels/parts/DrawnMedal";
import type { KitSection } from "../kit-section";

/**
 * The drawn medals go over this list twice, first plain and then ahead, giving 12 in one flat
 * list. Their keys need both parts, as each level appears twice.
 */
const LEVELS = [1, 2, 3, 4, 5, 6];

/**
 * Base case, 3 of 8 days. done is a field of its own, not worked out here from have and need, so
 * the finished variant sets have to 8 and done to true together.
 */
const requirement = {
  id: "3.days",
  label: "Дни практики",
  note: null,
  have: 3,
  need: 8,
  done: false,
  soon: false,
  selfReported: false,
};

/**
 * The drawn medals are aria-hidden inside a wrapper with role="img" and one label, so a screen
 * reader meets a single picture. The bar's 70% is plain text and has to be kept in step with share
 * 0.7 by hand.
 */
export default {
  group: "Баллы и рост",
  title: "Медали, замки, условия уровня",
  content: (
    <>
      {[44, 20].map((size) => (
        <div key={size} className="kit-line">
          {LEVELS.map((level) => (
            <LevelEmblem key={level} level={level} size={size} />
          ))}
          <LevelEmblem level={4} size={size} ahead />
          <LevelEmblem level={6} size={size} ahead />
        </div>
      ))}
      <div className="kit-line" role="img" aria-label="Медали, пока нет картинок">
        {[false, true].flatMap((ahead) =>
          LEVELS.map((level) => (
            <svg key={`${level} ${ahead}`} className="sv-emblem" viewBox="0 0 64 64" aria-hidden>
              <DrawnMedal level={level} ahead={ahead} isCompact={false} />
            </svg>
          )),
        )}
      </div>
      <div className="sv-card kit-stack" data-hue="diction">
        <LevelBar share={0.7} from={0.4} label="До «Свободно» — 70%" />
        <ul className="kit-stack">
          <LevelRequirementItem requirement={requirement} />
          <LevelRequirementItem
            requirement={{
              ...requirement,
              label: "Все режимы на «Обычно»",
              note: "Скороговорки, звуки и тексты",
              selfReported: true,
            }}
          />
          <LevelRequirementItem requirement={{ ...requirement, have: 8, done: true }} />
          <LevelRequirementItem requirement={{ ...requirement, have: 0, soon: true }} />
        </ul>
        <LockLabel minLevel={3} />
        <LockLabel minLevel={3} tier />
        <LockLabel />
        <LockLabel soon />
      </div>
      <LevelRowSkeleton />
      <LevelListSkeleton title="Ваш путь" rows={3} />
    </>
  ),
} satisfies KitSection;
