import type { StrongSubtype } from "../../api/schemas/speech-metrics";
import { type PhraseEntry, phraseList, type TokenView } from "./token-view";

/*
 * What the marks are found by. Every word is written as `normalizeWord` gives it: in lower case and
 * with "е" for "ё".
 */

const words = (text: string): ReadonlySet<string> => new Set(text.split(" "));

/** Phrases are parted by commas. */
const phrases = <const Tag>(tag: Tag, text: string, allowComma = false): PhraseEntry<Tag>[] =>
  text.split(", ").map((phrase) => ({ words: phrase.split(" "), allowComma, tag }));

const STRONG_PHRASES = phraseList<StrongSubtype>([
  ...phrases(
    "position",
    "я считаю, я думаю, я уверен, я уверена, я убежден, я убеждена, моя позиция, на мой взгляд, предлагаю",
  ),
  ...phrases("reason", "потому что, дело в том что, из-за того что", true),
  ...phrases("reason", "так как, поскольку"),
  ...phrases(
    "example",
    "например, к примеру, однажды, был случай, вот пример, в прошлом месяце, в прошлом году, на прошлой неделе",
  ),
  ...phrases("order", "во-первых, во-вторых, в-третьих, сначала, затем, наконец"),
  ...phrases("conclusion", "поэтому, итак, в итоге, таким образом, в результате"),
]);

const HEDGE_PHRASES = phraseList(
  phrases(
    "hedge",
    "мне кажется, наверное, может быть, возможно, вроде бы, вроде, как-то, в какой-то степени, более-менее, отчасти, не уверен, не уверена, по идее, скорее всего, я бы сказал",
  ),
);

const INTRO_PHRASES = phraseList(
  phrases(
    "intro",
    "на самом деле, честно говоря, откровенно говоря, если честно, собственно, вообще, в принципе, по сути, по большому счету, как говорится, в целом, кстати",
  ),
);

const APOLOGY_PHRASES = phraseList([
  ...phrases(
    "apology",
    "извините, простите, прошу прощения, я не эксперт, я не специалист, я не готовился, я не готовилась, не судите строго, я волнуюсь",
  ),
  ...phrases("apology", "скажу как умею", true),
]);

/** Everything that the lists find, before any rule looks at what stands around it. */
export const findLexiconPhrases = (view: TokenView) => ({
  strong: view.findPhrases(STRONG_PHRASES),
  hedges: view.findPhrases(HEDGE_PHRASES),
  intros: view.findPhrases(INTRO_PHRASES),
  apologies: view.findPhrases(APOLOGY_PHRASES),
});
export type LexiconPhrases = ReturnType<typeof findLexiconPhrases>;

/** Fillers of two words, by where they are one. */
export const FILLER_PAIRS = phraseList([
  ...phrases("always", "так сказать, скажем так, в общем-то"),
  ...phrases("alone", "это самое, как его"),
  ...phrases("at the end", "в общем"),
  ...phrases("without meaning", "как бы"),
]);

export const COLLOQUIAL_WORDS = words(
  "блин дерьмо жесть жопа задолбало капец отстой офигенно офигеть пофиг стремно фигня фигово хрень",
);

export const NUMBER_WORDS = words(
  "один одна одно два две три четыре пять шесть семь восемь девять десять двадцать тридцать сорок пятьдесят шестьдесят семьдесят восемьдесят девяносто сто тысяча тысячи тысяч полтора полторы половина",
);

/** What fillers begin with; none of these words counts as what a figure is about. */
export const FILLER_WORDS = words(
  "так скажем это как в слушай прикинь короче типа ну вот значит получается",
);

export const SHORT_FUNCTION_WORDS = words(
  "для без под над про при что как это или чем они она оно его ее их",
);

export const PRONOUNS = words(
  "я ты он она оно мы вы они это этот эта эти то тот та те его ее их мне меня тебе тебя нам нас вам вас им ему ей себе себя кто что чего никто ничего сам сама само сами",
);

/** Words that people begin twice: "я-я", "в-в". */
export const STUTTER_WORDS = words(
  "я ты он она оно мы вы они мне нам вам это мой моя наш в во с со к ко у о об от из до для про но",
);

/** Said twice for emphasis, and no slip. */
export const EMPHASIS_WORDS = words("да нет очень еще так и а");

export const RELATIVE_WORDS = words("что чем где когда кто как который которая которое которые");

export const CONDITION_WORDS = words("если коли коль");

/** Words too common to make a phrase that is repeated. */
export const PHRASE_REPEAT_STOP_WORDS: ReadonlySet<string> = new Set([
  ...PRONOUNS,
  ...STUTTER_WORDS,
  ...SHORT_FUNCTION_WORDS,
  ...EMPHASIS_WORDS,
  ...FILLER_WORDS,
  ...RELATIVE_WORDS,
  ...CONDITION_WORDS,
  ...NUMBER_WORDS,
  ...words(
    "может можно могу нельзя надо нужно быть есть была было были будет тоже только уже даже просто вообще лишь тут там здесь сейчас теперь тогда потому поэтому чтобы какой какая какое какие такой такая такое такие весь вся все всего всем всех свой своя свое свои мой мое мои ваш ваша ваше ваши себя этого этом этим этой эту этих того тем через после перед между",
  ),
]);
