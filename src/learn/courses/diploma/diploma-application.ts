/*
 * Holds the whole course of a diploma application in one store. load fetches the server's state,
 * openForm fills the form from it and from the kept draft, write records each change in both store
 * and draft, and send validates, submits and closes the form. Each step merges in only the parts
 * it changes. The draft is dropped after a successful send and when an edit is closed.
 */
import { asRecord, stringValue } from "../../../api/readers";
import { hapticNotify } from "../../../core/bridge/haptics";
import { createKeptDraft } from "../../../core/session/kept-draft";
import { createStore } from "../../../core/store";
import type {
  DiplomaApplication,
  DiplomaApplicationState,
  DiplomaRequest,
  DiplomaSubmitResult,
} from "../records";
import {
  type DiplomaField,
  type DiplomaForm,
  diplomaErrorMessage,
  diplomaFormFromApplication,
  diplomaFormFromPrefill,
  diplomaRequest,
  EMPTY_DIPLOMA_FORM,
  mergeDiplomaForm,
  validateDiplomaForm,
} from "./diploma-form";

export interface DiplomaState {
  /** As the server has it, or as it must be after the last send. */
  data: DiplomaApplicationState | null;
  loading: boolean;
  loadFailed: boolean;
  /** What the last send has brought. */
  notice: string | null;
  formOpen: boolean;
  /** The form changes an application that was sent before. */
  editing: boolean;
  saving: boolean;
  submitError: string | null;
  fieldErrors: Partial<Record<DiplomaField, string>>;
  form: DiplomaForm;
}

const BEGINNING: DiplomaState = {
  data: null,
  loading: false,
  loadFailed: false,
  notice: null,
  formOpen: false,
  editing: false,
  saving: false,
  submitError: null,
  fieldErrors: {},
  form: EMPTY_DIPLOMA_FORM,
};

export interface DiplomaCalls {
  load: () => Promise<DiplomaApplicationState>;
  submit: (request: DiplomaRequest) => Promise<DiplomaSubmitResult>;
}

/** The form outlasts a reload. */
const begun = createKeptDraft("courses.diploma", asRecord);

/**
 * Turns the kept draft into a complete form. A draft of another course yields four empty strings,
 * which mergeDiplomaForm treats as not filled in.
 */
function readBegun(courseId?: string): DiplomaForm {
  const kept = begun.load() ?? {};
  // Without the check for undefined, a draft saved without a course id would match a controller
  // that has none either.
  const isOwn = courseId !== undefined && kept.courseId === courseId;
  const text = (field: DiplomaField) => (isOwn && stringValue(kept[field])) || "";
  return {
    fullName: text("fullName"),
    phone: text("phone"),
    email: text("email"),
    cdekAddress: text("cdekAddress"),
  };
}

/** The application for a paper diploma, from the first look to the last change. */
export function createDiplomaApplication({
  load,
  submit,
  courseId,
}: DiplomaCalls & { courseId?: string }) {
  const state = createStore(BEGINNING);
  // The state is read at the moment of the call, so what was typed during an await is not
  // overwritten by an older snapshot.
  const change = (part: Partial<DiplomaState>) => state.set({ ...state.get(), ...part });
  function closeForm() {
    // A new application goes on where it was left.
    if (state.get().editing) begun.save(null);
    // The text in form stays in the store; as long as there is no application, the next openForm
    // merges it in again.
    change({ formOpen: false, editing: false, fieldErrors: {}, submitError: null });
  }

  return {
    state,
    closeForm,

    async load(): Promise<void> {
      change({ loading: true });
      try {
        const data = await load();
        // What is in the form by now goes before the prefill, since fields can be written while
        // the request is under way.
        const form = mergeDiplomaForm(state.get().form, diplomaFormFromPrefill(data.prefill));
        change({ data, form });
      } catch {
        // The error is not passed on: data stays as it was, and the form can still be opened and
        // filled by hand.
        change({ loadFailed: true });
      }
      change({ loading: false });
    },

    openForm(mode: "new" | "edit") {
      const { data, form } = state.get();
      // Lowest layer of the form: a sent application completed by the prefill, or else the text so
      // far. The draft is then laid over it, so a phone in the draft wins over the phone in the
      // application.
      const known = data?.application
        ? diplomaFormFromApplication(data.application, data.prefill)
        : mergeDiplomaForm(form, diplomaFormFromPrefill(data?.prefill));
      change({
        form: mergeDiplomaForm(readBegun(courseId), known),
        formOpen: true,
        editing: mode === "edit",
        fieldErrors: {},
        submitError: null,
        notice: null,
      });
    },

    write(field: DiplomaField, text: string) {
      const form = { ...state.get().form, [field]: text };
      change({ form });
      begun.save({ courseId, ...form });
    },

    /** False when a field has to be put right first. */
    async send(): Promise<boolean> {
      const { form, data, editing, saving } = state.get();
      // True keeps a second press from submitting twice and from making the view look for a faulty
      // field.
      if (saving) return true;
      const fieldErrors = validateDiplomaForm(form);
      change({ fieldErrors, submitError: null });
      if (Object.keys(fieldErrors).length > 0) return false;

      const request = diplomaRequest(form);
      change({ saving: true });
      try {
        const { application, status } = await submit(request);
        hapticNotify("success");
        begun.save(null);
        // data is null when loading has failed. An accepted application then stands for eligible
        // and completed, and the request itself serves as the prefill.
        change({
          data: {
            eligible: data?.eligible ?? true,
            completed: data?.completed ?? true,
            prefill: data?.prefill ?? request,
            application: application ?? applicationOf(request, editing && data?.application),
          },
          notice: status === "updated" ? "Изменения сохранены." : "Заявка отправлена.",
        });
        // Reached only on success, so after an error the form stays open with its text. closeForm
        // leaves notice alone, and the status view can show it.
        closeForm();
      } catch (error) {
        change({ submitError: diplomaErrorMessage(error) });
      }
      change({ saving: false });
      return true;
    },
  };
}

export type DiplomaApplicationController = ReturnType<typeof createDiplomaApplication>;

/** For a server that has taken the application without sending it back. */
function applicationOf(
  request: DiplomaRequest,
  earlier?: DiplomaApplication | false | null,
): DiplomaApplication {
  // An edit keeps its status and creation time. A new application, also one that follows a
  // rejected one, starts as open with both times set to now.
  const now = new Date().toISOString();
  return {
    ...request,
    status: earlier ? earlier.status : "open",
    createdAt: earlier ? earlier.createdAt : now,
    updatedAt: now,
  };
}
