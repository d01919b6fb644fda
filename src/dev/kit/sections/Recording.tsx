/*
 * Lines up the record dial in its various states, then recording close to its end, recording being
 * saved, and a live take. The still dials get fixed numbers, so they can be compared side by side.
 */
import type { CSSProperties } from "react";
import { RecordDial, type RecordDialState, RecordStatus } from "../../../voice/speaking/RecordDial";
import type { KitSection } from "../kit-section";
import { LiveTake } from "../LiveTake";

/**
 * One entry per dial, keyed by state, so a state may appear once. The array type does not demand
 * every RecordDialState: a new one has to be added by hand.
 */
const FACES: { state: RecordDialState; time: string; status: string; detail: string }[] = [
  { state: "ready", time: "1:00", status: "Микрофон готов", detail: "Нажмите, чтобы начать" },
  { state: "countdown", time: "1:00", status: "Приготовьтесь", detail: "Запись начнётся сама" },
  { state: "recording", time: "0:37", status: "Идёт запись", detail: "Нажмите, чтобы закончить" },
  { state: "done", time: "0:52", status: "Запись готова", detail: "Можно отправлять" },
  { state: "sending", time: "0:52", status: "Отправляем", detail: "Запись готова" },
  { state: "denied", time: "—", status: "Нет доступа к микрофону", detail: "Разрешите его" },
  { state: "error", time: "—", status: "Запись прервалась", detail: "Запишите ещё раз" },
];

/**
 * State goes to the dial and the remaining fields are spread into RecordStatus. The numbers agree
 * with a minute-long take: 0:37 is about 0.62 of it, and 0:54 is 0.9, which leaves 6 seconds.
 */
export default {
  group: "Разговор и голос",
  title: "Запись ответа",
  wide: true,
  content: (
    <div className="kit-grid" style={{ "--min": "280px" } as CSSProperties}>
      {FACES.map(({ state, ...lines }) => (
        <RecordDial key={state} state={state} progress={0.62} count={3} level={0.8}>
          <RecordStatus {...lines} />
        </RecordDial>
      ))}
      <RecordDial state="recording" progress={0.9} lastStretch>
        <RecordStatus time="0:54" status="Идёт запись" detail="Осталось 6 секунд" />
      </RecordDial>
      <RecordDial state="recording" progress={0.9} saving>
        <RecordStatus time="0:54" status="Сохраняем запись" detail="Ещё секунду" />
      </RecordDial>
      <LiveTake />
    </div>
  ),
} satisfies KitSection;
