/*
 * Walks through the voice warm-up: breathing, a steady sound, the range and the result, then its
 * troubles, its classic form and two variants of its entry. The page's microphone is replaced by a
 * generated voice before the app loads, so the measuring steps have something to hear. Timers are
 * moved by the page's clock, but sound needs real time, and the helpers below differ in that.
 */
import type { App } from "../app.ts";
import { walk } from "../walk.ts";

const SKIP = "Пропустить шаг";
/** What the breath and the voice change. */
const BREATH = [/^(Вдох|Задержка|Выдох)/, /Гц$/];
const FIXED_NAMES = [/Путь уровней$/, /^Резонанс сегодня/, /^Выбрать самому/];

async function open(app: App, text: string | RegExp) {
  // A voice that glides over an octave and a half, with a little tremor.
  await app.page.addInitScript(() => {
    navigator.mediaDevices.getUserMedia = async () => {
      // Looked up on every request, so a walk can refuse the microphone midway without loading the
      // page again.
      if ("refusesMic" in window) throw new DOMException("", "NotAllowedError");
      const context = new AudioContext();
      const voice = new OscillatorNode(context, { frequency: 200, type: "triangle" });
      const loudness = new GainNode(context, { gain: 0.2 });
      const microphone = new MediaStreamAudioDestinationNode(context);
      // An oscillator connected to a parameter adds to its value. 200 Hz with a gain of 90
      // therefore glides between 110 and 290 Hz, once up and down in two seconds, and the loudness
      // moves between 0.16 and 0.24.
      const sway = (target: AudioParam, frequency: number, gain: number) => {
        const wave = new OscillatorNode(context, { frequency });
        wave.connect(new GainNode(context, { gain })).connect(target);
        wave.start();
      };
      sway(voice.frequency, 0.5, 90);
      sway(loudness.gain, 1.3, 0.04);
      voice.connect(loudness).connect(microphone);
      voice.start();
      return microphone.stream;
    };
  });
  await app.asAnna();
  await app.press(/^Голос и\sдыхание/, text);
}

/**
 * Sixteen seconds after the first breath in, the exercise is in its second cycle, as the offline
 * step checks with "Цикл 2 из 4".
 */
const breathe = (start: string | RegExp) => async (app: App) => {
  await app.press(start, /^Вдох 4/);
  await app.page.clock.fastForward(16_000);
};

/**
 * A real wait, since moving the page's clock doesn't hurry the audio. Three seconds hold one and a
 * half glides, so both the lowest and the highest note are heard.
 */
const speak = (heard: string | RegExp) => async (app: App) => {
  await app.press(SKIP, heard);
  await app.page.waitForTimeout(3000);
};

/**
 * No later step of the walk takes this back, so the steps after "refused" go on without a voice.
 */
const refuseMic = (app: App) => app.page.evaluate(() => Object.assign(window, { refusesMic: 1 }));

walk(
  "warmup",
  { fixedNames: FIXED_NAMES, host: "messenger", passing: BREATH },
  {
    entry: (app) => open(app, "Выпало: "),
    breathing: { reach: breathe(/^Начать$/), main: SKIP },
    resonance: { reach: speak(/^\d+%$/), main: SKIP },
    range: { reach: speak(/\d Гц/), main: SKIP },
    result: (app) => app.press(SKIP, "Разминка готова"),
    again: (app) => app.press("Повторить разминку", /Сегодня разминка уже была/),
  },
);

walk(
  "warmup-trouble",
  { fixedNames: FIXED_NAMES },
  {
    async library(app) {
      await open(app, "Крутить ещё");
      await app.page.getByRole("radio").last().click();
      await app.see("Первый звук");
      // The screen may still be sliding in.
      await app.page.waitForTimeout(1500);
    },
    async topic(app) {
      await app.sheet(/^Первый звук/);
      await app.press(/жеванием/, /кусок яблока/);
    },
    refused: {
      async reach(app) {
        await refuseMic(app);
        await app.press("Начать разминку", /^Вдох 4/);
        await app.press(SKIP, "Нет доступа к микрофону");
      },
      main: SKIP,
    },
    "refused-range": { reach: speak(/диапазон не\sизмерить/), main: SKIP },
    incomplete: (app) => app.press(SKIP, /Нет полного цикла/),
    // The network goes only before the last press, so the steps themselves load as usual and just
    // the saving of the result fails.
    async offline(app) {
      await app.press("Начать снова");
      await app.sheet(/^Первый звук/);
      await app.press(/жеванием/, /кусок яблока/);
      await breathe("Начать разминку")(app);
      await app.see("Цикл 2 из 4");
      await app.press(SKIP, /Шаг 2/);
      await app.press(SKIP, /Шаг 3/);
      await app.page.context().setOffline(true);
      await app.press(SKIP, "Разминка сохранена — отправим, когда появится сеть.");
    },
    saving: {
      async reach(app) {
        // The delay has to be in place before the network returns, or the saving could be over
        // before it is seen.
        await app.server.addFault({ path: "/v1/me/voice-warmup", method: "POST", delayMs: 10_000 });
        // It is sent again by itself once the line is back.
        await app.page.context().setOffline(false);
        await app.see("Сохраняем цифры дня");
      },
      main: null,
      movesOn: true,
    },
  },
);

walk(
  "warmup-classic",
  { preset: "classic", passing: BREATH },
  {
    format: (app) => open(app, "Как хотите заниматься?"),
    intro: (app) => app.press(/^Испытание/, "Начать испытание"),
    breathing: { reach: breathe("Начать испытание"), main: SKIP },
    resonance: { reach: speak("Слушаем ровность звука…"), main: SKIP },
    range: { reach: speak(/\d Гц/), main: SKIP },
    result: { reach: (app) => app.press(SKIP, /^полутон/), main: null },
  },
);

// Only trainer_entry_v11 differs between the two walks; trainer_entry_v3 is off in both, and the
// name tells which entry is shown.
for (const trainer_entry_v11 of [true, false]) {
  walk(
    trainer_entry_v11 ? "warmup-reel" : "warmup-today",
    {
      fixedNames: FIXED_NAMES,
      host: "shell",
      flags: { trainer_entry_v3: false, trainer_entry_v11 },
    },
    {
      async entry(app) {
        await open(app, "Как хотите заниматься?");
        await app.press(/^Испытание Те же/, "Начать испытание");
      },
    },
  );
}
