/*
 * Drives the completion sheet in a browser the way a learner would, through roles, labels and the
 * keyboard. `finish` renders it with callbacks that answer from memory, and each test changes just
 * the answer or the props it is about. Unsent drafts go to local storage, which is why it is
 * emptied before each test, while a test may unmount and render again to see what was kept.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import type { DiplomaApplicationState } from "../records";
import { CourseCompletionSheet } from "./CourseCompletionSheet";

const PERSON = {
  fullName: "Орлова Анна",
  phone: "89001234567",
  email: "anna@example.com",
  cdekAddress: "Москва, улица Мира, 5",
};
/**
 * Nothing is known about the person, so the form opens with empty fields and the full name is the
 * first gap.
 */
const UNTOLD: DiplomaApplicationState = {
  eligible: true,
  completed: true,
  application: null,
  prefill: { fullName: null, phone: null, email: null },
};

/**
 * `state` is laid over the loaded diploma answer. `props` is spread last, so it wins over the
 * defaults, and an explicit undefined, as in `courseId: undefined`, takes a default away.
 */
function finish(
  state: Partial<DiplomaApplicationState> = {},
  props: Partial<Parameters<typeof CourseCompletionSheet>[0]> = {},
) {
  const application = { ...PERSON, status: "open", createdAt: "1", updatedAt: "1" } as const;
  return render(
    <CourseCompletionSheet
      open
      courseTitle="Ясная речь"
      courseId="course"
      outcomes={[]}
      diplomaEligible
      onClose={vi.fn()}
      onNextStep={vi.fn()}
      onLoadDiplomaApplication={async () => ({ ...UNTOLD, ...state })}
      onRequestDiploma={async (request) => ({
        ticketId: "1",
        status: "created",
        alreadySubmitted: false,
        application: { ...application, ...request },
      })}
      onLoadCourseRating={async () => ({ canRate: true, reason: "ok", rating: null })}
      onSaveCourseRating={async ({ appVersion: _, ...rating }) => ({
        rating: { ...rating, editCount: 0, createdAt: "1", updatedAt: "1" },
        created: true,
        summary: null,
      })}
      nextCourse={null}
      {...props}
    />,
  );
}

/** What was begun is kept on the device. */
beforeEach(() => localStorage.clear());

test("the paper diploma is asked for where the course ends, and the first gap is found", async () => {
  const screen = await finish();
  const button = (name: string | RegExp) => screen.getByRole("button", { name });
  await button(/^Бумажный диплом/).click();
  await button("Отправить заявку").click();
  // Sending the empty form puts the focus on its first field, while the phone's own message shows
  // as well.
  await expect.element(screen.getByLabelText("ФИО")).toHaveFocus();
  await expect.element(screen.getByText("Укажите российский номер из 11 цифр.")).toBeVisible();

  await screen.getByLabelText("ФИО").fill(PERSON.fullName);
  await screen.getByLabelText("Телефон").fill(PERSON.phone);
  await screen.getByLabelText("Email").fill(PERSON.email);
  await screen.getByLabelText("Адрес ближайшего к вам СДЭК").fill(PERSON.cdekAddress);
  await button("Отправить заявку").click();
  await expect.element(screen.getByText("Заявка на диплом принята")).toBeVisible();
  await expect.element(screen.getByText("Заявка отправлена.")).toBeVisible();
  // The stored application withdraws the diploma row, and `nextCourse` is null, so the section has
  // nothing left to hold.
  await expect.element(screen.getByText("Что дальше")).not.toBeInTheDocument();
});

test("a rating is saved, changed and left as it was, and the focus goes along", async () => {
  const onCourseRatingSaved = vi.fn();
  const screen = await finish({}, { onCourseRatingSaved, diplomaEligible: false });
  const button = (name: string) => screen.getByRole("button", { name, exact: true });
  await expect.element(button("Сохранить оценку")).toBeDisabled();
  await screen.getByRole("radio", { name: "4 из 5" }).click();
  await button("Сохранить оценку").click();
  await expect.element(screen.getByRole("status")).toHaveTextContent("Оценка сохранена");
  // The button that was pressed has gone, so the focus has to land on the message. The awaited
  // check above makes it fair to read `activeElement` directly here.
  expect(document.activeElement).toHaveTextContent("Оценка сохранена");
  expect(onCourseRatingSaved).toHaveBeenCalledOnce();

  await button("Изменить").click();
  await expect.element(screen.getByRole("radio", { name: "4 из 5" })).toHaveFocus();
  // The saved score of 4 is still chosen, so the button is ready without another click on a radio.
  await expect.element(button("Сохранить изменения")).toBeEnabled();
  await button("Отмена").click();
  await expect.element(button("Изменить")).toHaveFocus();
});

test("what was written about the course is still there after sharing it", async () => {
  const screen = await finish({}, { diplomaEligible: false });
  const comment = screen.getByLabelText("Комментарий, если хотите");
  await screen.getByRole("radio", { name: "4 из 5" }).click();
  await comment.fill("Больше примеров");
  await screen.getByRole("button", { name: "Поделиться курсом" }).click();
  // The share sheet has replaced the completion sheet, so the field has really left the page.
  // Escape brings the sheet back with a new controller, which must refill itself from the held
  // rating.
  await expect.element(comment).not.toBeInTheDocument();
  await userEvent.keyboard("{Escape}");
  await expect.element(comment).toHaveValue("Больше примеров");
  await expect.element(screen.getByRole("radio", { name: "4 из 5" })).toBeChecked();
});

test("an opinion and the diploma's form outlast a reload, until they are sent", async () => {
  let screen = await finish();
  // These are functions because `reload` assigns a new `screen`; a locator made once would go on
  // pointing at the unmounted one.
  const comment = () => screen.getByLabelText("Комментарий, если хотите");
  const openForm = () => screen.getByRole("button", { name: /^Бумажный диплом/ }).click();
  const reload = async () => {
    await screen.unmount();
    screen = await finish();
  };
  await comment().fill("Больше примеров");
  await openForm();
  await screen.getByLabelText("Телефон").fill(PERSON.phone);
  await reload();
  await expect.element(comment()).toHaveValue("Больше примеров");
  // The form has to be opened again after a reload: the typed values are kept, not the open state.
  await openForm();
  await expect.element(screen.getByLabelText("Телефон")).toHaveValue(PERSON.phone);

  await screen.getByRole("radio", { name: "4 из 5" }).click();
  await screen.getByRole("button", { name: "Сохранить оценку" }).click();
  await expect.element(screen.getByText("Оценка сохранена")).toBeVisible();
  await reload();
  // The load callback still answers with no rating after the reload, so an empty field shows that
  // the draft was removed on saving.
  await expect.element(comment()).toHaveValue("");
});

test("what a course doesn't have isn't offered", async () => {
  const screen = await finish(
    { eligible: false },
    { courseId: undefined, onNextStep: undefined, onLoadCourseRating: undefined },
  );
  const names = () =>
    screen
      .getByRole("dialog")
      .getByRole("button")
      .elements()
      .map((one) => one.textContent);
  const left = ["", "Поделиться карточкой", "Поделиться курсом", "К курсам"];
  // The diploma row may go only when `eligible: false` arrives, hence the wait. The button for
  // sharing the card stays, because it follows the `diplomaEligible` prop and not the loaded
  // answer.
  await vi.waitFor(() => expect(names()).toEqual(left));
  await expect
    .element(screen.getByText("Практика закреплена. Можно вернуться к материалам позже."))
    .toBeVisible();
  await screen.getByRole("button", { name: "Поделиться курсом" }).click();
  await expect.element(screen.getByText("Ссылка курса пока недоступна")).toBeVisible();
});
