/*
 * Puts the rating controller into a titled sheet for the course page. The source is fixed here and
 * left out of the props, so callers can't set another one.
 */
import { Sheet } from "../../../ui/sheet/Sheet";
import { CourseRatingController, type CourseRatingControllerProps } from "./CourseRatingController";
import { COURSE_RATING_COPY } from "./rating-copy";

interface CourseRatingSheetProps
  extends Pick<CourseRatingControllerProps, "courseId" | "load" | "save" | "onSaved"> {
  open: boolean;
  onClose: () => void;
}

export const CourseRatingSheet = ({ open, onClose, ...rating }: CourseRatingSheetProps) => (
  <Sheet open={open} title={COURSE_RATING_COPY.pageRowTitle} onClose={onClose}>
    <CourseRatingController source="course_page" {...rating} />
  </Sheet>
);
