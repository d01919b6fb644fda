/** Writes every picture file into a folder: `tsx art/draw-all.ts dist`. */
import { mkdir, writeFile } from "node:fs/promises";
import { availableParallelism } from "node:os";
import { dirname, join } from "node:path";
import { PICTURE_FILES } from "./files";
import { pictureOf, tidyStudio } from "./studio";

const [target = "dist"] = process.argv.slice(2);
const start = performance.now();

// The largest ones first, so that none of them is left for the end.
const files = [...PICTURE_FILES.values()].sort((a, b) => a.width * a.height - b.width * b.height);
const names = new Set<string>();

async function drawOneByOne() {
  for (let file = files.pop(); file; file = files.pop()) {
    const picture = pictureOf(file);
    names.add(picture.name);
    const path = join(target, file.path);
    await mkdir(dirname(path), { recursive: true });
    await writeFile(path, await picture.data());
  }
}

await Promise.all(Array.from({ length: availableParallelism() + 2 }, drawOneByOne));
await tidyStudio(names);
const seconds = ((performance.now() - start) / 1000).toFixed(1);
console.log(`${PICTURE_FILES.size} pictures in ${seconds} s`);
