import * as v from "valibot";
import { expect, test } from "vitest";
import { signInToTestServer } from "../testing";
import {
  nativeCourseAssessmentUploadInputSchema,
  nativeCourseAssessmentUploadSchema,
  nativeCourseFieldsAsked,
  nativeSharedFavoriteSchema,
  nativeSharedRepeatSchema,
} from "./shapes";

test("favourites, repeats and uploads have the shapes that the shell knows", async () => {
  const { sent } = await signInToTestServer({ provider: "native" });
  const library = "/v1/native/shared/knowledge";
  const [{ id }] = (await sent(`GET ${library}/items`)).items;
  await sent(`POST ${library}/favorites`, { contentUnitId: id });
  await sent(`PUT ${library}/${id}/repeat`);
  const favorites = await sent(`GET ${library}/favorites`);
  expect(v.parse(v.array(nativeSharedFavoriteSchema), favorites.items)).toHaveLength(1);
  const repeats = await sent(`GET ${library}/repeat`);
  expect(v.parse(v.array(nativeSharedRepeatSchema), repeats.items)).toHaveLength(1);

  const [course] = (await sent("GET /v1/native/shared/courses")).items;
  const { modules } = await sent(`GET /v1/native/shared/courses/${course.id}`);
  const upload = {
    lessonId: modules[0].lessons[0].id,
    questionId: "plan",
    mimeType: "application/pdf",
    byteSize: 10 * 1024 * 1024,
    checksumSha256: "0f".repeat(32),
    fileName: "План.pdf",
  };
  expect(v.parse(nativeCourseAssessmentUploadInputSchema, upload)).toEqual(upload);
  const path = `/v1/native/shared/courses/${course.id}/assessment-upload-url`;
  const place = await sent(`POST ${path}`, upload);
  expect(v.parse(nativeCourseAssessmentUploadSchema, place)).toEqual(place);

  for (const change of [
    { byteSize: upload.byteSize + 1 },
    { fileName: "а".repeat(241) },
    { questionId: "q".repeat(129) },
  ]) {
    expect(v.is(nativeCourseAssessmentUploadInputSchema, { ...upload, ...change })).toBe(false);
  }
});

test("a client says which course fields it understands", () => {
  const none = {
    lessonsPending: false,
    lessonDuration: false,
    viewContext: false,
    lessonAttachments: false,
  };
  const asked = { ...none, viewContext: true, lessonsPending: true };
  expect(nativeCourseFieldsAsked(" View-Context,,lessons-pending, price")).toEqual(asked);
  expect(nativeCourseFieldsAsked(["view-context", "lessons-pending"])).toEqual(asked);
  expect(nativeCourseFieldsAsked(7)).toEqual(none);
});
