/*
 * Draws a tappable card for one course, picked by the slug in the layout block's config. The
 * courses come through useAnswer, with peekCourses standing in until that answer is ready. The
 * first match supplies the title, picture and cohort line, and a press hands the course's id, not
 * its slug, to onOpenCourse.
 */
import type { HomeLayoutBlock } from "../../api/home/home";
import { listCourses, peekCourses } from "../../api/learn/courses";
import { trimmedValue } from "../../api/readers";
import { useNews } from "../../core/news";
import { useAnswer } from "../../core/session/use-answer";
import { CourseCoverArt } from "../../learn/CourseCoverArt";
import { resolveArtFallback } from "../../ui/art-fallback";
import { courseCohortLine } from "./course-cohort-line";
import "../../ui/kit/Card.css";
import "./CoursePromoCard.css";

export interface CoursePromoCardProps {
  widget: HomeLayoutBlock;
  accessToken: string;
  onOpenCourse: (courseId: string) => void;
}

/** Announces the course that the layout names, once it is among the courses. */
export function CoursePromoCard({ widget, accessToken, onOpenCourse }: CoursePromoCardProps) {
  const [answer] = useAnswer(accessToken, "courses", () => listCourses(accessToken), useNews());
  // Any stage other than ready falls back to what peekCourses has, and to an empty list when it
  // has nothing, so the search below can run at once.
  const courses = answer.stage === "ready" ? answer.data : (peekCourses(accessToken) ?? []);

  const { config } = widget;
  const slug = trimmedValue(config.productSlug);
  // Either field may match, so a course with the slug "rech" and no productSlug is still found by
  // "rech".
  const course = slug && courses.find((each) => each.productSlug === slug || each.slug === slug);
  if (!course) return null;

  const title = trimmedValue(config.title) ?? course.title;
  // An empty gallery gives undefined here, so the cover takes over; with neither, the card goes
  // without a picture.
  const image = course.galleryUrls?.[0] ?? course.coverUrl;
  const cohortLine = courseCohortLine(course, new Date());
  return (
    <button
      type="button"
      className="sv-card sv-card-tappable sv-course-promo"
      onClick={() => onOpenCourse(course.id)}
    >
      {image && <CourseCoverArt src={resolveArtFallback(image)} title={title} size={64} />}
      <span className="sv-course-promo__text">
        <span className="sv-eyebrow">Старт курса</span>
        <b>{title}</b>
        {cohortLine && <small>{cohortLine}</small>}
      </span>
      <span className="sv-course-promo__action">
        {trimmedValue(config.cta) ?? "Смотреть программу"} →
      </span>
    </button>
  );
}
