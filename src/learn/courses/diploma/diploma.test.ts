/*
 * Tests the field rules and the course of an application through the controller, without rendering
 * anything. open builds a controller around a mocked submit and a load that answers or fails as
 * asked. The tests then take the steps the form would take, load, openForm, fill and send, and
 * read the outcome from the store through now.
 */
import { expect, test, vi } from "vitest";
import { ApiRequestError } from "../../../core/api/errors";
import type { DiplomaApplication, DiplomaApplicationState, DiplomaSubmitResult } from "../records";
import { createDiplomaApplication } from "./diploma-application";
import { type DiplomaForm, validateDiplomaForm } from "./diploma-form";

/**
 * Valid, but with spare spaces in name and address; SENT is the same data as diplomaRequest tidies
 * it.
 */
const FORM: DiplomaForm = {
  fullName: " Римская-Корсакова  Анна ",
  phone: "+7 (900) 123-45-67",
  email: "anna@example.com",
  cdekAddress: "Москва,  улица Мира, 5",
};
const SENT = { ...FORM, fullName: "Римская-Корсакова Анна", cdekAddress: "Москва, улица Мира, 5" };

test.each<[keyof DiplomaForm, string[], string[]]>([
  [
    "fullName",
    ["Анна О'Нил", "Jean-Luc Ле’Пен"],
    ["Анна", "Анна 2", "Анна -", `Анна ${"а".repeat(156)}`],
  ],
  [
    "phone",
    ["8 900 123-45-67", "9001234567"],
    ["99001234567", "900123456", `8900123${" ".repeat(26)}4567`],
  ],
  ["email", ["a@b.c"], ["anna@example", "an na@example.com", "a@b@c.d", `${"a".repeat(250)}@b.ru`]],
  ["cdekAddress", ["Мира, 5, к1"], ["Мира,    5", "м".repeat(301)]],
])("%s: takes %j and refuses %j", (field, good, bad) => {
  const faultOf = (text: string) => validateDiplomaForm({ ...FORM, [field]: text })[field];
  expect(good.map(faultOf)).toEqual(good.map(() => undefined));
  // The text is passed as the message too, so a failure names the input that slipped through.
  for (const text of bad) expect(faultOf(text), text).toEqual(expect.any(String));
});

const APPLICATION: DiplomaApplication = {
  ...SENT,
  status: "rejected",
  createdAt: "2026-03-01T10:00:00Z",
  updatedAt: "2026-03-01T10:00:00Z",
};
const STATE: DiplomaApplicationState = {
  eligible: true,
  completed: true,
  application: null,
  prefill: { fullName: "Анна", phone: null, email: "anna@example.com" },
};

/**
 * An Error makes load throw; a partial state is laid over STATE.
 */
function open(state: Partial<DiplomaApplicationState> | Error = {}) {
  // The answer carries no application, so the one shown afterwards must have been built by the
  // controller itself.
  const submit = vi.fn(
    async (): Promise<DiplomaSubmitResult> => ({
      ticketId: "1",
      status: "created",
      alreadySubmitted: false,
      application: null,
    }),
  );
  const load = async () => {
    if (state instanceof Error) throw state;
    return { ...STATE, ...state };
  };
  // Without a courseId readBegun ignores any draft, so text kept by one test does not turn up in
  // the next.
  const diploma = createDiplomaApplication({ load, submit });
  const fill = () => {
    for (const [field, text] of Object.entries(FORM)) {
      diploma.write(field as keyof DiplomaForm, text);
    }
  };
  return { diploma, submit, fill, now: diploma.state.get };
}

test("an application is checked, sent once and shown, though the answer lacks it", async () => {
  const { diploma, submit, fill, now } = open();
  await diploma.load();
  diploma.openForm("new");
  expect(now().form).toMatchObject({ fullName: "Анна", phone: "", email: "anna@example.com" });
  expect(await diploma.send()).toBe(false);
  // The prefilled "Анна" is a single word, phone and address are empty, and only the email is
  // valid. The keys come in the order in which validateDiplomaForm checks.
  expect(Object.keys(now().fieldErrors)).toEqual(["fullName", "phone", "cdekAddress"]);

  fill();
  // The first call sets saving before it first waits, so the second one finds it set and returns
  // without submitting.
  await Promise.all([diploma.send(), diploma.send()]);
  expect(submit).toHaveBeenCalledExactlyOnceWith(SENT);
  expect(now()).toMatchObject({
    formOpen: false,
    notice: "Заявка отправлена.",
    data: { application: { ...SENT, status: "open" } },
  });
});

test("a rejected application is the beginning of a new one", async () => {
  const { diploma, now } = open({ application: APPLICATION });
  await diploma.load();
  diploma.openForm("new");
  // The rejected application fills the form, but editing stays false, which is why the next status
  // is open and not rejected.
  expect(now()).toMatchObject({ form: SENT, editing: false });
  await diploma.send();
  expect(now().data?.application?.status).toBe("open");
});

// The first error has status 400, so its message has to come from the code and not from the check
// for 429.
test.each([
  [new ApiRequestError(400, "no", "RATE_LIMITED"), /^Слишком много попыток/],
  [new ApiRequestError(403, "no", "COURSE_NOT_COMPLETED"), /^Сначала завершите/],
  [new TypeError("Failed to fetch"), /^Не удалось отправить/],
])("after %o the form stays as it was filled in", async (error, message) => {
  const { diploma, submit, fill, now } = open(new Error("offline"));
  await diploma.load();
  diploma.openForm("new");
  fill();
  submit.mockRejectedValueOnce(error);
  await diploma.send();
  // The form equals FORM and not SENT: tidying applies to the request, while the typed text stays
  // untouched.
  expect(now()).toMatchObject({ loadFailed: true, formOpen: true, saving: false, form: FORM });
  expect(now().submitError).toMatch(message);
});
