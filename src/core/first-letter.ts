export const upperFirst = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

export const lowerFirst = (text: string) => text.charAt(0).toLowerCase() + text.slice(1);

/** For a sentence that goes on inside another one: "AI-разбор" keeps its capitals. */
export function lowerFirstUnlessAbbreviation(text: string): string {
  const second = text.charAt(1);
  return second !== second.toLowerCase() ? text : lowerFirst(text);
}
