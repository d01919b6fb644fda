/*
 * Asks sample questions in a confirm dialog, each opened by its own button. Every entry of
 * QUESTIONS becomes a separate Asking with its own stage, so one dialog's progress doesn't touch
 * another's. Texts come from the entry, while opening, waiting and closing belong to the
 * component.
 */
import { useState } from "react";
import { Button } from "../../../ui/kit/Button";
import { ConfirmDialog, type ConfirmDialogProps } from "../../../ui/kit/ConfirmDialog";
import type { KitSection } from "../kit-section";

/**
 * Leaves out the props that Asking controls, so a sample can't set them.
 */
type Question = Omit<ConfirmDialogProps, "open" | "onConfirm" | "onCancel" | "busy">;

const QUESTIONS: Record<string, Question> = {
  "Удалить запись": {
    tone: "danger",
    title: "Удалить запись?",
    children: "Разбор останется в\u00a0истории, послушать себя уже не\u00a0получится.",
    confirmLabel: "Удалить",
    cancelLabel: "Оставить",
  },
  Закончить: {
    title: "Закончить раньше?",
    children: "Запись сохранится, разбор придёт сюда.",
    confirmLabel: "Закончить",
    cancelLabel: "Говорить дальше",
  },
};

/** The confirmed thing takes a while, as it does over a network. */
function Asking({ name, question }: { name: string; question: Question }) {
  // One value instead of two flags rules out being busy while closed: the dialog stays open
  // through both "open" and "busy".
  const [stage, setStage] = useState<"closed" | "open" | "busy">("closed");
  function confirm() {
    setStage("busy");
    setTimeout(() => setStage("closed"), 1500);
  }
  return (
    <>
      <Button
        variant={question.tone === "danger" ? "danger" : "quiet"}
        onClick={() => setStage("open")}
      >
        {name}
      </Button>
      <ConfirmDialog
        {...question}
        open={stage !== "closed"}
        busy={stage === "busy"}
        onConfirm={confirm}
        onCancel={() => setStage("closed")}
      />
    </>
  );
}

export default {
  group: "Поверх экрана",
  title: "Вопрос посередине",
  content: (
    <div className="kit-line">
      {Object.entries(QUESTIONS).map(([name, question]) => (
        <Asking key={name} name={name} question={question} />
      ))}
    </div>
  ),
} satisfies KitSection;
