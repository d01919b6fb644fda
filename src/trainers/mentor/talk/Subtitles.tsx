/*
 * Shows the latest user and mentor lines, or the whole conversation when the button asks for it.
 * Both views share one scrolling box, and after a new line, a switch of view or a change of height
 * it is measured and scrolled again. The whole view goes to its end, while the short one is placed
 * by where the mentor's reply begins.
 */
import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { scrollStop } from "../../../ui/focus/scroll-stop";
import { Chevron } from "../../../ui/icons/Chevron";
import { BoundText } from "../../../ui/kit/BoundText";
import { lastExchange, type MentorMessage, markFillers } from "./last-exchange";
import { replyScrollTop } from "./live-height";
import "../../../ui/patterns/Transcript.css";

/** The last exchange, and on request the whole conversation. */
export function Subtitles({ messages }: { messages: readonly MentorMessage[] }) {
  const { user, coach } = lastExchange(messages);
  const [isWhole, setWhole] = useState(false);
  const hasMore = messages.length > 2;
  // Derived, so the whole view closes by itself if the messages shrink to two or fewer, even with
  // isWhole still set.
  const showsWhole = isWhole && hasMore;
  const box = useRef<HTMLDivElement>(null);
  const reply = useRef<HTMLParagraphElement>(null);
  useEffect(() => scrollStop(box.current), []);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new line is measured where it is drawn
  useLayoutEffect(() => {
    const lines = box.current;
    if (!lines) return undefined;
    // Also when the box changes its height: a field below it must not push the last line out of view.
    function showLatest() {
      if (!lines) return;
      // The heights are rounded to whole pixels, so a difference of 1 isn't taken for overflow:
      // 141 in a box of 140 is not marked, 142 is.
      lines.toggleAttribute("data-overflow", lines.scrollHeight > lines.clientHeight + 1);
      const replyTop = reply.current ? reply.current.offsetTop : 0;
      // scrollHeight is more than the box can scroll, and the browser stops at the bottom.
      lines.scrollTop = showsWhole
        ? lines.scrollHeight
        : replyScrollTop(replyTop, lines.scrollHeight, lines.clientHeight);
    }
    // Called directly in the layout effect, so a new line is in place before the browser paints;
    // the observer handles later changes of height.
    showLatest();
    if (typeof ResizeObserver === "undefined") return undefined;
    const observer = new ResizeObserver(showLatest);
    observer.observe(lines);
    return () => observer.disconnect();
  }, [coach?.id, messages.length, showsWhole]);

  return (
    <section className="sv-card sv-mentor-subtitles" aria-label="Субтитры">
      <div className="sv-mentor-subtitles__lines" ref={box}>
        {showsWhole ? (
          <ol>
            {messages.map(({ id, role, text }) => (
              <li key={id} className={`is-${role}`}>
                <b>{role === "user" ? "Вы" : "Наставник"}</b>
                {text}
              </li>
            ))}
          </ol>
        ) : (
          <>
            {user && (
              <p className="sv-transcript">
                <b>Вы:</b> <MarkedLine text={user.text} />
              </p>
            )}
            {coach && (
              <p ref={reply} className="sv-mentor-subtitles__reply">
                <BoundText text={coach.text} />
                {coach.textOnly && <small>Без озвучки — читайте на экране</small>}
              </p>
            )}
          </>
        )}
      </div>
      {hasMore && (
        <button type="button" aria-expanded={showsWhole} onClick={() => setWhole(!isWhole)}>
          Весь разговор
          <Chevron to="down" />
        </button>
      )}
    </section>
  );
}

/**
 * Plain pieces are returned as strings, which need no key; only the marked fillers are elements.
 */
const MarkedLine = ({ text }: { text: string }) =>
  markFillers(text).map((segment, index) =>
    segment.filler ? (
      // biome-ignore lint/suspicious/noArrayIndexKey: the pieces of a line never change their order
      <mark key={index} data-kind="filler">
        {segment.text}
      </mark>
    ) : (
      segment.text
    ),
  );
