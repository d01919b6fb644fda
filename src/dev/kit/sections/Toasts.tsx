/*
 * Shows toasts in two ways. Prepared entries are drawn inline as soon as the section renders,
 * while each button below sends its own text through enqueueToast, with a ToastHost mounted beside
 * them.
 */
import { Button } from "../../../ui/kit/Button";
import { Toast } from "../../../ui/toast/Toast";
import { ToastHost } from "../../../ui/toast/ToastHost";
import { enqueueToast, type ToastEntry, toastToneFor } from "../../../ui/toast/toast-queue";
import type { KitSection } from "../kit-section";

const nothing = () => {};
/** These are here to be looked at. */
const DAYS_MS = 1e9;

/**
 * An entry's durationMs wins over DAYS_MS because the entry is spread after it: the last one keeps
 * Infinity, the others get 1e9 ms, about eleven and a half days. The message is also the React
 * key, so no two may be equal.
 */
const SHOWN: ToastEntry[] = [
  { message: "Связь слабая", action: { label: "Повторить", onClick: nothing } },
  {
    message: "+20 XP · всего 340",
    tone: "success",
    action: { label: "Открыть", onClick: nothing },
  },
  {
    message: "Не\u00a0удалось загрузить неделю. Проверьте интернет и\u00a0попробуйте ещё раз.",
    tone: "error",
    action: { label: "Повторить", onClick: nothing },
  },
  { message: "Останется, пока не\u00a0закроют", durationMs: Number.POSITIVE_INFINITY },
];

/**
 * Each text is the label, the key and the message at once; toastToneFor works out the tone from it
 * at the click.
 */
const QUEUED = ["Запись сохранена", "Не удалось отправить запись", "Тема добавлена в избранное"];

export default {
  group: "Сообщения",
  title: "Всплывают",
  content: (
    <>
      {SHOWN.map((entry) => (
        <Toast key={entry.message} durationMs={DAYS_MS} {...entry} inline onClose={nothing} />
      ))}
      <div className="kit-line">
        {QUEUED.map((message) => (
          <Button
            key={message}
            variant="secondary"
            size="sm"
            onClick={() => enqueueToast({ message, tone: toastToneFor(message) })}
          >
            {message}
          </Button>
        ))}
      </div>
      <ToastHost />
    </>
  ),
} satisfies KitSection;
