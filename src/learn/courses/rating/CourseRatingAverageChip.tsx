/*
 * Shows a course's average rating and number of ratings as one small chip, or nothing when the
 * summary can't be normalized into a rating.
 */
import { normalizeRatingSummary } from "../../../api/schemas/course-rating";
import { countWithPluralRu } from "../../../core/plural-ru";
import { StarMark } from "../../../ui/brand/StarMark";
import { classNames } from "../../../ui/class-names";
import "./CourseRating.css";

/** "4,3" */
const formatRatingAverage = (average: number) =>
  (Math.round(average * 10) / 10).toFixed(1).replace(".", ",");

const courseRatingCountText = (count: number) =>
  countWithPluralRu(count, "оценка", "оценки", "оценок");

interface CourseRatingAverageChipProps {
  /** As the server has it; of too few ratings nothing is shown. */
  summary: unknown;
  className?: string;
}

export function CourseRatingAverageChip({ summary, className }: CourseRatingAverageChipProps) {
  const rating = normalizeRatingSummary(summary);
  if (!rating) return null;
  // Rounded to one decimal, which is kept even when it is zero: 4.25 gives "4,3" and 5 gives
  // "5,0".
  const average = formatRatingAverage(rating.average);
  const count = courseRatingCountText(rating.count);
  // With the role of an image, the chip is read out as its one label, which says "из 5", instead
  // of as a star and loose numbers.
  return (
    <span
      className={classNames("sv-course-average", className)}
      role="img"
      aria-label={`Средняя оценка ${average} из 5, ${count}`}
    >
      <StarMark on size={14} />
      <b>{average}</b>
      {` · ${count}`}
    </span>
  );
}
