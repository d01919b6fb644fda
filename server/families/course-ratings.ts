/*
 * Lets an account read and give its rating of a course, and answers reports that a course or
 * lesson was viewed. Ratings are kept in the state of the courses family, where ratingOf reads
 * them across accounts for the average. Giving one needs a completed course; reading tells whether
 * that is so.
 */
import type { CourseRating } from "../../src/api/schemas/course-rating";
import { RATING_COMMENT_MAX } from "../../src/api/text-limits";
import { readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import { courses, findCourse, isCourseCompleted, ratingOf } from "./courses";

/** What people think of a course, and how often it is looked at. */
export const courseRatings = defineFamily({
  name: "course-ratings",
  routes(app, service) {
    app.get("/v1/courses/:course/rating", (c) => {
      const account = service.account(c);
      const course = findCourse(service, c.req.param("course"));
      const canRate = isCourseCompleted(account, course);
      // The path may hold a slug, so the key is the id of the course that was found.
      const rating = courses.of(account).ratings[course.id] ?? null;
      return c.json({ canRate, reason: canRate ? "ok" : "not_completed", rating });
    });

    app.put("/v1/courses/:course/rating", async (c) => {
      const account = service.account(c);
      const course = findCourse(service, c.req.param("course"));
      if (!isCourseCompleted(account, course)) refuse(403, "COURSE_NOT_COMPLETED");
      const { score, comment, source } = await readBody(c);
      // Whole numbers from 1 to 5 pass; 4.5 and the string "4" are refused.
      if (typeof score !== "number" || ![1, 2, 3, 4, 5].includes(score)) {
        refuse(400, "SCORE_INVALID");
      }

      const { ratings } = courses.of(account);
      // The first rating has editCount 0, the next one 1; createdAt is carried over while
      // updatedAt moves on.
      const before = ratings[course.id];
      const rating: CourseRating = {
        score,
        comment: typeof comment === "string" ? comment.slice(0, RATING_COMMENT_MAX) : null,
        source: source === "course_complete" ? source : "course_page",
        editCount: before ? before.editCount + 1 : 0,
        createdAt: before?.createdAt ?? service.isoNow(),
        updatedAt: service.isoNow(),
      };
      // Stored before the answer is built, so that the summary already counts the new score.
      ratings[course.id] = rating;
      return c.json({ rating, created: !before, summary: ratingOf(service, course) });
    });

    for (const path of ["/v1/courses/:course/views", "/v1/courses/:course/lessons/:lesson/views"]) {
      app.post(path, async (c) => {
        service.account(c);
        const { viewContext } = findCourse(service, c.req.param("course"));
        const { courseVersionId } = await readBody(c);
        // The version has to equal the one in the current content, so a page opened before a
        // change gets 409.
        if (courseVersionId !== viewContext?.courseVersionId) refuse(409, "COURSE_CHANGED");
        return c.json({ recorded: true });
      });
    }
  },
});
