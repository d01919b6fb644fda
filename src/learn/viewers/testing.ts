/** A document of empty pages with a number each, in the fewest bytes that a reader takes. */
export function tinyPdf(pageCount: number): Uint8Array {
  const numbers = Array.from({ length: pageCount }, (_, index) => index + 1);
  const pages = numbers.map((number) => {
    const text = `BT /F 40 Tf 40 300 Td (${number}) Tj ET`;
    return `${10 + 2 * number} 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 420 595]/Contents ${11 + 2 * number} 0 R/Resources<</Font<</F 3 0 R>>>>>>endobj
${11 + 2 * number} 0 obj<</Length ${text.length}>>stream
${text}
endstream endobj`;
  });
  const kids = numbers.map((number) => `${10 + 2 * number} 0 R`).join(" ");
  return new TextEncoder().encode(`%PDF-1.4
1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj
2 0 obj<</Type/Pages/Count ${pageCount}/Kids[${kids}]>>endobj
3 0 obj<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>endobj
${pages.join("\n")}
trailer<</Root 1 0 R>>
%%EOF`);
}
