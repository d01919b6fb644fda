import { readFile } from "node:fs/promises";
import type { Call } from "../answers";
import { drawCard } from "./card";
import { makeFilm } from "./film";
import { writePdf } from "./pdf";
import { hum } from "./sound";

/**
 * What content says of a film, a sound, a picture or a document. None of them is kept: they are made
 * from these words when somebody asks.
 */
export interface MediaPlan {
  url?: string;
  /** Set for a document: the material, or the file of a lesson. */
  contentUnitId?: string;
  assetId?: string;
  mimeType: string;
  description?: string;
  durationSec?: number;
  title?: string;
  /** The text of a document, page by page. */
  pages?: string[];
  /** The text of a picture. */
  text?: string;
  width?: number;
  height?: number;
}

const make: Record<string, (plan: MediaPlan) => Buffer | Promise<Buffer>> = {
  "application/pdf": ({ title = "", pages = [] }) => writePdf(title, pages),
  "audio/wav": ({ description = "", durationSec = 1 }) => hum(description, durationSec),
  "image/svg+xml": ({ url }) => readFile(new URL(`../content${url}`, import.meta.url)),
  "image/webp": async ({ text = "", width = 1080, height = 1350 }) =>
    (await drawCard(text, width, height)).webp().toBuffer(),
  "video/mp4": ({ description = "", durationSec = 1 }) => makeFilm(description, durationSec),
};

/** Players ask for a film in many parts. */
let latest: { plan: string; bytes: Buffer } | undefined;

/** Answers with the whole file, or with the part that a player wants. */
export async function answerMedia(c: Call, plan: MediaPlan): Promise<Response> {
  const name = JSON.stringify(plan);
  if (latest?.plan !== name) {
    latest = { plan: name, bytes: (await make[plan.mimeType]?.(plan)) ?? Buffer.alloc(0) };
  }
  const { bytes } = latest;
  const headers = { "content-type": plan.mimeType, "accept-ranges": "bytes" };
  const [, first, last] = c.req.header("range")?.match(/^bytes=(\d+)-(\d*)$/) ?? [];
  if (first === undefined) return new Response(new Uint8Array(bytes), { headers });

  const start = Number(first);
  const end = Math.min(Number(last || Number.POSITIVE_INFINITY), bytes.length - 1);
  return new Response(new Uint8Array(bytes.subarray(start, end + 1)), {
    status: 206,
    headers: { ...headers, "content-range": `bytes ${start}-${end}/${bytes.length}` },
  });
}
