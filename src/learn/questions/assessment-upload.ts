/*
 * Sends the file of an essay in two steps: the course API is asked for a target, then the bytes go
 * by PUT to the address it names. The request tells the type, size and SHA-256 of the file, and
 * the target must repeat type and size before the bytes leave. Each failure throws, so a caller
 * gets an asset id only once the storage has answered with success.
 */
import * as v from "valibot";
import { ask, readShape } from "../../api/endpoint";
import { holdSession } from "../../core/session/hold-session";
import { sha256Hex } from "../../core/util/sha256-hex";
import {
  ESSAY_ATTACHMENT_MAX_BYTES,
  ESSAY_ATTACHMENT_TYPES,
  isAcceptedEssayFile,
} from "./essay-rules";

interface UploadRequest {
  lessonId: string;
  questionId: string;
  mimeType: string;
  byteSize: number;
  checksumSha256: string;
  fileName: string;
}

const filled = v.pipe(v.string(), v.nonEmpty());

const uploadTargetSchema = v.object({
  assetId: filled,
  uploadUrl: v.pipe(v.string(), v.url(), v.regex(/^https?:/i)),
  token: filled,
  mimeType: v.pipe(v.string(), v.toLowerCase(), v.picklist(ESSAY_ATTACHMENT_TYPES)),
  byteSize: v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(ESSAY_ATTACHMENT_MAX_BYTES)),
});
type AssessmentUploadTarget = v.InferOutput<typeof uploadTargetSchema>;

async function requestAssessmentUploadUrl(
  token: string,
  courseId: string,
  body: UploadRequest,
): Promise<AssessmentUploadTarget> {
  const path = `/v1/courses/${encodeURIComponent(courseId)}/assessment-upload-url` as const;
  const answer = await ask(token, `POST ${path}`, body);
  return readShape(uploadTargetSchema, answer, "COURSE_ASSESSMENT_UPLOAD_RESPONSE_INVALID");
}

/**
 * Other parameters of the address stay, and a token already there is replaced: with the token `t`,
 * `?a=1` becomes `?a=1&token=t`.
 */
function withUploadToken(address: string, token: string): string {
  const url = new URL(address);
  url.searchParams.set("token", token);
  return url.href;
}

/** Gives the id under which the answer names its file. */
export async function uploadAssessmentAttachment(
  token: string,
  courseId: string,
  { lessonId, questionId, file }: { lessonId: string; questionId: string; file: File },
): Promise<string> {
  // Taken before the first wait, so that the later checks compare with the session in which the
  // upload began.
  const sameSession = holdSession(token);
  if (!isAcceptedEssayFile(file)) throw new Error("COURSE_ASSESSMENT_FILE_INVALID");

  const mimeType = file.type.toLowerCase();
  const bytes = await file.arrayBuffer();
  const target = await requestAssessmentUploadUrl(token, courseId, {
    lessonId,
    questionId,
    mimeType,
    byteSize: file.size,
    checksumSha256: await sha256Hex(bytes),
    fileName: file.name,
  });
  // Both types are in lower case by now, one through the schema and one through `mimeType` above,
  // so a difference in case alone is no mismatch.
  if (target.mimeType !== mimeType || target.byteSize !== file.size) {
    throw new Error("COURSE_ASSESSMENT_UPLOAD_RESPONSE_MISMATCH");
  }

  sameSession();
  // Straight to the storage, which must not get the member's token.
  const stored = sameSession(
    await fetch(withUploadToken(target.uploadUrl, target.token), {
      method: "PUT",
      headers: { "content-type": target.mimeType, "x-upsert": "false" },
      body: bytes,
    }),
  );
  // `fetch` rejects when the network fails but not on an HTTP error status, which has to be looked
  // for here.
  if (!stored.ok) throw new Error("COURSE_ASSESSMENT_UPLOAD_FAILED");
  return target.assetId;
}
