/*
 * Signs in to a test server with the "native" provider and holds its answers against the schemas
 * from `shapes`. The library and course tests chain requests: an id read from one answer goes into
 * the next call, so the order of the calls matters. The material test works on a literal, and the
 * last one reads the header that the client builds. `v.parse` throws on a mismatch and so is a
 * check by itself, while `v.is` only returns a boolean and needs an `expect`.
 */
import * as v from "valibot";
import { expect, test } from "vitest";
import { courseFieldsInit } from "../learn/courses";
import { signInToTestServer } from "../testing";
import type { NativeCourseDetail } from "./course-detail";
import {
  courseViewContextSchema,
  lessonViewContextSchema,
  NATIVE_COURSE_FIELDS_HEADER,
  nativeCourseAssessmentSubmissionSchema,
  nativeCourseAssessmentSubmitInputSchema,
  nativeCourseAssessmentUploadInputSchema,
  nativeCourseAssessmentUploadSchema,
  nativeCourseFieldsAsked,
  nativeSharedCourseDetailSchema,
  nativeSharedCourseLessonIdSchema,
  nativeSharedCourseQuestionSchema,
  nativeSharedFavoriteSchema,
  nativeSharedMaterialSchema,
  nativeSharedRepeatSchema,
} from "./shapes";

const COURSES = "/v1/native/shared/courses";

test("favourites, repeats and uploads have the shapes that the shell knows", async () => {
  const { sent } = await signInToTestServer({ provider: "native" });
  const library = "/v1/native/shared/knowledge";
  const [{ id }] = (await sent(`GET ${library}/items`)).items;
  // A favourite names the item in the body, a repeat in the path. Both have to be made before the
  // lists below are read.
  await sent(`POST ${library}/favorites`, { contentUnitId: id });
  await sent(`PUT ${library}/${id}/repeat`);
  const favorites = await sent(`GET ${library}/favorites`);
  // An empty list would satisfy the array schema without trying a single entry, so the length is
  // checked as well.
  expect(v.parse(v.array(nativeSharedFavoriteSchema), favorites.items)).toHaveLength(1);
  const repeats = await sent(`GET ${library}/repeat`);
  expect(v.parse(v.array(nativeSharedRepeatSchema), repeats.items)).toHaveLength(1);

  const [course] = (await sent(`GET ${COURSES}`)).items;
  const { modules } = await sent(`GET ${COURSES}/${course.id}`);
  // Sits exactly on the size limit of 10,485,760 bytes. The checksum is "0f" 32 times, 64
  // characters, the length of a SHA-256 in hex.
  const upload = {
    lessonId: modules[0].lessons[0].id,
    questionId: "plan",
    mimeType: "application/pdf",
    byteSize: 10 * 1024 * 1024,
    checksumSha256: "0f".repeat(32),
    fileName: "План.pdf",
  };
  // Equality also shows that parsing changes none of the values, the Cyrillic file name included.
  expect(v.parse(nativeCourseAssessmentUploadInputSchema, upload)).toEqual(upload);
  const path = `${COURSES}/${course.id}/assessment-upload-url`;
  const place = await sent(`POST ${path}`, upload);
  expect(v.parse(nativeCourseAssessmentUploadSchema, place)).toEqual(place);

  // Each change goes one step past a limit: 10,485,761 bytes, 241 characters for a name that may
  // have 240, 129 for an id that may have 128. The rest of the upload stays valid, so the refusal
  // can only come from that change.
  for (const change of [
    { byteSize: upload.byteSize + 1 },
    { fileName: "а".repeat(241) },
    { questionId: "q".repeat(129) },
  ]) {
    expect(v.is(nativeCourseAssessmentUploadInputSchema, { ...upload, ...change })).toBe(false);
  }
});

test("a course comes in the shapes of its pieces, and so does the answer to an essay", async () => {
  const { sent } = await signInToTestServer({ provider: "native" });
  const { items } = await sent(`GET ${COURSES}`);
  const courses: NativeCourseDetail[] = await Promise.all(
    items.map(async ({ id }: { id: string }) =>
      v.parse(nativeSharedCourseDetailSchema, await sent(`GET ${COURSES}/${id}`)),
    ),
  );
  // Gathers the question types met on the way, for the check after the loops.
  const seen = new Set<string>();
  for (const { id, viewContext, modules } of courses) {
    expect(v.is(courseViewContextSchema, viewContext)).toBe(true);
    for (const lesson of modules.flatMap(({ lessons }) => lessons)) {
      // A lesson may have no video context, and `v.optional` lets `undefined` through.
      v.parse(v.optional(lessonViewContextSchema), lesson.videoViewContext);
      const lessonId = v.parse(nativeSharedCourseLessonIdSchema, lesson.id);
      for (const checkpoint of lesson.checkpoints ?? []) {
        const { id: questionId, type } = v.parse(nativeSharedCourseQuestionSchema, checkpoint);
        seen.add(type);
        // Questions of other types are checked for their shape only; nothing is submitted for
        // them.
        if (type !== "essay") continue;
        const essay = { lessonId, questionId, text: "Мысль" };
        v.parse(nativeCourseAssessmentSubmitInputSchema, essay);
        const { submission } = await sent(`POST ${COURSES}/${id}/assessment-submissions`, essay);
        expect(v.parse(nativeCourseAssessmentSubmissionSchema, submission)).toEqual(submission);
      }
    }
  }
  // Without this the test would pass on courses that have no essay, since the submission above
  // would never run.
  expect(seen).toContain("essay");
});

test("a material has all of its fields, and a card for diction a few more", () => {
  const material = {
    id: "67f7fd28-c6b0-5d22-9ddb-de72df7a964d",
    type: "tongue_twister",
    title: "Р и Л",
    summary: "",
    body: "Карл у Клары",
    kind: null,
    phrase: "Карл у Клары украл кораллы",
    coverUrl: null,
    progressStatus: null,
    mediaMimeType: null,
    tags: [],
    hasPdf: false,
    favorited: false,
    gallery: [],
  };
  // Drops the key itself. `phrase` may be null, as `kind` is here, but it may not be missing.
  const { phrase, ...withoutPhrase } = material;
  const fits = (value: object) => v.is(nativeSharedMaterialSchema, value);
  expect(fits(material)).toBe(true);
  expect(fits({ ...material, dictionMode: "tongue_twisters", dictionRepetitions: 3 })).toBe(true);
  // The second case fails because the schema is strict: `price` is not among its keys.
  expect([fits(withoutPhrase), fits({ ...material, price: 5 })]).toEqual([false, false]);
});

test("a client says which course fields it understands", async () => {
  const { token } = await signInToTestServer({ provider: "native" });
  // `Headers` takes the usual forms of a header list and looks names up without regard to case.
  const ours = new Headers(courseFieldsInit(token).headers).get(NATIVE_COURSE_FIELDS_HEADER);
  // Exactly four flags, all true: a fifth flag would fail here until this expectation grows, and a
  // known field that the client stops sending fails too.
  expect(Object.values(nativeCourseFieldsAsked(ours))).toEqual([true, true, true, true]);

  const none = {
    lessonsPending: false,
    lessonDuration: false,
    viewContext: false,
    lessonAttachments: false,
  };
  const asked = { ...none, viewContext: true, lessonsPending: true };
  // Splits into " View-Context", "", "lessons-pending" and " price". Trimming and lower case make
  // the first one match; the blank and the unknown name set nothing.
  expect(nativeCourseFieldsAsked(" View-Context,,lessons-pending, price")).toEqual(asked);
  expect(nativeCourseFieldsAsked(["view-context", "lessons-pending"])).toEqual(asked);
  expect(nativeCourseFieldsAsked(7)).toEqual(none);
});
