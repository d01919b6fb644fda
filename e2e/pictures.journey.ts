/*
 * Fetches the built pictures from a local server and tests them in two ways. The first test
 * compares the decoded format and size with the entry in PICTURE_FILES and then asks again with
 * the etag; the second weighs the data and looks at the opacity along the edge. Both hand their
 * check to findFaults, which gathers the faults by path, so one run names the bad pictures
 * together instead of stopping at the first.
 */
import sharp from "sharp";
import { PICTURE_FILES, type PictureFile } from "../art/files.ts";
import { expect, type LocalServer, test } from "./journey.ts";

/** Tests every picture of the build, some at a time, and gives what is wrong. */
async function findFaults(faultOf: (file: PictureFile) => Promise<string | false>) {
  const files = [...PICTURE_FILES.values()];
  const faults: string[] = [];
  while (files.length > 0) {
    // Taking them out of the list limits the checks under way to 50 and also ends the loop. A
    // check that throws ends the whole search.
    const some = files.splice(0, 50);
    const found = await Promise.all(some.map(faultOf));
    faults.push(
      ...found.flatMap((fault, index) => (fault ? `${some[index]?.path}: ${fault}` : [])),
    );
  }
  return faults;
}

const load = async (server: LocalServer, path: string) =>
  Buffer.from(await (await fetch(server.url + path)).arrayBuffer());

test("every picture answers in its size and format, and isn't loaded twice", async ({ server }) => {
  const faults = await findFaults(async ({ path, width, height, format }) => {
    const answer = await fetch(server.url + path);
    if (!answer.ok) return String(answer.status);
    const picture = await sharp(await answer.arrayBuffer()).metadata();
    // The list says jpg where sharp says jpeg.
    const expected = `${format.replace("jpg", "jpeg")} ${width} x ${height}`;
    const found = `${picture.format} ${picture.width} x ${picture.height}`;
    if (found !== expected) return `${found} instead of ${expected}`;

    // An unchanged etag must bring a 304, which has no body.
    const headers = { "if-none-match": answer.headers.get("etag") ?? "" };
    const second = await fetch(server.url + path, { headers });
    return second.status !== 304 && "loaded again";
  });
  expect(faults).toEqual([]);
});

test("no picture is heavy, or cut off at its edge", async ({ server }) => {
  const faults = await findFaults(async ({ path, width, height, format }) => {
    const data = await load(server, path);
    // In KiB: a jpg of 800 x 600 may have 4 + 60 = 64, a png of that size 128.
    const most = (4 + (width * height) / 8000) * (format === "png" ? 2 : 1);
    if (data.length > most * 1024) return `${data.length} bytes`;

    // Stages and the round portrait fill their frame; everything else stands free in it.
    if (format === "jpg" || path.startsWith("/talsa-zeltova.")) return false;
    const side = 48;
    // After the resize one byte stands for a patch of the picture, so the outermost ring of 48 x
    // 48 covers a band at the edge, whatever the size.
    const alpha = await sharp(data)
      .ensureAlpha()
      .extractChannel("alpha")
      .resize(side, side, { fit: "fill" })
      .raw()
      .toBuffer();
    // An opaque top left corner tells a picture that fills its frame, where an opaque edge is
    // right.
    const isStage = (alpha[0] ?? 0) > 200;
    const edge = [...alpha].filter((_, at) => {
      const [x, y] = [at % side, Math.floor(at / side)];
      return [0, side - 1].includes(x) || [0, side - 1].includes(y);
    });
    return !isStage && Math.max(...edge) > 170 && "cut off";
  });
  expect(faults).toEqual([]);
});
