/**
 * Keeps the client within what the oldest phones know: iOS 15.4 and Android WebView 99. The build lowers
 * syntax and TypeScript's `lib` knows the language's calls; here is what neither of them sees.
 */
import { readdirSync, readFileSync } from "node:fs";
import { pathToFileURL } from "node:url";

export const BUILD_TARGETS = ["ios15.4", "safari15.4", "chrome99", "firefox102"];

type Rule = readonly [tooNew: RegExp, instead: string];

/** What keeps a file from running at all, so that no comment excuses it. */
const NEVER: Rule[] = [
  [/\(\?<[=!]/, "match what stands before too, as in (^|[^a-z])word, and put it back with $1"],
  [/\/[dgimsuy]*v[dgimsuy]*(?:[;,)]|\.test\()/, "use the flag u"],
];

/** A call behind `?.` or `typeof` is asked for first, and passes. */
const SCRIPT: Rule[] = [
  [/\.to(?:Sorted|Reversed|Spliced)\(/, "copy first: [...list].sort(), .reverse(), .splice()"],
  [/\.with\(/, "use list.map((old, at) => (at === index ? value : old))"],
  [/\b(?:Object|Map)\.groupBy\(|\bArray\.fromAsync\(/, "collect in a loop"],
  [/\bPromise\.(?:withResolvers|try)\(/, "use new Promise()"],
  [
    /(?<!\bv)\.(?:union|intersection|(?:symmetricD|d)ifference|is(?:Sub|Super)setOf)\(/,
    "filter a list",
  ],
  [/\.(?:keys|values|entries)\(\)\.(?:map|filter|find|some|every|toArray)\(/, "spread it first"],
  [/\bAbortSignal\.(?:timeout|any)\(/, "use an AbortController, with a timer or a listener"],
  [/\bURL\.(?:canParse|parse)\(/, "use parseUrl of core/util/parse-url"],
  [/(?:[pP]arams|query)\.size\b/, "look whether its toString() is empty"],
  [/\bResponse\.json\(/, "use new Response(JSON.stringify(value))"],
  [/\.bytes\(\)/, "use arrayBuffer()"],
  [/\.roundRect\(/, "draw the corners with arc() or arcTo()"],
  [/\bnew OffscreenCanvas\b/, 'use document.createElement("canvas")'],
  [/\brequestIdleCallback\(/, "use core/run-deferred"],
  [/\.startViewTransition\(/, "use ui/motion/run-screen-transition"],
  [/\.requestSubmit\(/, "call the form's handler"],
  [/\.(?:show|hide|toggle)Popover\(|\spopover(?:Target)?=/, "use ui/sheet/Sheet"],
  [/\bonScrollEnd\b|"scrollend"/, "wait for a pause in the scroll events"],
  [/\bnew (?:(?:Dec|C)ompressionStream|Intl\.DurationFormat|Highlight)\b/, "do without it"],
  [
    /\.(?:checkVisibility|showPicker|throwIfAborted|(?:is|to)WellFormed)\(/,
    "call it with ?.() and do without it where it is missing",
  ],
  [
    /\b(?:navigator\.(?:permissions|userActivation|wakeLock|audioSession)|screen\.orientation|CSS\.highlights)\./,
    "reach it with ?. and do without it where it is missing",
  ],
];

/** Whatever stands inside `@supports` passes. So does mere polish, such as `text-wrap`. */
const STYLE: Rule[] = [
  [/:has\(/, "set a class in the component, or use :focus-within, input:checked + …"],
  [/\d[dsl]v(?:h|w|min|max)\b/, "use calc(100 * var(--sv-vh)), or plain vh"],
  [
    /@container|\dcq(?:[whib]|min|max)\b/,
    "use @media and vw; in a TakeRoom, calc(80 * var(--sv-room-h))",
  ],
  [/\dr?lh\b/, "use em"],
  [/^\s*(?:translate|scale|rotate):/, "use transform"],
  [/\boverflow(?:-[xy])?: clip/, "use hidden, or clip-path"],
  [/\bfield-sizing:/, "use ui/kit/GrowingField"],
  [/\b(?:color-mix|light-dark|oklch|oklab)\(|\(from /, "use a token, or rgb(… / alpha)"],
  [/\bsubgrid\b/, "repeat the columns"],
  [/: safe /, "centre with auto margins"],
  [/[ (](?:round|mod|rem|abs|sign|pow|sqrt|sin|cos|tan)\(/, "work it out in the component"],
  [/\blinear\(/, "use cubic-bezier() or keyframes"],
  [/@starting-style|\ballow-discrete\b|\binterpolate-size:/, "use an animation"],
  [/\b(?:animation|scroll|view)-timeline:|\boffset-path:/, "move it from the component"],
  [/\banchor-name:|\bposition-(?:anchor|area):/, "place it inside a positioned parent"],
  [/@scope|:nth-[a-z-]+\([^)]* of |:user-(?:in)?valid|:popover-open|:modal\b/, "set a class"],
];

/** On the line or just above it, followed by what they get instead. */
const EXCUSE = "Old phones:";

const blankOut = (text: string) => text.replace(/[^\n]/g, " ");
const withoutComments = (text: string) =>
  text.replace(/(?<=^|[\s{])(?:\/\*[\s\S]*?\*\/|\/\/.*)/g, blankOut);
/** The formatter closes a block at the depth at which it was opened. */
const withoutSupports = (css: string) => css.replace(/^( *)@supports[\s\S]*?^\1\}/gm, blankOut);

/** One line for each thing in the file that the oldest phones don't know. */
export function findTooNew(file: string, text: string): string[] {
  const isStyle = file.endsWith(".css");
  const code = isStyle ? withoutSupports(withoutComments(text)) : withoutComments(text);
  const lines = text.split("\n");

  const find = (rules: Rule[], mayBeExcused: boolean) =>
    rules.flatMap(([tooNew, instead]) =>
      [...code.matchAll(new RegExp(tooNew, "gm"))].flatMap(({ 0: found, index }) => {
        const line = code.slice(0, index + found.length).split("\n").length;
        const near = lines.slice(Math.max(0, line - 2), line).join("\n");
        const isExcused = near.includes(EXCUSE) || (!isStyle && /\btypeof /.test(near));
        return mayBeExcused && isExcused ? [] : [`${file}:${line}: ${found.trim()} → ${instead}`];
      }),
    );
  return isStyle ? find(STYLE, true) : [...find(NEVER, false), ...find(SCRIPT, true)];
}

const NEVER_SHIPPED = /\.test\.|\/(?:testing|fake-[^/.]+)\.tsx?$|^src\/dev\//;

if (import.meta.url === pathToFileURL(process.argv[1] ?? "").href) {
  const faults = readdirSync("src", { recursive: true, encoding: "utf8" })
    .map((file) => `src/${file.replaceAll("\\", "/")}`)
    .filter((file) => /\.(?:tsx?|css)$/.test(file) && !NEVER_SHIPPED.test(file))
    .concat("index.html")
    .flatMap((file) => findTooNew(file, readFileSync(file, "utf8")));
  if (faults.length > 0) {
    console.error(`Too new for iOS 15.4 or Android WebView 99:\n${faults.join("\n")}`);
    console.error(`Where they can do without it, say how in a comment just above: "${EXCUSE} …".`);
    process.exitCode = 1;
  }
}
