/*
 * Spells out the inflected forms of Russian verbs and adjectives by adding lists of endings to a
 * stem. A verb loses its reflexive particle, gets a present from a table or from the ending of its
 * infinitive, then a past, and takes the particle back on each form. An adjective is sorted by the
 * last consonant of its stem, which decides its endings and how it is compared. The rules are
 * generous, so the sets also hold strings that are not words.
 */
import { CONSONANT_ALTERNATIONS, isReflexive } from "./word-keys";

/* The forms of verbs and of short adjectives, whose keys alone would say too little. */

const words = (text: string) => text.trim().split(/\s+/);

const FIRST_AFTER_VOWEL = words("ю ешь ет ем ете ют й йте");
const FIRST_AFTER_CONSONANT = words("у ешь ет ем ете ут и ите");
const SECOND = words("у ю ишь ит им ите и");
const PAST = words("л ла ло ли");

const HARD = words("ый ой ая ое ые ого ому ым ом ую ою");
const SOFT = words("ий яя ее ие его ему им ем юю ею ей");
const VELAR = words("ий ой ая ое ие ого ому им ом ую ою");
const HUSHING = [...VELAR, ...words("ее его ему ем ей")];
const HARD_PLURAL = words("ых ыми");
const SOFT_PLURAL = words("их ими");

interface IrregularVerb {
  present: readonly string[];
  isSecond?: boolean;
  past?: string;
  masculinePast?: string;
}

const IRREGULAR_VERBS: Readonly<Record<string, IrregularVerb>> = {
  шептать: { present: ["шепч"] },
  бормотать: { present: ["бормоч"] },
  трепетать: { present: ["трепещ"] },
  трепать: { present: ["трепл"] },
  двигать: { present: ["движ"] },
  брести: { present: ["бред"], past: "бре" },
  плести: { present: ["плет"], past: "пле" },
  красть: { present: ["крад"], past: "кра" },
  дрожать: { present: ["дрож"], isSecond: true },
  трещать: { present: ["трещ"], isSecond: true },
  ворчать: { present: ["ворч"], isSecond: true },
  рассказать: { present: ["расскаж"] },
  высказать: { present: ["выскаж"] },
  добрать: { present: ["добер"] },
  пробрать: { present: ["пробер"] },
  остеречь: { present: ["остерег", "остереж"], past: "остерег", masculinePast: "остерег" },
  изречь: { present: ["изрек", "изреч"], past: "изрек", masculinePast: "изрек" },
};

/** Imperfective and perfective verbs that count as one word. */
const ASPECT_PAIRS: ReadonlyMap<string, string> = new Map(
  words(`
    обдумывать=обдумать осмысливать=осмыслить оценивать=оценить соображать=сообразить
    взвешивать=взвесить рассуждать=рассудить высказываться=высказаться выражаться=выразиться
    излагать=изложить изрекать=изречь изъясняться=изъясниться рассказывать=рассказать
    добираться=добраться пробираться=пробраться прогуливаться=прогуляться
    передвигаться=передвинуться предполагать=предположить содрогаться=содрогнуться
    съеживаться=съежиться остерегаться=остеречься прикидывать=прикинуть смекать=смекнуть
    вникать=вникнуть вдумываться=вдуматься`).map((pair) => pair.split("=") as [string, string]),
);

/**
 * An empty ending yields the bare stem, which is how the short masculine form and вник come about.
 */
const joined = (stem: string, ...endings: readonly (readonly string[])[]) =>
  endings.flat().map((ending) => stem + ending);

const isHushing = (letter: string) => /[жшщчц]/.test(letter);

/** All forms of the verb, and of the one that says it is done. */
export function verbForms(infinitive: string): Set<string> {
  // Looked up with the particle still on, as the pairs are written, and in one direction:
  // обдумывать also brings the forms of обдумать, but обдумать brings its own alone.
  const partner = ASPECT_PAIRS.get(infinitive);
  return new Set([...formsOfVerb(infinitive), ...(partner ? formsOfVerb(partner) : [])]);
}

function formsOfVerb(infinitive: string): string[] {
  const isOfOneself = isReflexive(infinitive);
  const verb = isOfOneself ? infinitive.slice(0, -2) : infinitive;
  // The table is keyed without the particle, so добраться finds добрать.
  const irregular = IRREGULAR_VERBS[verb];
  // рисовать leaves рисова for рисовал; красть can't be cut this way and brings кра for крал.
  const past = irregular?.past ?? verb.replace(/(?:ть|ти|чь)$/, "");
  const forms = [
    verb,
    ...(irregular ? irregularPresent(irregular) : regularPresent(verb)),
    ...joined(past, PAST),
  ];
  if (!isOfOneself) return [...forms, `${past}в`];
  // The particle is сь after a vowel and ся elsewhere: добрала gives добралась, добрал gives
  // добрался.
  return [...forms.map((form) => form + (/[аеиоуыэюя]$/.test(form) ? "сь" : "ся")), `${past}вшись`];
}

function irregularPresent({ present, isSecond, masculinePast }: IrregularVerb): string[] {
  const endings = isSecond
    ? [...SECOND, "ат", "а", "я"] // дрожат, дрожа
    : [...FIRST_AFTER_CONSONANT, "а", "я"];
  // Each stem takes all the endings, so остерег and остереж give остерегу and остережешь, but
  // остерегешь too.
  const forms = present.flatMap((stem) => joined(stem, endings));
  // PAST would only make остерегл, so the form without л is added whole.
  return masculinePast ? [...forms, masculinePast] : forms;
}

function regularPresent(verb: string): string[] {
  const stem = verb.slice(0, -2);
  // рисовать, рисую
  if (/.[ое]вать$/.test(verb)) {
    // The suffix may turn into у or ю, or may stay: танцевать needs танцую, воевать воюю, успевать
    // успеваю. All three are built, whichever the verb needs.
    const head = verb.slice(0, -5);
    return [
      ...joined(`${head}у`, FIRST_AFTER_VOWEL, ["я"]),
      ...joined(`${head}ю`, FIRST_AFTER_VOWEL, ["я"]),
      ...joined(stem, FIRST_AFTER_VOWEL),
    ];
  }
  // вникнуть, вникну, вник
  if (verb.endsWith("нуть")) {
    const present = verb.slice(0, -3);
    return [
      ...joined(present, FIRST_AFTER_CONSONANT),
      ...joined(present.slice(0, -1), ["", "ла", "ло", "ли"]),
    ];
  }
  if (verb.endsWith("ить")) return secondPresent(verb.slice(0, -3));
  // Other endings get no present here: a verb in ти or чь that isn't in the table has just its
  // infinitive, past and gerund.
  return /[аяе]ть$/.test(verb) ? joined(stem, FIRST_AFTER_VOWEL, ["я"]) : [];
}

function secondPresent(stem: string): string[] {
  const last = stem.slice(-1);
  // The changed consonant goes with the first person alone: взвесить has взвешу beside взвесит. A
  // consonant without alternations, as in оценить, adds nothing.
  const alternates = CONSONANT_ALTERNATIONS[last] ?? [];
  return [
    ...joined(stem, SECOND, isHushing(last) ? ["ат", "а"] : ["ят", "я"]),
    ...alternates.flatMap((other) => joined(stem.slice(0, -1) + other, ["у", "ю"])),
  ];
}

/** Full, short and compared. */
export function adjectiveForms(adjective: string): Set<string> {
  const stem = adjective.slice(0, -2);
  const last = stem.slice(-1);
  const superlative = [...HUSHING, ...SOFT_PLURAL];
  if (/[гкх]/.test(last)) {
    // Here the comparative changes the consonant: тихий gives тише and тишайший.
    const compared = (CONSONANT_ALTERNATIONS[last] ?? []).map((other) => stem.slice(0, -1) + other);
    return new Set([
      ...joined(stem, VELAR, SOFT_PLURAL, ["", "а", "о", "и"]),
      ...compared.flatMap((form) => [`${form}е`, ...joined(`${form}айш`, superlative)]),
    ]);
  }
  const compared = [`${stem}ее`, `${stem}ей`, ...joined(`${stem}ейш`, superlative)];
  // This goes before the test for ий: свежий ends that way too, but needs свежая, not the свежяя
  // of the soft list.
  if (isHushing(last)) {
    return new Set([...joined(stem, HUSHING, SOFT_PLURAL, ["", "а", "о", "и"]), ...compared]);
  }
  if (adjective.endsWith("ий")) {
    return new Set([...joined(stem, SOFT, SOFT_PLURAL, [""]), ...compared]);
  }
  return new Set([...joined(stem, HARD, HARD_PLURAL, ["", "а", "о", "ы"]), ...compared]);
}
