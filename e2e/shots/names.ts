import type { Page } from "@playwright/test";

/** Names on the screens that most walks pass, which are meant to differ from what is seen. */
const FIXED_NAMES = [
  /^Не показывать этот совет$/,
  /^Что такое Sanvel\?$/,
  /^Диагностика и занятия с Тальсой$/,
  /^Крутить: /,
  /\. Путь уровней$/,
  /^Начнём через /,
  /: .+, выбрать$/,
];

/**
 * Who speaks to their phone says what they see: a control's name begins with its words, or in a card
 * with one of its lines.
 */
export async function findStrangeNames(page: Page, fixed: RegExp[]): Promise<string[]> {
  const controls = await page
    .locator(":is(button, a, [role=button], [role=radio], [role=tab], [role=switch])[aria-label]")
    // A marked word is named after its kind first.
    .and(page.locator(":not(.sv-transcript *)"))
    .filter({ visible: true })
    .evaluateAll((all: HTMLElement[]) =>
      // biome-ignore lint/performance/useDomNodeTextContent: only what shows is to be read
      all.map((one) => ({ name: one.ariaLabel ?? "", lines: one.innerText.split("\n") })),
    );
  return controls.flatMap(({ name, lines }) => {
    // A single letter or a number is a mark, not a word.
    const words = lines.filter((line) => /\p{L}{2}/u.test(line));
    const isFixed = [...FIXED_NAMES, ...fixed].some((pattern) => pattern.test(name));
    const opening = lines.slice(0, lines.indexOf(words[0] ?? "") + 1).join("");
    const begins = [opening, ...words, ...words.map(withoutOrdinal)].some((line) =>
      lettersOf(name).startsWith(lettersOf(line)),
    );
    if (isFixed || begins || words.length === 0) return [];
    return [`the name «${name}» doesn't begin with what is seen, «${words.join(" / ")}»`];
  });
}

const lettersOf = (text: string) => text.toLowerCase().replace(/[^\p{L}\p{N}]/gu, "");

const withoutOrdinal = (line: string) => line.replace(/^\d+\s/, "");
