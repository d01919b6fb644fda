/*
 * Shows the EmptyState component in three sample forms, each in its own card, from the fullest to
 * the barest.
 */
import { EmptyState } from "../../ui/kit/EmptyState";
import type { KitSection } from "../kit-section";

/**
 * The first has a picture and an action whose handler does nothing, the second is compact and
 * without a button, and the third swaps the picture for an icon and drops the description.
 */
export default {
  group: "Сообщения",
  title: "Пусто",
  content: (
    <>
      <div className="sv-card">
        <EmptyState
          art="error"
          title="Не удалось загрузить переписку"
          description="Проверьте интернет и попробуйте ещё раз."
          action={{ label: "Повторить", onClick: () => {} }}
        />
      </div>
      <div className="sv-card">
        <EmptyState
          compact
          art="notifications"
          title="Обращений пока нет"
          description="Отзывы, идеи и вопросы можно отправить с главной через кнопку поддержки."
        />
      </div>
      <div className="sv-card">
        <EmptyState compact icon="book" title="Ничего не нашли" />
      </div>
    </>
  ),
} satisfies KitSection;
