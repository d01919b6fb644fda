/*
 * Takes essay answers to course questions and plays the expert who reads them. Only the essay and
 * its sending time are stored; the status, comment and points are worked out from the clock
 * whenever somebody asks. An attachment has to be uploaded first, through the upload route, and is
 * then named in the submission. The same review function also decides whether an essay may be
 * replaced.
 */
import { readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import type { Service } from "../service";
import { findCourse, openLesson } from "./courses";
import { isOwnUpload, openUpload } from "./uploads";

interface Essay {
  courseId: string;
  lessonId: string;
  questionId: string;
  text: string;
  points: number;
  /** With fewer the expert sends it back. */
  enoughWords: number;
  createdAt: string;
  sentAt: string;
}

const FILE_TYPES = [
  "image/jpeg",
  "image/png",
  "image/webp",
  "application/pdf",
  "text/plain",
  "application/msword",
  "application/vnd.openxmlformats-officedocument.wordprocessingml.document",
];

const MINUTE_MS = 60 * 1000;

/** The client lets nobody send fewer words than a task asks for, so the expert wants more at first. */
const FIRST_TIME = 1.5;

/** Answers that an expert reads. Here they are read by the clock. */
export const essays = defineFamily({
  name: "essays",
  // Holds at most one essay per question, since a new one takes the place of the one before.
  account: () => ({ essays: [] as Essay[] }),
  routes(app, service) {
    app.get("/v1/courses/:course/assessment-submissions", (c) => {
      const own = essays.of(service.account(c)).essays;
      const { id } = findCourse(service, c.req.param("course"));
      const submissions = own.filter(({ courseId }) => courseId === id);
      return c.json({ submissions: submissions.map((essay) => review(service, essay)) });
    });

    app.post("/v1/courses/:course/assessment-submissions", async (c) => {
      const { lessonId, questionId, text = "", attachmentAssetId } = await readBody(c);
      const { account, course, lesson } = openLesson(service, c, String(lessonId));
      const question = lesson.checkpoints?.find(({ id }) => id === questionId);
      // Also catches a lesson without checkpoints and an unknown question.
      if (question?.type !== "essay") refuse(404, "QUESTION_NOT_FOUND");
      if (attachmentAssetId !== undefined && !isOwnUpload(account, attachmentAssetId)) {
        refuse(400, "INVALID_ATTACHMENT");
      }
      if (!text && !attachmentAssetId) refuse(400, "ANSWER_EMPTY");

      const { minWords = 0 } = question;
      const own = essays.of(account);
      const isSame = (one: Essay) =>
        one.courseId === course.id && one.lessonId === lesson.id && one.questionId === question.id;
      const before = own.essays.find(isSame);
      // Sending again is open only after the expert has asked for changes. An essay that is
      // pending, in review or approved stays locked.
      if (before && review(service, before).status !== "needs_changes") {
        refuse(409, "ASSESSMENT_LOCKED");
      }
      // The word target is fixed at sending. For a task of 40 words it is 60 the first time and 40
      // after that; with an attachment it is 0, so the text can't be too short. `createdAt`
      // survives a resend, while `sentAt` starts the clock anew.
      const essay = {
        courseId: course.id,
        lessonId: lesson.id,
        questionId: question.id,
        text: String(text),
        points: question.points ?? 0,
        enoughWords: attachmentAssetId ? 0 : minWords * (before ? 1 : FIRST_TIME),
        createdAt: before?.createdAt ?? service.isoNow(),
        sentAt: service.isoNow(),
      };
      own.essays = [...own.essays.filter((one) => one !== before), essay];
      return c.json({ submission: review(service, essay), created: !before });
    });

    app.post("/v1/courses/:course/assessment-upload-url", async (c) => {
      const body = await readBody(c);
      const { account } = openLesson(service, c, String(body.lessonId));
      return c.json(openUpload(c, service, account, body, FILE_TYPES));
    });
  },
});

/** Taken up after a minute and decided after five. */
function review(service: Service, essay: Essay) {
  const { lessonId, questionId, text, enoughWords, points, createdAt, sentAt } = essay;
  // Exactly one minute is already in review, and exactly five is decided.
  const minutes = (service.now() - Date.parse(sentAt)) / MINUTE_MS;
  // Filtering drops the empty strings that split yields for blank text or outer spaces, so an
  // empty answer counts 0 words.
  const isShort = text.split(/\s+/).filter(Boolean).length < enoughWords;
  const [status, reviewerComment] =
    minutes < 1
      ? ["pending", null]
      : minutes < 5
        ? ["in_review", null]
        : isShort
          ? [
              "needs_changes",
              "Мысль понятна. Допишите, пожалуйста, остальное, о чём просит задание.",
            ]
          : ["approved", "Готово: это уже можно говорить вслух."];
  return {
    lessonId,
    questionId,
    status,
    reviewerComment,
    points: status === "approved" ? points : 0,
    createdAt,
    updatedAt: sentAt,
  };
}
