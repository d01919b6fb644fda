/*
 * Six of the desk's questions are looked up by id in the real course content and wrapped into one
 * made-up course, a lesson for each. The first step puts that course on the server, signs in a new
 * member and opens it. The later steps only press a lesson's title, so they count on the course
 * being open already.
 */
import courses from "../../../server/content/courses.json" with { type: "json" };
import type { App } from "../app.ts";
import { walk } from "../walk.ts";

/** Those of the desk's own questions whose kinds need the most room. */
const SHOWN = ["plan-b-1", "vopros-1", "nedelya-1", "stol-1", "komnata-1", "itog-1"];
const checkpoints = courses.items
  .flatMap(({ modules }) =>
    modules.flatMap(({ lessons }) => lessons as { checkpoints?: object[] }[]),
  )
  .flatMap((lesson) => (lesson.checkpoints ?? []) as { id: string }[]);

/**
 * A question's place in SHOWN gives both ordinal and title: "vopros-1" at index 1 becomes
 * "Проверка 2", which question(2, …) presses. An id missing from the content leaves its lesson
 * without a question.
 */
const COURSE = {
  id: "0f3b7c52-91f4-4d5e-8a53-2f6f0b7f5f10",
  title: "Большое выступление",
  modules: [
    {
      id: "one",
      title: "Все вопросы",
      ordinal: 1,
      lessons: SHOWN.map((id, index) => ({
        id,
        title: `Проверка ${index + 1}`,
        ordinal: index + 1,
        checkpoints: checkpoints.filter((question) => question.id === id).slice(0, 1),
      })),
    },
  ],
};

/**
 * The tail (\D|$) ends the number, so 1 can't match a title such as "Проверка 12".
 */
const question = (index: number, text: string) => async (app: App) => {
  await app.press(new RegExp(`Проверка ${index}(\\D|$)`), text);
};

walk(
  "questions",
  { fixedNames: [/^Продолжить: /] },
  {
    "question-matching": {
      main: null,
      reach: async (app) => {
        await app.server.setContent("courses", { items: [COURSE], media: courses.media });
        await app.page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
        await app.asNewMember("Главная");
        await app.tab("Курсы", "Все курсы");
        await app.press(/Большое выступление/, "Что делать?");
      },
    },
    "question-matrix": { reach: question(2, "Разберите ответы"), main: null },
    "question-ordering": { reach: question(3, "В каком порядке"), main: null },
    "question-places": { reach: question(4, "Расставьте вещи"), main: null },
    "question-spot": { reach: question(5, "Комната сверху"), main: null },
    "question-essay": { reach: question(6, "Пришлите план"), main: null },
  },
);
