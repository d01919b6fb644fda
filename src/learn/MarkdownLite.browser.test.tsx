/*
 * Renders MarkdownLite in a browser and compares the HTML it produces. The link tests render the
 * same text twice, before and after a stubbed phone shell is loaded, to see both the filtered and
 * the unfiltered result.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { loadNativeShellInfo } from "../core/host/shell-info";
import { MarkdownLite } from "./MarkdownLite";

const htmlOf = async (text: string) => {
  const { container } = await render(<MarkdownLite text={text} />);
  return container.querySelector(".markdown-lite")?.innerHTML;
};
/** The Android app from the product's own site. */
async function showAllLinks() {
  // Only the site store and the platform matter to these tests; the rest fills out the shape of a
  // shell's answer.
  const info = async () => ({
    platform: "android",
    bridgeVersion: 1,
    appVersion: "1.4",
    build: "1",
    osVersion: "15",
    store: "site",
    capabilities: {},
  });
  const Plugins = { SanvelNativeShell: { info } };
  vi.stubGlobal("phoneShell", {
    isNativePlatform: () => true,
    getPlatform: () => "android",
    Plugins,
  });
  // The stub has to be in place before this call, which is what reads the shell's information.
  await loadNativeShellInfo();
}

// A line with only a space doesn't separate paragraphs, since that takes adjacent line breaks. In
// the last case the marker characters are stripped from the input, so the 0 between them stays a
// digit and isn't taken for the number of an address.
test.each([
  ["  ", "<p>Материал урока</p>"],
  ["Раз\n\n\nДва\nтри", "<p>Раз</p><p>Два<br>три</p>"],
  ["Раз\n \nдва", "<p>Раз<br> <br>два</p>"],
  ["**Шаг:** тише", "<p><strong>Шаг:</strong> тише</p>"],
  ["***слово***", "<p><strong><em>слово</em></strong></p>"],
  ["2*3*4", "<p>2<em>3</em>4</p>"],
  ["**тезис *и* вывод**", "<p><strong>тезис <em>и</em> вывод</strong></p>"],
  [
    "__важно__, но не в__сло__ве и не __ так __",
    "<p><u>важно</u>, но не в__сло__ве и не __ так __</p>",
  ],
  ["**без пары", "<p>**без пары</p>"],
  ["а\uE0000\uE000б", "<p>а0б</p>"],
])("draws %j", async (text, html) => {
  expect(await htmlOf(text)).toBe(html);
});

test("an address keeps its stars, and leads out only where the store allows it", async () => {
  // The address runs up to the next space, so the final full stop belongs to it, and its stars
  // would turn "b" italic if they were read as emphasis.
  const text = "**Читать** https://example.org/a*b*c.";
  expect(await htmlOf(text)).toBe("<p><strong>Читать</strong> https://example.org/a*b*c.</p>");

  await showAllLinks();
  const link = '<a href="https://example.org/a*b*c." target="_blank" rel="noreferrer">';
  expect(await htmlOf(text)).toContain(`${link}https://example.org/a*b*c.</a>`);
});

test("a text that only leads to the messenger is replaced", async () => {
  expect(await htmlOf("Пишите в личку @talsa_help.")).toBe("<p>Материал урока</p>");
  await showAllLinks();
  expect(await htmlOf("Пишите в личку @talsa_help.")).toContain("@talsa_help");
});
