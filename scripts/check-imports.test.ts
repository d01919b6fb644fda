/*
 * Tries the import rules on made-up paths, so no file has to exist. Single imports go through
 * importFault, names that differ in case through findTwins, and whole lists of imports through
 * findCircles. The expected faults are the exact messages, so rewording one means changing it here
 * too.
 */
import { expect, test } from "vitest";
import { findCircles, findTwins, type Import, importFault } from "./check-imports";

// Both paths lack src/, which the test puts in front. A file directly in practice/hub is open to
// other features, while practice/hub/parts/Tile lies one folder deeper and is closed. The insides
// of trainers/framework are open to the other trainers, but not to home.
test.each([
  ["home/HomeScreen", "ui/kit/Button", undefined],
  ["core/session/scope", "api/flags", "a lower layer imports from an upper one"],
  ["home/HomeScreen", "app/navigation", "a lower layer imports from an upper one"],
  ["home/HomeScreen", "practice/tiles", undefined],
  ["home/HomeScreen", "practice/hub/parts/Tile", "reaches into another feature's subfolder"],
  ["app/screens/lazy-screens", "practice/hub/PracticeHubScreen", undefined],
  ["ui/kit/Button", "dev/kit/Bars", "a lower layer imports from an upper one"],
  ["home/today/Card", "home/copy/texts", undefined],
  ["trainers/impromptu/Round", "trainers/framework/round/Frame", undefined],
  [
    "trainers/impromptu/Round",
    "trainers/retell/parts/Text",
    "reaches into another feature's subfolder",
  ],
  ["home/HomeScreen", "trainers/framework/round/Frame", "reaches into another feature's subfolder"],
])("%s may import %s: %s", (from, to, fault) => {
  expect(importFault(`src/${from}`, `src/${to}`)).toBe(fault);
});

test("a file and another in other letters are one to some disks", () => {
  const files = ["src/Line.css", "src/Line.tsx", "src/Line.test.tsx", "src/line.ts", "art/line.ts"];
  // Only the endings .ts and .tsx are cut off, so Line.tsx and line.ts meet as one name, while
  // Line.css and Line.test.tsx keep theirs. The line in art has another folder and is no twin.
  expect(findTwins(files)).toEqual(["src/Line and src/line: one name to a Mac or Windows"]);
});

const FOR_TESTS = "product code imports what is for tests";
const NOT_FOR_SERVER = "the server may import only the client's core, api, voice";

// These paths begin at the project's root. A helper such as src/core/testing.ts may import other
// helpers but still obeys the layers; only a .test file in the client is free of them, and one on
// the server is not.
test.each([
  ["src/home/Home.tsx", "src/home/testing", FOR_TESTS],
  ["src/home/Home.tsx", "src/voice/mic/fake-microphone", FOR_TESTS],
  ["src/api/endpoint.ts", "server/testing.ts", FOR_TESTS],
  ["server/app.ts", "src/api/testing", FOR_TESTS],
  ["src/home/Home.tsx", "src/home/ab-testing", undefined],
  ["src/home/Home.browser.test.tsx", "src/app/testing", undefined],
  ["src/learn/courses/testing.tsx", "src/api/testing", undefined],
  ["src/voice/mic/fake-microphone.ts", "src/voice/testing", undefined],
  ["src/core/testing.ts", "src/api/testing", "a lower layer imports from an upper one"],
  ["server/app.ts", "src/voice/feedback/focus", undefined],
  ["server/app.ts", "server/families/levels", undefined],
  ["server/app.ts", "src/ui/links", NOT_FOR_SERVER],
  ["server/app.test.ts", "src/trainers/levels/texts", NOT_FOR_SERVER],
])("%s may import %s: %s", (from, to, fault) => {
  expect(importFault(from, to)).toBe(fault);
});

// Each circle lists the positions of its imports. In the case of three, the walk starts at profile
// and meets home again after import 3, so import 0, the way there, is cut off and 1, 2, 3 remain.
test.each<[string, string[], number[][]]>([
  ["two features", ["home/a > profile/b", "profile/c > home/d/e"], [[0, 1]]],
  ["two of one wing", ["learn/a/x > learn/b/x", "learn/b/y/z > learn/a/y"], [[0, 1]]],
  [
    "three, without the way there",
    ["profile/a > home/a", "home/a > learn/a/x", "learn/a/y > shell/b/x", "shell/b/y > home/b"],
    [[1, 2, 3]],
  ],
  ["through a wing's loose file", ["learn/a/x > learn/top", "learn/top > learn/a/y"], [[0, 1]]],
  ["two different loose files", ["learn/a/x > learn/low", "learn/high > learn/a/x"], []],
  ["other features of the same wings", ["learn/a/x > shell/a/x", "shell/b/x > learn/b/x"], []],
  [
    "two ways to one feature",
    ["home/a > learn/a/x", "home/a > shell/a/x", "shell/a/x > learn/a/x"],
    [],
  ],
  ["inside one feature", ["home/a/x > home/b/x", "home/b/y > home/a/y"], []],
  [
    "back only for tests",
    ["home/a > profile/a", "profile/testing > home/a", "profile/a.test > home/a"],
    [],
  ],
])("circles: %s", (_name, lines, circles) => {
  // The importing side gets its ending and the imported one none, as in real imports.
  const imports = lines.map((line): Import => {
    const [from, to] = line.split(" > ");
    return [`src/${from}.ts`, `src/${to}`];
  });
  expect(findCircles(imports)).toEqual(circles.map((circle) => circle.map((at) => imports[at])));
});
