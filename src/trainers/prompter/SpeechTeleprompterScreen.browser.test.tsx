/*
 * Runs the teleprompter screen in a real browser and checks where a speech ends up: in the draft,
 * in the library of past texts, or in both. The tests click through the screen as a user would,
 * then read the stored draft and library directly. Storage is emptied before each test and network
 * answers are faked, so what is stored comes from the test itself.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { signIn } from "../../core/util/testing";
import { setTrainerLooks } from "../../ui/switches/trainer-looks";
import { analysisWith, writtenAnalysisAnswer } from "../../voice/testing";
import { readPrompterDraft, savePrompterDraft } from "./prompter-draft";
import { SpeechTeleprompterScreen } from "./SpeechTeleprompterScreen";
import { readSpeechLibrary, saveToSpeechLibrary } from "./stored/library";
import { DEFAULT_SOURCE } from "./texts/source";

const SPEECH = "Завтра мы открываем новый зал. Приходите к девяти. Мне нужны два помощника.";
/**
 * Shares no sentence with SPEECH, so the tests can tell whether the coach's words have replaced
 * the speaker's. It is put into improvedAnswer, the field that could be mistaken for a new version
 * of the speech.
 */
const REMARK = "Начните с просьбы, потом назовите время.";
const analysis = analysisWith({ improvedAnswer: REMARK });

const button = (name: string | RegExp) => page.getByRole("button", { name });
const field = () => page.getByRole("textbox");

/**
 * Signs in as the same account each time, so a second call within a test finds what the first one
 * stored. Tests that fill the draft or library beforehand call signIn themselves, because they
 * write before this runs.
 */
async function open(looks: Parameters<typeof setTrainerLooks>[0] = {}) {
  setTrainerLooks(looks);
  const props = {
    showInlineBack: true,
    showHelp: false,
    followEnabled: false,
    prompterV2: false,
    onBack: vi.fn(),
    onStageActiveChange: vi.fn(),
    onCoachProgress: vi.fn(),
  };
  return render(<SpeechTeleprompterScreen accessToken={signIn("anna")} {...props} />);
}

/**
 * Starts at the choice between game and practice, so it fits only a screen opened with no
 * experience chosen yet.
 */
async function writeOwnText() {
  await button(/^Практика/).click();
  await page.getByRole("tab", { name: "Свободный текст" }).click();
  await field().fill(SPEECH);
}

// Each call builds its own Response, since a body can be read only once. Whatever isn't an
// analysis request gets a 404, so these tests also run without any other server data.
beforeEach(() => {
  localStorage.clear();
  vi.spyOn(window, "fetch").mockImplementation(async (address) =>
    String(address).includes("/analyze")
      ? Response.json(writtenAnalysisAnswer(analysis))
      : new Response(null, { status: 404 }),
  );
});

test("the coach's remark about the order never takes the place of the speech", async () => {
  await open();
  await writeOwnText();
  await button("Разобрать структуру").click();
  await expect.element(page.getByText(REMARK)).toBeVisible();
  await button("Внести правки").click();
  await expect.element(field()).toHaveValue(SPEECH);
  // An edit after the analysis must still build on the speech, both in the stored draft and on the
  // prompter.
  await field().fill(`${SPEECH} Спасибо!`);
  expect(readPrompterDraft()?.freeform).toBe(`${SPEECH} Спасибо!`);
  await button("К телесуфлёру").click();
  await expect.element(page.getByText("Приходите к девяти.")).toBeInTheDocument();
  await expect.element(page.getByText(REMARK)).not.toBeInTheDocument();
});

const PAST = "Вчерашняя речь о новом зале и о двух помощниках.";

/** Changes the text on the prompter, and reads it to its end. */
async function editAndRead(change: (text: string) => string) {
  // The new text is worked out from what the field holds at that moment, so a caller can replace
  // one word without knowing the whole text.
  await button("Править").click();
  await field().fill(change((field().element() as HTMLTextAreaElement).value));
  await button("К телесуфлёру").click();
  await button("Начать телесуфлёр").click();
  await button("Завершить чтение").click();
  await expect.element(page.getByText("Текст прочитан")).toBeVisible();
}

const pastTexts = () => readSpeechLibrary().map(({ text }) => text);

test("a change on the way to the prompter stays with its scheme, whatever lies in the own text", async () => {
  signIn("anna");
  // Both the own text and the scheme's blocks are filled, so an edit saved to the wrong one would
  // show. The replaced month stands only in the "yesterday" block, and the change has to find its
  // way back there.
  savePrompterDraft({
    ...DEFAULT_SOURCE,
    mode: "structure",
    freeform: SPEECH,
    blocks: { ...DEFAULT_SOURCE.blocks, yesterday: "Закрыли отчёт за ноябрь.", ask: "Двух людей." },
  });
  await open();
  await button(/^Практика/).click();
  await button(/^Прошу/).click();
  await button("Читать без разбора").click();
  await editAndRead((text) => text.replace("ноябрь", "декабрь"));

  expect(readPrompterDraft()).toMatchObject({
    freeform: SPEECH,
    blocks: { yesterday: "Закрыли отчёт за декабрь.", ask: "Двух людей." },
  });
  // The draft already holds the changed text, so no copy goes to the library.
  expect(pastTexts()).toEqual([]);
});

test("a changed text that no draft holds is among the past ones, once", async () => {
  signIn("anna");
  savePrompterDraft({ ...DEFAULT_SOURCE, mode: "freeform", freeform: SPEECH });
  const past = { id: "1", title: "", situation: "", mode: "freeform", text: PAST } as const;
  saveToSpeechLibrary(past);
  await open();
  await button(/^Практика/).click();
  await button(/Вчерашняя речь/).click();
  await editAndRead((text) => `${text} Спасибо!`);
  // The changed text comes first and the original stays behind it. Saving it by hand afterwards
  // must not add a third entry, and the unrelated draft keeps its SPEECH.
  expect(pastTexts()).toEqual([`${PAST} Спасибо!`, PAST]);

  await button("Сохранить текст").click();
  expect(pastTexts()).toEqual([`${PAST} Спасибо!`, PAST]);
  expect(readPrompterDraft()?.freeform).toBe(SPEECH);
});

test("a past text that was changed and changed back isn't there twice", async () => {
  signIn("anna");
  saveToSpeechLibrary({ title: "", situation: "", mode: "structure", text: PAST });
  await open();
  await button(/^Практика/).click();
  await button(/Вчерашняя речь/).click();
  await button("Править").click();
  await field().fill(`${PAST} Спасибо!`);
  // The library follows the field while it is being edited, with no press of a save button. Typing
  // the original text again removes the changed entry instead of leaving two equal ones.
  expect(pastTexts()).toEqual([`${PAST} Спасибо!`, PAST]);
  await field().fill(PAST);
  expect(pastTexts()).toEqual([PAST]);
});

test("beside a past text that was opened from the game, each scheme keeps its own speech", async () => {
  signIn("anna");
  saveToSpeechLibrary({ title: "", situation: "", mode: "freeform", text: PAST });
  await open();
  await button(/^Игра/).click();
  await button(/Вчерашняя речь/).click();
  await page.getByRole("tab", { name: "По структуре" }).click();
  await field().fill("Закрыли отчёт.");
  await button("Питч идеи").click();
  // A scheme's text is stored with its block title in front: "Закрыли отчёт." becomes "Вчера.
  // Закрыли отчёт.".
  expect(pastTexts()).toEqual(["Вчера. Закрыли отчёт.", PAST]);
  await field().fill("Нет зала.");
  expect(pastTexts()).toEqual(["Проблема. Нет зала.", "Вчера. Закрыли отчёт.", PAST]);
  // Emptying the field takes away this scheme's entry alone; the other scheme's speech and the
  // past text stay.
  await field().fill("");
  expect(pastTexts()).toEqual(["Вчера. Закрыли отчёт.", PAST]);
});

test("a speech that was read waits for the next rehearsal", async () => {
  await open();
  await writeOwnText();
  await button("Читать без разбора").click();
  await button("Начать телесуфлёр").click();
  await button("Завершить чтение").click();
  await expect.element(page.getByText("Текст прочитан")).toBeVisible();
  // Reading to the end doesn't use up the draft.
  expect(readPrompterDraft()?.freeform).toBe(SPEECH);
});

test("each situation keeps what was written by its scheme, over a reload too", async () => {
  const screen = await open();
  await button(/^Практика/).click();
  await page.getByRole("tab", { name: "По структуре" }).click();
  await field().fill("Закрыли отчёт.");
  await button("Питч идеи").click();
  await expect.element(field()).toHaveValue("");
  // Unmounting and opening again stands in for a reload, as storage is cleared only between tests.
  // The second opening goes straight to the situations, because the choice of practice was kept
  // too.
  await screen.unmount();
  await open();
  await button("Стендап / статус").click();
  await expect.element(field()).toHaveValue("Закрыли отчёт.");
});

test("what the screen shows of an own speech is set where the speech is", async () => {
  // With these switches on, practice is picked by a radio instead of a button, so writeOwnText
  // wouldn't work here.
  await open({ trainer_entry_v2: true, trainer_entry_v3: true, trainer_entry_v11: true });
  await page.getByRole("radio", { name: "Практика" }).click();
  await button(/^Свой текст/).click();
  await button(/^Текст на экране/).click();
  await button(/^План/).click();
  await expect.element(button(/^Текст на экране/)).toHaveTextContent("План");
});
