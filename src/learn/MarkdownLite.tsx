import { createElement, Fragment, type ReactNode } from "react";
import { classifyOutsideLink, filtersOutsideLinks, hideContactLinks } from "../core/outside-links";
import "./MarkdownLite.css";

interface MarkdownLiteProps {
  text: string;
  className?: string;
  /** When nothing of the text may be shown. */
  fallback?: string;
}

/** What the server writes for courses: paragraphs, *emphasis* and bare addresses. */
export function MarkdownLite({
  text,
  className = "markdown-lite",
  fallback = "Материал урока",
}: MarkdownLiteProps) {
  const filtering = filtersOutsideLinks();
  const paragraphs = (hideContactLinks(text.trim(), filtering).trim() || fallback)
    .split(/\n{2,}/)
    .map((paragraph) => paragraph.trim())
    .filter(Boolean);
  const drawLine = (line: string, index: number) => [
    index > 0 && createElement("br"),
    withLinks(line, filtering),
  ];
  const drawParagraph = (paragraph: string) =>
    createElement("p", null, ...paragraph.split("\n").flatMap(drawLine));
  return createElement("div", { className }, ...paragraphs.map(drawParagraph));
}

/** Stands around the number of an address that was taken out of the line. */
const MARK = "\uE000";
const ADDRESS = /https?:\/\/[^\s<]+/gi;

/** The stars and underscores of an address are no emphasis, so it waits outside meanwhile. */
function withLinks(line: string, filtering: boolean): ReactNode {
  const addresses: string[] = [];
  const marked = line.replaceAll(MARK, "").replace(ADDRESS, (address) => {
    addresses.push(address);
    return `${MARK}${addresses.length - 1}${MARK}`;
  });
  // Every second part is the number of an address.
  const drawPart = (part: string, index: number) =>
    index % 2 === 0 ? part : createElement(Address, { to: addresses[Number(part)], filtering });
  const drawText = (text: string) => inOrder(text.split(MARK).map(drawPart));
  return withEmphasis(marked, drawText);
}

function Address({ to = "", filtering }: { to?: string; filtering: boolean }) {
  const linkClass = classifyOutsideLink(to, filtering);
  if (linkClass === "drop") return null;
  if (linkClass === "text") return to;
  return (
    <a href={to} target="_blank" rel="noreferrer">
      {to}
    </a>
  );
}

const EMPHASIS = new RegExp(
  [
    "\\*\\*\\*(?<boldItalic>[^*\\n]+?)\\*\\*\\*",
    "\\*\\*(?<bold>.+?)\\*\\*",
    "__(?<underline>[^\\s_](?:.*?[^\\s_])?)__(?![\\p{L}\\p{N}_])",
    "\\*(?<italic>[^*\\n]+)\\*(?!\\*)",
  ].join("|"),
  "gsu",
);

/** An underline doesn't begin inside a word, nor italics right behind another star. */
function* findEmphasis(text: string) {
  const search = new RegExp(EMPHASIS);
  for (let match = search.exec(text); match; match = search.exec(text)) {
    const before = text.slice(Math.max(0, match.index - 2), match.index);
    const { underline, italic } = match.groups ?? {};
    const isGlued = underline ? /[\p{L}\p{N}_]$/u.test(before) : italic && before.endsWith("*");
    if (isGlued) search.lastIndex = match.index + 1;
    else yield match;
  }
}

function withEmphasis(text: string, drawText: (text: string) => ReactNode): ReactNode {
  const parts: ReactNode[] = [];
  let end = 0;
  for (const match of findEmphasis(text)) {
    const { boldItalic, bold, underline, italic } = match.groups ?? {};
    parts.push(
      drawText(text.slice(end, match.index)),
      boldItalic && (
        <strong>
          <em>{drawText(boldItalic)}</em>
        </strong>
      ),
      bold && <strong>{withEmphasis(bold, drawText)}</strong>,
      underline && <u>{withEmphasis(underline, drawText)}</u>,
      italic && <em>{drawText(italic)}</em>,
    );
    end = match.index + match[0].length;
  }
  return inOrder([...parts, drawText(text.slice(end))]);
}

/** Parts that stay in their places need no keys. */
const inOrder = (parts: ReactNode[]) => createElement(Fragment, null, ...parts);
