/** The longest first: the first one that fits is taken. */
const STEM_ENDINGS = `иями ться
  ыми ими ого его ому ему ами ями тся ешь ишь ете ите ают яют уют ить ать ять еть уть ыть
  ала ало али ила ило или
  ый ий ой ая яя ое ее ые ие ом ем ам ям ах ях ов ев ью ья ть ла ло ли
  л а я о е у ю ы и й ь`.split(/\s+/);

const SHORTEST_STEM = 4;

/** Small Russian letters and inner hyphens only, with "е" for "ё". */
export const normalizeRu = (text: string): string =>
  text
    .toLowerCase()
    .replaceAll("ё", "е")
    .replace(/[^а-я-]/g, "")
    .replace(/^-+|-+$/g, "");

/** The word without its ending, so that its forms compare as equal. */
export function stemRu(text: string): string {
  const word = normalizeRu(text);
  const ending = STEM_ENDINGS.find(
    (ending) => word.length - ending.length >= SHORTEST_STEM && word.endsWith(ending),
  );
  return ending ? word.slice(0, -ending.length) : word;
}

/** For comparing texts of any spelling: "Чек-лист №1" is "чек лист 1". */
export const normalizeForMatch = (text: string): string =>
  text
    .toLowerCase()
    .replaceAll("ё", "е")
    .replace(/[^\p{L}\p{N}]+/gu, " ")
    .trim();
