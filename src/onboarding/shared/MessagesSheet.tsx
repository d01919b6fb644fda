/*
 * Shows one sheet that asks for permission to send messages, in three wordings. The exported
 * variants fix the title and text and hand everything else to the private `MessagesSheet`.
 * Whichever way the sheet is left, by consent, by refusal or by closing, control ends in the same
 * `onDone`.
 */
import { useState } from "react";
import { useOnce } from "../../core/util/use-once";
import { requestWriteAccess } from "../../shell/push/bot-access";
import { Button } from "../../ui/kit/Button";
import { Sheet } from "../../ui/sheet/Sheet";
import "./RunSheet.css";

interface MessagesSheetProps {
  title: string;
  text: string;
  /** Called once, whatever the answer. */
  onDone: () => void;
}

/** Asks whether the bot may write. */
function MessagesSheet({ title, text, onDone }: MessagesSheetProps) {
  const [isAsking, setAsking] = useState(false);
  // Both buttons and the sheet's own close can lead here, so the callback is wrapped to survive
  // more than one call.
  const finish = useOnce(onDone);

  async function allow() {
    setAsking(true);
    // The result is dropped on purpose of flow: a refusal leads on just as consent does.
    await requestWriteAccess();
    setAsking(false);
    finish();
  }

  const footer = (
    <div className="sv-run-sheet__actions">
      <Button full size="lg" loading={isAsking} onClick={allow}>
        Разрешить сообщения
      </Button>
      <Button full variant="ghost" disabled={isAsking} onClick={finish}>
        Не сейчас
      </Button>
    </div>
  );
  // While the request runs, `isAsking` cuts the expression short and closing does nothing.
  return (
    <Sheet open title={title} footer={footer} onClose={() => isAsking || finish()}>
      <img
        className="sv-run-sheet__photo"
        src="/communications/mascot-v2/practice_reminder_habit.jpg"
        alt=""
      />
      <p className="sv-lead">{text}</p>
    </Sheet>
  );
}

interface QuietMessagesProps {
  quietHours: boolean;
  onDone: () => void;
}

const TITLE = "Разбор и напоминание — в Telegram";
/**
 * The flag decides whether the sentence is added; the hours themselves are fixed text.
 */
const withQuietHours = (text: string, quietHours: boolean) =>
  quietHours ? `${text} Тишина с 22:00 до 9:00.` : text;

export const WowMessagesSheet = ({ quietHours, onDone }: QuietMessagesProps) => (
  <MessagesSheet
    title={TITLE}
    text={withQuietHours("Одно напоминание в день.", quietHours)}
    onDone={onDone}
  />
);

export const V11MessagesSheet = ({ quietHours, onDone }: QuietMessagesProps) => (
  <MessagesSheet
    title={TITLE}
    text={withQuietHours(
      "Одно напоминание в день — в чат с ботом Sanvel. Если разбор задержится, пришлём ссылку туда же.",
      quietHours,
    )}
    onDone={onDone}
  />
);

export const V9MessagesSheet = ({ onDone }: { onDone: () => void }) => (
  <MessagesSheet
    title="Напоминания в Telegram"
    text="Бот Sanvel сможет напоминать о практике в чате. Telegram спросит, можно ли ему писать вам."
    onDone={onDone}
  />
);
