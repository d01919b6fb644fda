/*
 * Draws the inside of one weekly slide: picture, eyebrow, a main element that depends on the
 * slide's kind, and the text. The kind narrows the union, so each branch can read only the fields
 * its slide has. A quote is masked for profanity before it is put in quotation marks, and without
 * one just the text remains.
 */
import { maskProfanity } from "../../core/profanity";
import { inQuotes } from "../../core/quotes";
import { resolveArtFallback } from "../../ui/art-fallback";
import { trainerArtUrl } from "../../ui/trainer-names";
import { WEEKLY_STORY_COPY, type WeeklySlide } from "./model";

/**
 * Keyed by slide kind. The "next" slide is absent because its picture is that of the trainer it
 * suggests.
 */
const ART = {
  minutes: "/highlights/art/week-days.webp",
  growth: "/highlights/art/week-growth.webp",
  quote: "/highlights/art/week-quote.webp",
} as const;

interface WeeklyStorySlideProps {
  slide: WeeklySlide;
  /** As far as they have been counted up. */
  minutes: number;
}

/**
 * The minutes slide shows the minutes prop and not slide.minutes, which is the final figure and
 * would hide the run.
 */
export function WeeklyStorySlide({ slide, minutes }: WeeklyStorySlideProps) {
  const art = slide.kind === "next" ? trainerArtUrl(slide.trainer) : ART[slide.kind];
  return (
    <>
      <span className="sv-stage">
        <img src={resolveArtFallback(art)} alt="" width={144} height={144} draggable={false} />
      </span>
      <span className="sv-eyebrow">{slide.eyebrow}</span>
      {slide.kind === "minutes" && <b>{WEEKLY_STORY_COPY.minutes(minutes)}</b>}
      {slide.kind === "growth" && <b>{slide.big}</b>}
      {slide.kind === "quote" && slide.quote && (
        <blockquote>{inQuotes(maskProfanity(slide.quote))}</blockquote>
      )}
      {slide.kind === "next" && <h2>{slide.title}</h2>}
      <p>{slide.text}</p>
    </>
  );
}
