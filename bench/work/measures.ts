import { detectSpeechMarks } from "../../src/voice/marks/detect";
import { createFeatureAccumulator } from "../../src/voice/measure/audio-features";
import { openSoundFrames, TICK_MS } from "../../src/voice/measure/sound-frames";
import { matchPhrases } from "./follow";
import { measurePitch } from "./pitch";
import { scoreMinute } from "./synonyms";

/** What the bench calls in this page. */
const work = { measureTake, measurePitch, markTranscripts, matchPhrases, scoreMinute };
export type Work = typeof work;
Object.assign(window, { work });

/**
 * Listens to a take with the real analyser, but doesn't wait for its time to pass. Gives the mean cost
 * of a tick in milliseconds.
 */
function measureTake(seconds: number): number {
  const real = new AudioContext();
  const sound = real.createOscillator();
  sound.start();
  const context = {
    currentTime: 0,
    state: "running",
    sampleRate: real.sampleRate,
    createMediaStreamSource: () => sound,
    createAnalyser: () => real.createAnalyser(),
    close: () => real.close(),
  };
  const frames = openSoundFrames(new MediaStream(), () => context as unknown as AudioContext);
  if (!frames) throw new Error("This browser can't listen.");

  const features = createFeatureAccumulator();
  const ticks = (seconds * 1000) / TICK_MS;
  const start = performance.now();
  for (let tick = 0; tick < ticks; tick += 1) {
    context.currentTime += TICK_MS / 1000;
    if (frames.listen(features.push) !== "heard") throw new Error("A tick heard nothing.");
  }
  const cost = (performance.now() - start) / ticks;
  frames.close();
  return cost;
}

const SPEECH = [
  "Ну, как бы, я считаю, что это, в общем, очень важный вопрос, потому что, во-первых, он касается каждого.",
  "Вот, например, вчера мы с коллегами обсуждали план, и я я понял, что нужно говорить короче.",
  "Наверное, это не совсем правильно, но мне кажется, что можно попробовать ещё раз.",
  "Мы сделали три шага, и каждый из них дал результат: люди стали слушать.",
];

/** Milliseconds for the first transcript of a page, and for one that follows, each a text of its own. */
function markTranscripts(length: number): { first: number; next: number } {
  const marked = (turn: number) => {
    let text = "";
    for (let index = turn; text.length < length; index += 1) {
      text += `${SPEECH[index % SPEECH.length]} Пункт ${index}. `;
    }
    const start = performance.now();
    const marks = detectSpeechMarks(text.slice(0, length));
    if (marks.length === 0) throw new Error("Nothing was marked.");
    return performance.now() - start;
  };
  const first = marked(0);
  const later = Array.from({ length: 9 }, (_, index) => marked(index + 1)).sort((a, b) => a - b);
  return { first, next: later[4] as number };
}
