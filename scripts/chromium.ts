/*
 * Looks for an installed Chromium or Chrome by testing which of the likely paths exist.
 */
import { existsSync } from "node:fs";
import { delimiter, join } from "node:path";

const NAMES = ["chromium", "chromium-browser", "google-chrome", "google-chrome-stable", "chrome"];

const INSTALLED = [
  "/Applications/Google Chrome.app/Contents/MacOS/Google Chrome",
  "/Applications/Chromium.app/Contents/MacOS/Chromium",
  join(process.env.PROGRAMFILES ?? "C:\\Program Files", "Google/Chrome/Application/chrome.exe"),
  join(process.env.LOCALAPPDATA ?? "", "Google/Chrome/Application/chrome.exe"),
];

/** The browser that tests drive: the setting CHROMIUM, else one on PATH, else a usual place. */
export function findChromium(): string | undefined {
  // Taken as it stands, without a look whether the file exists; an empty setting counts as none.
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  const folders = (process.env.PATH ?? "").split(delimiter);
  const onPath = folders.flatMap((folder) => NAMES.map((name) => join(folder, name)));
  // The order of folders outweighs that of NAMES: chrome in the first folder wins over chromium in
  // the second.
  return [...onPath, ...INSTALLED].find((file) => existsSync(file));
}
