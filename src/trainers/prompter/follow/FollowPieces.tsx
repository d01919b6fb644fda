/*
 * Draws what the prompter shows while it follows the voice: the switch, a line about what is
 * heard, and a paragraph with its spoken words marked. Nothing here keeps state; it all follows
 * from the props. Words are split and counted with the matcher's own functions, so the numbering
 * agrees with the `matched` count passed in.
 */
import { wordsNoun } from "../../../core/plural-ru";
import { Icon } from "../../../ui/icons/Icon";
import type { FollowView } from "./follower";
import { countedStem, wordPieces } from "./matcher";
import type { FollowStatus, RecognitionState } from "./recognition";

interface SpeechFollowControlProps {
  status: FollowStatus;
  follow: boolean;
  onToggle: () => void;
}

/**
 * The button stays visible but disabled until the status is "ready"; "unavailable" also gets a
 * note.
 */
export function SpeechFollowControl({ status, follow, onToggle }: SpeechFollowControlProps) {
  if (status === "hidden") return null;
  return (
    <span className="sv-prompter__follow">
      <button type="button" aria-pressed={follow} disabled={status !== "ready"} onClick={onToggle}>
        <Icon name="mic" size={20} />
        {follow ? "Иду за речью" : "Идти за речью"}
      </button>
      {status === "unavailable" && <small role="status">Здесь недоступно</small>}
    </span>
  );
}

/**
 * States left out of this table fall back to "Слушаю…" in FollowNote.
 */
const TROUBLES: Partial<Record<RecognitionState, string>> = {
  denied: "Нужен доступ к микрофону и распознаванию речи — включите их в настройках.",
  unavailable: "Без интернета здесь не распознаётся русская речь.",
  failed: "Не получилось слушать. Выключите и включите режим.",
};

/** What is heard, or why nothing is. */
export function FollowNote({ view, total }: { view: FollowView; total: number }) {
  // `index` is zero-based: index 2 of 10 shows as "3/10". The running line has no status role,
  // which would have it announced at every change.
  const { recognition, index, said, stalled, tail } = view;
  if (recognition === "listening" && !stalled) {
    return (
      <p className="sv-prompter__heard is-running">
        {`${index + 1}/${total} · ${said} ${wordsNoun(said)} · ${tail || "говорите — текст пойдёт за вами"}`}
      </p>
    );
  }
  return (
    <p className="sv-prompter__heard" role="status">
      {recognition === "listening"
        ? "Не слышу этот абзац. Коснитесь его, чтобы перейти дальше."
        : (TROUBLES[recognition] ?? "Слушаю…")}
    </p>
  );
}

/** A paragraph whose first `matched` words have been said. */
export function FollowWords({ text, matched }: { text: string; matched: number }) {
  // Rises just on pieces with a stem, so a piece without one shares the number of the word before
  // it. With `matched` at 1, word 1 and a stemless piece after it are said, and word 2 is next.
  // The check for matched above 0 keeps leading stemless pieces, still at 0, from being marked as
  // said.
  let ordinal = 0;
  return wordPieces(text).map((piece, at) => {
    const counts = countedStem(piece) !== "";
    if (counts) ordinal += 1;
    const isSaid = matched > 0 && ordinal <= matched;
    const isNext = counts && ordinal === matched + 1;
    return (
      <span
        // biome-ignore lint/suspicious/noArrayIndexKey: the words never change their order
        key={at}
        className={isSaid ? "is-said" : isNext ? "is-next" : undefined}
        data-word={counts ? ordinal : undefined}
      >
        {piece}
      </span>
    );
  });
}
