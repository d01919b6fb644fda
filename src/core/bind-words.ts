const NO_BREAK = "\u00a0";

/** So that no line ends in a short word or begins with a dash, and a number keeps its unit. */
export const bindWords = (text: string): string =>
  text.split(" ").reduce((line, word) => line + (isBound(line, word) ? NO_BREAK : " ") + word);

function isBound(line: string, next: string): boolean {
  const [last = ""] = line.match(/[^\s«(]+$/) ?? [];
  return next === "—" || /^(\p{L}{1,2}|.*\d)$/u.test(last);
}
