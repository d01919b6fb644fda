/*
 * Keeps one essay draft in a store and sends it through two callbacks. Edits go into the store at
 * once, while submit reads one snapshot, checks it, uploads the file if there is one, and then
 * sends a body with the id that the upload gave. A failed check or callback comes back as an
 * outcome value, and its message also goes into the store for the page to show.
 */
import { createStore } from "../../../core/store";
import type { AssessmentSubmission, AssessmentSubmitted, EssayAnswerBody } from "../assessment-api";
import {
  type CourseEssayQuestion,
  isEssaySubmissionSettled,
  validateEssayAnswer,
} from "../essay-rules";

export interface EssayDraftSnapshot {
  text: string;
  file?: File;
  error: string | null;
  submitting: boolean;
}

type EssayBody = EssayAnswerBody & { lessonId: string; questionId: string };

export interface EssayDraftCallbacks {
  /** Gives the id by which the answer names the file. */
  onUploadAttachment?: (file: File) => Promise<string>;
  onSubmit: (body: EssayBody) => Promise<AssessmentSubmitted | AssessmentSubmission>;
}

export type EssaySubmitOutcome =
  | { kind: "duplicate" | "locked" }
  | { kind: "validation" | "error"; message: string }
  | { kind: "submitted"; submission: AssessmentSubmission };

type Status = AssessmentSubmission["status"];

/** An essay being written. It stays as it is until the expert has it, however often that fails. */
export function createEssayDraftController(initialText: string, callbacks: EssayDraftCallbacks) {
  const draft = createStore<EssayDraftSnapshot>({
    text: initialText,
    error: null,
    submitting: false,
  });
  // Merges into the newest state, so text typed during a send survives when submit clears its
  // flag.
  const change = (part: Partial<EssayDraftSnapshot>) => draft.set({ ...draft.get(), ...part });
  let { onUploadAttachment, onSubmit } = callbacks;

  function refuse(kind: "validation" | "error", message: string): EssaySubmitOutcome {
    change({ error: message });
    return { kind, message };
  }

  async function submit(
    question: CourseEssayQuestion,
    lessonId: string,
    status?: Status,
  ): Promise<EssaySubmitOutcome> {
    const { text, file, submitting } = draft.get();
    if (submitting) return { kind: "duplicate" };
    if (status && isEssaySubmissionSettled({ status })) return { kind: "locked" };
    const fault = validateEssayAnswer(question, text, file);
    if (fault) return refuse("validation", fault);
    if (!question.id) return refuse("validation", "Не удалось определить задание.");

    // No await lies between reading the flag above and setting it here, so a second call in the
    // same tick already finds it set.
    change({ submitting: true, error: null });
    try {
      const body: EssayBody = { lessonId, questionId: question.id };
      // Text of spaces alone is left out of the body, and the draft keeps its own spaces.
      if (text.trim()) body.text = text.trim();
      if (file) {
        if (!onUploadAttachment) throw new Error("UPLOAD_UNAVAILABLE");
        body.attachmentAssetId = await onUploadAttachment(file);
      }
      const answer = await onSubmit(body);
      return { kind: "submitted", submission: "submission" in answer ? answer.submission : answer };
    } catch {
      return refuse("error", "Не удалось отправить ответ. Попробуйте ещё раз.");
    } finally {
      change({ submitting: false });
    }
  }

  return {
    draft,
    snapshot: draft.get,
    setCallbacks: (next: EssayDraftCallbacks) => {
      // A submit that is still uploading reads onSubmit only afterwards, so it sends through the
      // newest callback.
      ({ onUploadAttachment, onSubmit } = next);
    },
    setText: (text: string) => change({ text, error: null }),
    setFile: (file: File) => change({ file, error: null }),
    removeFile: () => change({ file: undefined, error: null }),
    submit,
  };
}
