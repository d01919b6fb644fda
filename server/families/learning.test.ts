/*
 * Takes a learner past the end of a course on a test server: rating it, applying for the diploma,
 * handing in an essay and resuming a film. Each test starts from one helper, which signs somebody
 * up and completes the lessons except the last. Calls below the course go through ask, which fills
 * in the course id and the token. Time passes by moving the server's clock, not by waiting. Steps
 * within a test build on what the earlier ones left on the server, so their order matters.
 */
import { createHash } from "node:crypto";
import * as v from "valibot";
import { expect, test } from "vitest";
import {
  courseRatingEligibilitySchema,
  courseRatingSavedSchema,
} from "../../src/api/schemas/course-rating";
import { viewAckSchema } from "../../src/api/schemas/course-views";
import { openTestServer } from "../testing";

const MINUTE_MS = 60 * 1000;
const DAY_MS = 24 * 60 * MINUTE_MS;

/** Somebody in a course whose modules have all been opened, with all lessons done but the last. */
async function atTheEndOfACourse() {
  const { send, signUp } = await openTestServer();
  let token = await signUp({ name: "Вера", email: "vera@example.com" });
  const [{ id }] = (await send("GET /v1/courses", undefined, token)).body.items;
  await send("POST /local/clock", { advanceMs: 13 * DAY_MS });
  // The clock has just jumped 13 days, so a fresh access token takes the place of the one from
  // signing up. Since ask reads the variable at each call, the calls below carry the new one.
  token = (await send("POST /v1/auth/refresh", {}, token)).body.accessToken;

  /** Asks below the course's path. */
  const ask = (call: string, body?: object) => {
    // "GET " with its trailing space splits into the method and an empty path, which asks for the
    // course itself. Without the space the path would be undefined and end up as that word in the
    // address.
    const [method, path] = call.split(" ");
    return send(`${method} /v1/courses/${id}${path}`, body, token);
  };
  const { modules } = (await ask("GET ")).body;
  const lessons = modules.flatMap(({ lessons }: { lessons: object[] }) => lessons);
  const complete = (lesson: { id: string }) =>
    ask(`POST /lessons/${lesson.id}/progress`, { status: "completed" });
  for (const lesson of lessons.slice(0, -1)) await complete(lesson);
  return { ask, send, token, last: lessons.at(-1), finish: () => complete(lessons.at(-1)) };
}

test("whoever has completed a course may rate it and ask for the diploma", async () => {
  const { ask, send, token, finish } = await atTheEndOfACourse();
  const asked = v.parse(courseRatingEligibilitySchema, (await ask("GET /rating")).body);
  expect(asked).toEqual({ canRate: false, reason: "not_completed", rating: null });
  // Asking about eligibility and saving are guarded separately, so the refusal is checked on both.
  expect((await ask("PUT /rating", { score: 5 })).body.error).toBe("COURSE_NOT_COMPLETED");

  expect((await finish()).body.progress.percent).toBe(100);
  const opinion = { score: 1, comment: null, source: "course_complete" };
  const first = v.parse(courseRatingSavedSchema, (await ask("PUT /rating", opinion)).body);
  const second = v.parse(courseRatingSavedSchema, (await ask("PUT /rating", opinion)).body);
  // Sending the same opinion twice keeps one rating: created turns false, and the edit count
  // becomes 1 although no field changed.
  expect([first.created, second.created, second.rating.editCount]).toEqual([true, false, 1]);
  // closeTo with two digits accepts a difference below 0.005, so the average isn't compared bit by
  // bit.
  expect(second.summary).toMatchObject({ count: 42, average: expect.closeTo(4.71, 2) });

  const person = {
    fullName: "Вера К.",
    phone: "1",
    email: "vera@example.com",
    cdekAddress: "Мира, 5",
  };
  expect((await ask("GET /diploma-application")).body).toMatchObject({
    eligible: true,
    completed: true,
    application: null,
    prefill: { fullName: "Вера", email: "vera@example.com" },
  });
  // Everything but the phone, to show that the form is refused when a field is absent.
  const { phone, ...half } = person;
  expect((await ask("POST /diploma-applications", half)).status).toBe(400);
  const { body } = await ask("POST /diploma-applications", person);
  expect(body).toMatchObject({ status: "created", application: { status: "open", ...person } });
  expect((await ask("POST /diploma-applications", person)).body.status).toBe("updated");
  const { tickets } = (await send("GET /v1/support/tickets", undefined, token)).body;
  // An array has to match in length too, so this also proves that the second application opened no
  // second ticket.
  expect(tickets).toMatchObject([{ id: body.ticketId, kind: "diploma" }]);
});

test("an essay is read, and one that is too short comes back", async () => {
  const { ask, send, last } = await atTheEndOfACourse();
  const answer = { lessonId: last.id, questionId: last.checkpoints[0].id };
  const later = (minutes: number) => send("POST /local/clock", { advanceMs: minutes * MINUTE_MS });
  const status = async () =>
    (await ask("GET /assessment-submissions")).body.submissions.map(
      ({ status }: { status: string }) => status,
    );

  expect(await status()).toEqual([]);
  const sent = await ask("POST /assessment-submissions", { ...answer, text: "Мысль" });
  expect(sent.body).toMatchObject({ created: true, submission: { status: "pending", points: 0 } });
  // The review moves with the clock: pending at once, in review after 2 minutes, and decided when
  // 5 more have passed.
  await later(2);
  expect(await status()).toEqual(["in_review"]);
  // While the essay is being read, a new text is refused instead of replacing the one under
  // review.
  const again = await ask("POST /assessment-submissions", { ...answer, text: "Мысль" });
  expect(again.body.error).toBe("ASSESSMENT_LOCKED");
  await later(5);
  expect(await status()).toEqual(["needs_changes"]);

  const bytes = Buffer.from("План речи");
  // The token here belongs to this one upload and is not the account's. Size and checksum are
  // declared beforehand: the Cyrillic text has 9 characters but 17 bytes, hence bytes.length.
  const { uploadUrl, token, assetId } = (
    await ask("POST /assessment-upload-url", {
      ...answer,
      mimeType: "text/plain",
      byteSize: bytes.length,
      checksumSha256: createHash("sha256").update(bytes).digest("hex"),
      fileName: "../план.txt",
    })
  ).body;
  const withFile = { ...answer, attachmentAssetId: assetId };
  // The asset id exists already, but no bytes have arrived, so it can't be handed in yet.
  expect((await ask("POST /assessment-submissions", withFile)).status).toBe(400);
  const upload = (key: string, body: Buffer) =>
    fetch(`${uploadUrl}?token=${key}`, { method: "PUT", body: new Uint8Array(body) });
  expect((await upload("", bytes)).status).toBe(403);
  // Other bytes than those declared: 12 instead of 17, with another checksum. The refusal leaves
  // the token usable, as the next line shows.
  expect((await upload(token, Buffer.from("Другое"))).status).toBe(400);
  expect((await upload(token, bytes)).status).toBe(200);

  // The file goes to the submission that was sent back, so created is false and the list still
  // holds one entry.
  expect((await ask("POST /assessment-submissions", withFile)).body.created).toBe(false);
  await later(6);
  expect(await status()).toEqual(["approved"]);
});

test("a film goes on where it was left, and from the start once it is over", async () => {
  const { ask, last } = await atTheEndOfACourse();
  const path = `/lessons/${last.id}/video-position`;
  const nowhere = { positionSec: null, durationSec: null };
  expect((await ask(`GET ${path}`)).body).toEqual(nowhere);
  await ask(`POST ${path}`, { positionSec: 40, durationSec: 84 });
  expect((await ask(`GET ${path}`)).body).toEqual({ positionSec: 40, durationSec: 84 });
  // With 4 of 84 seconds left the film counts as over, and the stored position is given up. At 40
  // seconds it was kept.
  await ask(`POST ${path}`, { positionSec: 80, durationSec: 84 });
  expect((await ask(`GET ${path}`)).body).toEqual(nowhere);

  const { viewContext } = (await ask("GET ")).body;
  const visit = { ...viewContext, visitId: "1" };
  expect(v.parse(viewAckSchema, (await ask("POST /views", visit)).body)).toEqual({
    recorded: true,
  });
  // The visit must name the version of the course that the server gave out; another one is a
  // conflict.
  expect((await ask("POST /views", { ...visit, courseVersionId: "0" })).status).toBe(409);
});
