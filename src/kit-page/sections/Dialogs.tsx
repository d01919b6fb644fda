/*
 * Draws two sample confirmation dialogs from a table of texts and pictures, each in its own
 * Screen; the buttons carry no handlers, so pressing them changes nothing.
 */
import type { KitSection } from "../kit-section";
import { Picture } from "../Picture";
import { Screen } from "../Screen";

/**
 * The title doubles as the React key below, so no two entries may share one. The tone is appended
 * to the dialog's class, and an empty one leaves the plain sv-dialog look.
 */
const QUESTIONS = [
  {
    tone: "is-danger",
    art: "/ui-kit/dialog-delete.webp",
    title: "Удалить запись?",
    text: "Разбор останется в\u00a0истории, послушать себя уже не\u00a0получится.",
    confirm: "Удалить",
    safe: "Оставить",
  },
  {
    tone: "",
    art: "/empty/mic.webp",
    title: "Закончить раньше?",
    text: "Запись сохранится, разбор придёт сюда.",
    confirm: "Закончить",
    safe: "Говорить дальше",
  },
] as const;

/**
 * The content is an array and not a fragment, which is why each Screen needs a key.
 */
export default {
  group: "Поверх экрана",
  title: "Вопрос посередине",
  content: QUESTIONS.map(({ tone, art, title, text, confirm, safe }) => (
    <Screen key={title} height={420}>
      <div className="sv-dialog-layer">
        <div className="sv-dialog-shade" />
        <div className={`sv-dialog ${tone}`}>
          <Picture className="sv-dialog__art" src={art} />
          <div className="sv-dialog__text">
            <h2>{title}</h2>
            <p>{text}</p>
          </div>
          <div className="sv-dialog__actions">
            <button type="button" className="sv-dialog__confirm">
              {confirm}
            </button>
            <button type="button" className="sv-dialog__safe">
              {safe}
            </button>
          </div>
        </div>
      </div>
    </Screen>
  )),
} satisfies KitSection;
