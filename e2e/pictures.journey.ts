import sharp from "sharp";
import { PICTURE_FILES, type PictureFile } from "../art/files.ts";
import { expect, test } from "./journey.ts";

test("every picture answers in its size and format, and isn't loaded twice", async ({ server }) => {
  async function faultOf({ path, width, height, format }: PictureFile) {
    const answer = await fetch(server.url + path);
    if (!answer.ok) return `${path}: ${answer.status}`;
    const picture = await sharp(await answer.arrayBuffer()).metadata();
    const expected = `${format.replace("jpg", "jpeg")} ${width} x ${height}`;
    const found = `${picture.format} ${picture.width} x ${picture.height}`;
    if (found !== expected) return `${path}: ${found} instead of ${expected}`;

    const headers = { "if-none-match": answer.headers.get("etag") ?? "" };
    const second = await fetch(server.url + path, { headers });
    return second.status === 304 ? undefined : `${path}: loaded again`;
  }

  const files = [...PICTURE_FILES.values()];
  const faults: (string | undefined)[] = [];
  while (files.length > 0) faults.push(...(await Promise.all(files.splice(0, 50).map(faultOf))));
  expect(faults.filter(Boolean)).toEqual([]);
});
