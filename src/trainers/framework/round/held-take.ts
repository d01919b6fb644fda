import * as v from "valibot";
import { moscowDayKey } from "../../../core/app-day";
import type { AudioFormat } from "../../../core/audio-format";
import { createKeptDraft } from "../../../core/session/kept-draft";

interface HeldAudio {
  blob: Blob;
  format: AudioFormat;
  seconds: number;
}

const FORMATS = ["m4a", "ogg", "webm", "mp3", "wav", "flac"] as const satisfies AudioFormat[];

/**
 * A recording whose result only its own screen can show. It lies on the device from before it leaves
 * until the server has it, and goes once more when that screen is opened again.
 */
export function createHeldTake<Task>(name: string, taskSchema: v.GenericSchema<unknown, Task>) {
  const schema = v.object({
    /** The server counts it once under this id. */
    id: v.string(),
    audioBase64: v.pipe(v.string(), v.base64(), v.minLength(1)),
    format: v.picklist(FORMATS),
    seconds: v.number(),
    task: taskSchema,
  });
  const draft = createKeptDraft(`take.${name}`, (stored) => {
    const read = v.safeParse(schema, stored);
    return read.success ? read.output : null;
  });

  let putOff = { id: "", day: "" };

  return {
    load(): { id: string; take: HeldAudio; task: Task } | null {
      const held = draft.load();
      if (!held || (held.id === putOff.id && putOff.day === moscowDayKey())) return null;
      const { id, audioBase64, format, seconds, task } = held;
      const bytes = Uint8Array.from(atob(audioBase64), (sign) => sign.charCodeAt(0));
      return { id, take: { blob: new Blob([bytes]), format, seconds }, task };
    },
    /**
     * False: the recording goes with its screen. The device is full, or another one waits there, whose
     * speaker was told that it stays.
     */
    keep(held: v.InferOutput<typeof schema>): boolean {
      const isTaken = (draft.load() ?? held).id !== held.id;
      return !isTaken && draft.save(held);
    },
    /** The day's uses are spent: it goes another day, and doesn't stand in the way of its screen today. */
    putOff(id: string): void {
      putOff = { id, day: moscowDayKey() };
    },
    /** Leaves another take alone. */
    drop(id: string): void {
      if (draft.load()?.id === id) draft.save(null);
    },
  };
}

const WAITS_FOR = { line: "когда появится сеть", signIn: "когда вход восстановится" };

/** What becomes of a recording that could not be sent. */
export const heldTakeNotice = (waitsFor: keyof typeof WAITS_FOR, isKept: boolean) =>
  isKept
    ? `Запись сохранена — проверим её здесь, ${WAITS_FOR[waitsFor]}.`
    : `Останьтесь здесь: отправим запись, ${WAITS_FOR[waitsFor]}.`;
