import { readdirSync, readFileSync } from "node:fs";
import { expect, test } from "vitest";

/*
 * Lower layers leave places where upper ones plug something in: late code, a handler, a listener. An
 * empty place fails in silence, so the code itself is searched for whoever fills it.
 */

const withoutComments = (text: string) => text.replace(/\/\*[\s\S]*?\*\/|^\s*\/\/.*$/gm, "");

const code = readdirSync("src", { recursive: true, encoding: "utf8" })
  .filter((file) => /\.tsx?$/.test(file) && !/\.test\.|testing\.ts|fake-|^dev\b/.test(file))
  .map((file) => withoutComments(readFileSync(`src/${file}`, "utf8")))
  .join("\n");

const namesOf = (place: RegExp) => [...code.matchAll(place)].map(([, name = ""]) => name);

const lateCode = namesOf(/export const (\w+) = create(?:ChunkPort|LateModule)<[^;]*>\(\);/g);
const functions = namesOf(
  /export (?:const|function) ((?:plugIn|install|register)[A-Z]\w*|set\w+(?:Handler|Listener|Controller|Opener))\b/g,
);

/** Late code may also be plugged in through a function, which is then one of the others. */
const places = [...lateCode.map((name) => `${name}.plugIn`), ...functions];

test.each(places)("%s is called", (name) => {
  const calls = new RegExp(`(?<!function )\\b${name.replace(".", "\\.")}(?:<[^()]*>)?[(;]`);
  expect(calls.test(code)).toBe(true);
});

test("the places are found", () => {
  expect(lateCode).toContain("streakSheet");
  expect(functions).toEqual(expect.arrayContaining(["plugInWakeLock", "setTileFlightController"]));
});
