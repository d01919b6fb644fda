/*
 * Shows the empty state with art and an action, then compact with art, then compact with just an
 * icon and a title.
 */
import { EmptyState } from "../../../ui/kit/EmptyState";
import type { KitSection } from "../kit-section";

export default {
  group: "Сообщения",
  title: "Пусто",
  content: (
    <>
      <div className="sv-card">
        <EmptyState
          art="error"
          title={"Не\u00a0удалось загрузить переписку"}
          description={"Проверьте интернет и\u00a0попробуйте ещё раз."}
          action={{ label: "Повторить", onClick: () => {} }}
        />
      </div>
      <div className="sv-card">
        <EmptyState
          compact
          art="notifications"
          title="Обращений пока нет"
          description={
            "Отзывы, идеи и\u00a0вопросы можно отправить с\u00a0главной через кнопку поддержки."
          }
        />
      </div>
      <div className="sv-card">
        <EmptyState compact icon="book" title="Ничего не нашли" />
      </div>
    </>
  ),
} satisfies KitSection;
