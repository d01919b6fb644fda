/** In lower case, with every character at the place it had. "İ" alone would become two units. */
export function lowerCaseInPlace(text: string): string {
  const lower = text.toLowerCase();
  if (lower.length === text.length) return lower;
  const lowerAlone = (character: string) => {
    const changed = character.toLowerCase();
    return changed.length === character.length ? changed : character;
  };
  return Array.from(text, lowerAlone).join("");
}
