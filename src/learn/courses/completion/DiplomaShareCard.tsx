/*
 * Draws a preview of the progress card from the course title and a first name, and says in its
 * small print that it is not the official diploma.
 */
import { LaunchMark } from "../../../ui/boot/LaunchMark";
import "../../../ui/kit/Card.css";

interface DiplomaShareCardProps {
  courseTitle: string;
  /**
   * Trimmed before it is shown; a missing or blank name leaves its line out.
   */
  firstName?: string;
}

/** How the card for friends will look, more or less. */
export const DiplomaShareCard = ({ courseTitle, firstName = "" }: DiplomaShareCardProps) => (
  <article className="sv-card sv-card-inverse sv-progress-card">
    <div className="sv-progress-card__brand" aria-hidden="true">
      <LaunchMark fill={1} />
      Sanvel
    </div>
    <p className="sv-progress-card__eyebrow">Карточка прогресса</p>
    <h3>{courseTitle}</h3>
    {firstName.trim() && <p>{firstName.trim()}</p>}
    <small>Предпросмотр прогресса. Официальный диплом — только через «Запросить диплом»</small>
  </article>
);
