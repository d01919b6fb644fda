/*
 * Shows a heading and a paragraph in a card, both set through BoundText.
 */
import { BoundText } from "../../../ui/kit/BoundText";
import { Card } from "../../../ui/kit/Card";
import "./TextCard.css";

export const TextCard = ({ title, text }: { title: string; text: string }) => (
  <Card className="sv-warmup-card">
    <h2>
      <BoundText text={title} />
    </h2>
    <p>
      <BoundText text={text} />
    </p>
  </Card>
);
