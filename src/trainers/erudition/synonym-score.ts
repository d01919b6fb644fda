/*
 * Scores a transcript against a list of synonyms, then sorts the leftover words into likely
 * synonyms and the rest. scoreSynonyms reduces the transcript to unique spoken words, drops forms
 * of the task's word, and matches in two passes: the same words and their forms first, fuzzy
 * likeness after. What matched nothing leaves as extras, which a caller hands to
 * splitUnlistedWords with the word and the letter. That second step has no list of synonyms to
 * ask, and judges by ending, first letter, length and exclusions. Both steps recognise the task's
 * own word through baseWord.
 */
import { SYNONYM_CANDIDATES_MAX } from "../../api/trainers/trainer-constants";
import { normalizeRu } from "../../core/stem-ru";
import { fuzzySynonymMatch, isFormOf, prepareSynonym, type SpokenWord } from "./scoring/match";
import { isInfinitive, plainWord, synonymKey, synonymKeys } from "./scoring/word-keys";

/* Counts the synonyms in what somebody said, in any form of the words. */

export interface SynonymScore {
  /** The listed synonyms that were said, and those that weren't, as the list has them. */
  matched: string[];
  missed: string[];
  /** Words that are none of them, as they were heard. */
  extras: string[];
  hits: number;
}

/**
 * Without the trim, the line breaks around a template would add an empty word to the set.
 */
const words = (text: string): ReadonlySet<string> => new Set(text.trim().split(/\s+/));

const STOP_WORDS = words(`
  и а но или ну вот это то так как бы же ли да нет не в на с к по за у о об от до для еще там тут
  типа короче значит эээ ммм аа мм э м`);

/** Forms of the task's own word that its keys don't know. */
const BASE_WORD_FORMS: Readonly<Record<string, ReadonlySet<string>>> = {
  идти: words(`
    иду идешь идет идем идете идут иди идите шел шла шло шли пошел пошла пошло пошли пойду пойдешь
    пойдет пойдем пойдут пойти пойди пойдите`),
  бояться: words(`
    боюсь боишься боится боимся боитесь боятся бойся бойтесь боялся боялась боялось боялись`),
};

interface BaseWord {
  word: string;
  isForm: (word: string, key?: string) => boolean;
}

function baseWord(text: string): BaseWord {
  const word = plainWord(text);
  const keys = new Set(synonymKeys(word));
  return {
    word,
    // The key may come from a caller that has it already. A task word missing from BASE_WORD_FORMS
    // is judged by its keys alone.
    isForm: (other, key = synonymKey(other)) =>
      keys.has(key) || BASE_WORD_FORMS[word]?.has(other) === true,
  };
}

export interface SynonymTask {
  /** The word that synonyms are said to. */
  word: string;
  transcript: string;
  /** The listed ones. */
  synonyms: readonly string[];
}

export function scoreSynonyms({ word, transcript, synonyms }: SynonymTask): SynonymScore {
  const entries = synonyms.map(prepareSynonym);
  const listed = new Set(entries.map((entry) => entry.word));
  const base = baseWord(word);
  // A listed word stays even where it looks like a form of the task's word. Other such forms go
  // before the matching, so they don't turn up among the extras either.
  const spoken = spokenWords(transcript).filter(
    (said) => listed.has(said.word) || !base.isForm(said.word, said.key),
  );
  // Holds positions in entries, which are the same as in synonyms, so the filters below return the
  // list's own spelling and order. Two forms of one synonym add the same position and count once.
  const hits = new Set<number>();
  const used = new Set<SpokenWord>();
  function take(said: SpokenWord, index: number) {
    // A search that finds nothing gives -1, and the word stays unused for the next pass or the
    // extras.
    if (index < 0) return;
    hits.add(index);
    used.add(said);
  }

  for (const said of spoken) {
    // The very word goes first: two listed ones may share their forms.
    const same = entries.findIndex((entry) => entry.word === said.word);
    take(said, same >= 0 ? same : entries.findIndex((entry) => isFormOf(entry, said)));
  }
  // Starts only after the first pass is through, because the choice below has to know which
  // entries are hit already.
  for (const said of spoken) {
    if (used.has(said)) continue;
    const alike = entries.flatMap((entry, index) =>
      fuzzySynonymMatch(entry, said) ? [index] : [],
    );
    // An entry that nobody has hit is preferred: a word like entries 2 and 5 goes to 5 if 2 is
    // taken. If both are taken it goes to 2, which adds no hit but keeps the word out of the
    // extras.
    take(said, alike.find((index) => !hits.has(index)) ?? alike[0] ?? -1);
  }

  const matched = synonyms.filter((_, index) => hits.has(index));
  return {
    matched,
    missed: synonyms.filter((_, index) => !hits.has(index)),
    extras: extrasOf(spoken, used),
    hits: matched.length,
  };
}

/** Each word once, without those that only join others. */
function spokenWords(transcript: string): SpokenWord[] {
  const spoken = new Map<string, SpokenWord>();
  for (const piece of transcript.split(/[^А-Яа-яЁё-]+/)) {
    const normal = normalizeRu(piece);
    // Splitting at punctuation can leave empty pieces, and the length check drops them along with
    // single letters.
    if (normal.length < 2 || STOP_WORDS.has(normal)) continue;
    const word = normal.replaceAll("-", "");
    if (spoken.has(word)) continue;
    // Kept for showing, apart from the normalised word that is matched: "-Смелый-" is heard as
    // "смелый".
    const heard = piece.toLowerCase().replace(/^-+|-+$/g, "");
    spoken.set(word, { heard, word, key: synonymKey(word) });
  }
  return [...spoken.values()];
}

/** One form of each word that counted for nothing. */
function extrasOf(spoken: readonly SpokenWord[], used: ReadonlySet<SpokenWord>): string[] {
  // Starts with the keys of the counted words, so another form of a counted synonym is no extra.
  // The filter adds to it as it goes, and the first form heard stands for its key.
  const known = new Set([...used].map(({ key }) => key));
  return spoken
    .filter((said) => {
      if (used.has(said) || known.has(said.key)) return false;
      known.add(said.key);
      return true;
    })
    .map(({ heard }) => heard);
}

/** Never a synonym of anything here, though they look like one. */
const COMMON_WORDS = words(`
  такой такая такое такие какой какая какое какие который которая которое которые самый самая самое
  самые твой свой своей своих моей моих моего твоего своего нашего вашего этой этих этим этого этому
  того всего всему ничего много немного долго другой другая другое другие любой иной иная иные каждый
  никакой первый второй третий следующий последний может будет была было были быть есть стал стала
  стало стали стать хочет хотел кажется хочется нравится бывает получается называется знать сказать
  наверное наверно нормальный нормальная нормальное нормальные нормального сказал сказала сказали
  сделал сделала сделали понял поняла поняли подумал подумала подумали показалось получилось казалось
  хотелось знаю знает знаешь думаю думает хочу хочешь могу можешь говорю говорит говорят понимаешь
  понимает начинает делает делать сделать идет идти давай давайте слушай смотри видишь главное
  основное назвать многие многое некоторые более менее далее ранее скорее свое твое мое двое трое
  всякие всякое всякий всякая разные разное разный разная последнее следующее настоящее обычное
  обычный общее коекакие одной той самой будут будешь могут стоит остается означает приходит вертится
  понять вспомнить делают`);

/**
 * Infinitives and personal forms, reflexive or not: «бояться» passes by «ть» and «ся», while a
 * past form such as «боялся» doesn't.
 */
const LOOKS_LIKE_VERB = /(?:ть|ти|чь|ет|ит|ут|ют|ат|ят|ешь|ишь)(?:ся|сь)?$/;
const LOOKS_LIKE_ADJECTIVE = /(?:ый|ий|ой|ая|яя|ое|ее|ые|ие)$/;
/**
 * Nouns such as «решение» end in «ие» and would otherwise pass for adjectives.
 */
const NOUN = /(?:ение|ание|яние|тие)$/;
const SHORTEST_SYNONYM = 4;

export interface UnlistedSplit {
  /** They may well be synonyms on the letter that the list lacks. */
  unlisted: string[];
  other: string[];
}

export interface HeardWords {
  word: string;
  letter: string;
  extras: readonly string[];
}

export function splitUnlistedWords({ word, letter, extras }: HeardWords): UnlistedSplit {
  const base = baseWord(word);
  const baseKey = synonymKey(base.word);
  // A word whose key starts with one of these is taken for a relative of the task's word, not for
  // a synonym.
  const ownKeys = [baseKey, `не${baseKey}`, `по${baseKey}`];
  // An empty letter leaves this empty, and then no word is a candidate.
  const first = normalizeRu(letter).charAt(0);
  const hasShape = isInfinitive(base.word) ? LOOKS_LIKE_VERB : LOOKS_LIKE_ADJECTIVE;
  // For «идти», relatives such as «выйти» and «прийти» count as its own forms too. The key may be
  // left out, as it is for a word that has lost its «по» or «не», and is then worked out anew.
  const isOwnForm = (other: string, key?: string) =>
    base.isForm(other, key) || (base.word === "идти" && /йти(?:сь)?$/.test(other));

  function isCandidate(heard: string): boolean {
    const normal = normalizeRu(heard);
    const said = plainWord(heard);
    const key = synonymKey(said);
    return (
      first !== "" &&
      said.startsWith(first) &&
      said.length >= SHORTEST_SYNONYM &&
      hasShape.test(said) &&
      !NOUN.test(said) &&
      !normal.startsWith("по-") &&
      !COMMON_WORDS.has(said) &&
      !isOwnForm(said, key) &&
      !(/^(?:по|не)/.test(said) && isOwnForm(said.slice(2))) &&
      !ownKeys.some((own) => key.startsWith(own))
    );
  }

  // No extra is lost in the split: candidates beyond SYNONYM_CANDIDATES_MAX lead the other group,
  // ahead of the words that were no candidates.
  const candidates = extras.filter(isCandidate);
  return {
    unlisted: candidates.slice(0, SYNONYM_CANDIDATES_MAX),
    other: [
      ...candidates.slice(SYNONYM_CANDIDATES_MAX),
      ...extras.filter((heard) => !candidates.includes(heard)),
    ],
  };
}
