import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import sharp from "sharp";
import { expect, test } from "vitest";
import { resolveArtFallback } from "../src/ui/art-fallback";
import { draw, sheetOf } from "./draw";
import { PICTURE_FILES } from "./files";
import { findDrawing } from "./find";
import { PICTURES } from "./pictures";

const paths = [...PICTURE_FILES.keys()];

test("every file has its drawing, and no drawing lies idle", () => {
  const drawings = paths.map((path) => findDrawing(path)?.drawing);
  expect(paths.filter((_, index) => !drawings[index])).toEqual([]);

  const shown = new Set(drawings);
  const idle = [...PICTURES].flatMap(([name, picture]) => [
    ...("svg" in picture && !shown.has(picture) ? [name] : []),
    ...("layers" in picture ? Object.entries(picture.layers) : [])
      .filter(([, drawing]) => !shown.has(drawing))
      .map(([layer]) => `${name}-${layer}`),
  ]);
  expect(idle).toEqual([]);
});

test.each([
  "/trainers/reel/role-founder.webp", // a stage, cut off around a packaged piece
  "/trainers/library/role-chef.webp", // the same kind as a landscape
  "/result/row-numbers-glow.webp", // light that fades out
  "/calendar/entry@2x.webp",
  "/talsa-zeltova.png",
  "/communications/mascot-v1/welcome.jpg",
  "/trainers/self-b10/self-who-badge.svg",
])("%s is drawn in its size and format", async (path) => {
  const file = PICTURE_FILES.get(path);
  const found = findDrawing(path);
  if (!file || !found) throw new Error("no such picture");
  const data = await draw(sheetOf(found.drawing, file), file);
  const { width, height, format } = await sharp(data).metadata();
  expect({ width, height, format }).toEqual({
    width: file.width,
    height: file.height,
    format: file.format.replace("jpg", "jpeg"),
  });
  expect((await sharp(data).stats()).isOpaque).toBe(/role|jpg/.test(path));
});

/* Names in the client and in what the local server tells it */

/** What a source quotes, or a style sheet has in brackets, and what begins at the site's root. */
const ADDRESS = /"(\/[^"\s]*)"|`(\/(?:[^`$\s]|\$\{[^}]*\})*)`|url\(["']?(\/[^)"']+)/g;

/** Addresses of pictures that aren't ours to draw. */
const FROM_ELSEWHERE = [
  /^\/nothing\./, // shows on the kit page what a missing picture leaves
  /^\/(media|share)\//, // made by the local server itself
  /^\/achievements\/\$\{[\w.]+\}\.svg$/, // for awards that are newer than the client
  /^\/achievements\/mascot-v2\//, // awards in layers: the manifest lists none yet
];

const folderOf = (path: string) => path.slice(0, path.lastIndexOf("/"));
const folders = new Set(paths.map(folderOf).filter(Boolean));

/** Whether a file answers to the address, whatever its variables fill in. */
function isDrawn(address: string): boolean {
  const parts = address.split(/\$\{[^}]*\}/).map((part) => part.replace(/[.+]/g, "\\$&"));
  const isWhole = /\.(\w+|\$\{[^}]*\})$/.test(address);
  const pattern = new RegExp(`^${parts.join(".+")}${isWhole ? "" : "(@\\dx)?\\.\\w+"}$`);
  return paths.some((path) => pattern.test(path));
}

test("no source names a picture that isn't drawn", () => {
  const missing = ["src", "server"].flatMap((root) =>
    readdirSync(root, { recursive: true, encoding: "utf8" })
      .filter((file) => /(?<!\.test)\.(tsx?|css|json)$/.test(file))
      .flatMap((file) => {
        const source = readFileSync(join(root, file), "utf8");
        const addresses = [...source.matchAll(ADDRESS)]
          .map(([, quoted, template, url]) => quoted ?? template ?? url ?? "")
          .filter((address) => !FROM_ELSEWHERE.some((pattern) => pattern.test(address)))
          .map(resolveArtFallback)
          // Some are written without their end, which depends on the screen.
          .filter(
            (address) => /\.(webp|png|jpe?g|svg)$/.test(address) || folders.has(folderOf(address)),
          );
        return addresses.filter((address) => !isDrawn(address)).map((name) => `${file}: ${name}`);
      }),
  );
  expect(missing).toEqual([]);
});
