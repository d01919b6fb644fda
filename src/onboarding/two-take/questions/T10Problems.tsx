/*
 * Lets the person pick several problems and numbers them in the order picked. The order is the
 * answer, as the lead says that the first one is the main one. The parent owns the list, and a tap
 * sends it the key to toggle.
 */
import { classNames } from "../../../ui/class-names";
import type { ImproveKey } from "../../shared/answers";
import { useNoMainButton } from "../../shared/use-main-button";
import { T10Header, T10Screen } from "../chrome/T10Screen";
import { T10_PROBLEM_ART, T10_PROBLEMS } from "../run/options";
import { NextButton, QuestionTile, QuestionTiles, type T10QuestionProps } from "./QuestionPieces";

interface T10ProblemsProps extends T10QuestionProps {
  /**
   * Keys in the order they were picked, the main one first.
   */
  problems: readonly ImproveKey[];
  onToggle: (key: ImproveKey) => void;
}

export function T10Problems(props: T10ProblemsProps) {
  const { platform, still, problems, onToggle, onNext, onSkip, onBack } = props;
  useNoMainButton(platform);
  return (
    <T10Screen
      name="problems"
      label="Что мешает"
      still={still}
      bar={<T10Header progress={3} onBack={onBack} onSkip={onSkip} />}
      title="Что мешает чаще всего?"
      lead="Можно несколько — первое будет главным."
      action={<NextButton disabled={problems.length === 0} onClick={onNext} />}
    >
      <QuestionTiles>
        {T10_PROBLEMS.map(({ key, title }) => {
          // With ["fillers", "diction"], fillers gets 1, diction 2 and any other key 0, because
          // `indexOf` gives -1 for a missing key. If fillers leaves the list, diction becomes 1 by
          // itself.
          const place = problems.indexOf(key) + 1;
          // The mark turns 0 into false, or the tile would print a zero. "sv-option" is repeated
          // because the tile's own class is replaced by this one.
          return (
            <QuestionTile
              key={key}
              className={classNames("sv-option", place > 1 && "is-second")}
              title={title}
              art={T10_PROBLEM_ART[key]}
              mark={place > 0 && place}
              aria-pressed={place > 0}
              aria-label={place > 0 ? `${title}, ${place}` : title}
              onPick={() => onToggle(key)}
            />
          );
        })}
      </QuestionTiles>
    </T10Screen>
  );
}
