/*
 * Draws the head of a question page: eyebrow, heading and lead beside a mascot picture. The
 * heading carries the caller's id and ref, so other elements can name it as their label and code
 * can move the focus to it.
 */
import type { Ref } from "react";
import "./v9-run.css";

/**
 * The name is a bare file name, without folder or extension: "impromptu" becomes
 * "/trainers/mascot-v1/impromptu.webp".
 */
export const mascotArt = (name: string) => `/trainers/mascot-v1/${name}.webp`;

interface QuestionHeadProps {
  mascot: string;
  eyebrow: string;
  title: string;
  titleId: string;
  titleRef?: Ref<HTMLHeadingElement>;
  lead: string;
}

/** A detail page's head whose heading can be given the focus. */
export function QuestionHead({
  mascot,
  eyebrow,
  title,
  titleId,
  titleRef,
  lead,
}: QuestionHeadProps) {
  return (
    <div className="sv-detail__head">
      <div>
        <p className="sv-eyebrow">{eyebrow}</p>
        <h1 ref={titleRef} id={titleId} className="sv-title" tabIndex={-1}>
          {title}
        </h1>
        <p className="sv-detail__lead">{lead}</p>
      </div>
      <div className="sv-detail__art sv-goes-next">
        <img src={mascotArt(mascot)} alt="" />
      </div>
    </div>
  );
}
