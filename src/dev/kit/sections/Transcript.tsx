/*
 * Draws a transcript with marked words, the filters under it and a pair of phrases before and
 * after. Everything is written by hand: no detector runs, and the filters have a fixed
 * aria-pressed and no handler.
 */
import type { KitSection } from "../kit-section";

/**
 * The counts in the legend are plain text and add up to the nine marks above: 1 + 4 + 4. Adding or
 * removing a mark means changing a count too. JSX drops the line breaks between pieces, so each
 * space at the end of a line is written out as {" "}; without it two words would run together.
 */
export default {
  group: "Тренажёры",
  title: "Речь с метками",
  content: (
    <>
      <div className="sv-card kit-stack">
        <p className="sv-transcript">
          <mark data-kind="strong">Я&nbsp;за&nbsp;то, чтобы отказывать сразу.</mark>{" "}
          <mark data-kind="filler">Ну</mark>, <mark data-kind="hesitation">э-э</mark>, когда я{" "}
          <mark data-kind="repeat">объясняю объясняю</mark> причину, меня,{" "}
          <mark data-kind="hedge" className="is-open">
            наверное
          </mark>
          , лучше понимают. <mark data-kind="intro">Хочу сказать, что</mark> в&nbsp;марте это{" "}
          <mark data-kind="colloquial">прокатило</mark>.{" "}
          <mark data-kind="apology">Я&nbsp;не&nbsp;мастер говорить</mark>, но{" "}
          <mark data-kind="profanity">ч***</mark> с&nbsp;ним.
        </p>
        <div className="sv-legend">
          <button type="button" className="sv-filter" aria-pressed="true">
            <i />
            Сильные места · 1
          </button>
          <button type="button" className="sv-filter is-filler" aria-pressed="false">
            <i />
            Мешает слушать · 4
          </button>
          <button type="button" className="sv-filter is-hedge" aria-pressed="false">
            <i />
            Ослабляет · 4
          </button>
        </div>
      </div>
      <div className="sv-pair">
        <div>
          <small>Было</small>
          <p>«Ну, я, в&nbsp;общем, менеджер»</p>
        </div>
        <div>
          <small>Стало</small>
          <p>«Я менеджер проектов»</p>
        </div>
      </div>
    </>
  ),
} satisfies KitSection;
