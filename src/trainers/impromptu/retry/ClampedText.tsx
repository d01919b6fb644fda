import { type ReactNode, useLayoutEffect, useRef, useState } from "react";
import { classNames } from "../../../ui/class-names";
import { IMPROMPTU_COPY } from "../copy";
import "./ClampedText.css";

interface ClampedTextProps {
  children: ReactNode;
  /** What the text is, for those who hear only its button. */
  label: string;
  /** It takes the place of another text. */
  animate?: boolean;
}

/** The first lines of a text, and the rest on request. Give each text a key of its own. */
export function ClampedText({ children, label, animate = false }: ClampedTextProps) {
  const text = useRef<HTMLDivElement>(null);
  const [isOpen, setOpen] = useState(false);
  const [isCut, setCut] = useState(false);

  useLayoutEffect(() => {
    const element = text.current;
    if (!element || isOpen) return undefined;
    const measure = () => setCut(element.scrollHeight > element.clientHeight + 1);
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(element);
    return () => observer.disconnect();
  }, [isOpen]);

  return (
    <div className={classNames("sv-clamped", animate && "is-new")}>
      <div ref={text} className={classNames("sv-clamped__text", isOpen && "is-open")}>
        {children}
      </div>
      {(isCut || isOpen) && (
        <button
          type="button"
          className="sv-link"
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
        >
          {isOpen ? IMPROMPTU_COPY.less : IMPROMPTU_COPY.more}
          <span className="sv-sr-only">: {label}</span>
        </button>
      )}
    </div>
  );
}
