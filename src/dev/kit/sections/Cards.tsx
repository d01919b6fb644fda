/*
 * Shows a card in each tone, labelled with the tone's name and a sample text.
 */
import { Card, type CardProps } from "../../../ui/kit/Card";
import type { KitSection } from "../kit-section";

/**
 * The `Record` type demands an entry per tone, so a new one can't be forgotten here.
 */
const TONES: Record<NonNullable<CardProps["tone"]>, string> = {
  surface: "Всё, что связано",
  raised: "Главный итог",
  main: "Одно дело на сегодня",
  inverse: "Следующий шаг",
  tinted: "Подсказка",
};

export default {
  group: "Основа",
  title: "Карточки",
  content: (
    <div className="kit-grid">
      {Object.entries(TONES).map(([tone, text]) => (
        <Card key={tone} tone={tone as CardProps["tone"]} onClick={() => {}}>
          <b>{tone}</b>
          <br />
          {text}
        </Card>
      ))}
    </div>
  ),
} satisfies KitSection;
