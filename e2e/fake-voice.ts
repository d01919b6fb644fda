import { renameSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "@playwright/test";
import { findChromium } from "../scripts/chromium.ts";

/** A stretch of speech with its mean loudness, or of silence without one. */
export interface VoicePart {
  seconds: number;
  dbfs?: number;
}

/**
 * Chromium with a microphone that hears these parts from the moment it is opened, then silence:
 *
 *     test.use({ launchOptions: hearing([{ seconds: 12, dbfs: -20 }]) });
 *
 * Playwright takes launch options at the top of a journey's file only.
 */
export function hearing(parts: VoicePart[]) {
  return {
    executablePath: findChromium(),
    args: [
      "--use-fake-ui-for-media-stream",
      "--use-fake-device-for-media-stream",
      `--use-file-for-fake-audio-capture=${writeVoiceFile(parts)}%noloop`,
    ],
  };
}

const SAMPLE_RATE = 48_000;

/** Gives the path of a wav file. The same parts always make the same file. */
function writeVoiceFile(parts: VoicePart[]): string {
  const name = parts.map(({ seconds, dbfs }) => `${seconds}s${dbfs ?? ""}`).join("_");
  const path = join(tmpdir(), `sanvel-voice-${name}.wav`);
  // Another worker's browser may be reading it: it sees the old file or the new one, never a half.
  const draft = `${path}.${process.pid}`;
  writeFileSync(draft, wavFile(parts.flatMap(samplesOf)));
  renameSync(draft, path);
  return path;
}

function samplesOf({ seconds, dbfs }: VoicePart): number[] {
  const count = Math.round(seconds * SAMPLE_RATE);
  if (dbfs === undefined) return new Array(count).fill(0);
  const voice = Array.from({ length: count }, (_, index) => voiceAt(index / SAMPLE_RATE));
  const loudness = Math.sqrt(voice.reduce((sum, sample) => sum + sample ** 2, 0) / count);
  const gain = 10 ** (dbfs / 20) / loudness;
  return voice.map((sample) => sample * gain);
}

/** A hum would be filtered out as noise: this has a voice's overtones, melody and syllables. */
function voiceAt(time: number): number {
  const melody = 140 * time + 3 * Math.sin(2 * Math.PI * 0.7 * time);
  const syllables = 0.7 + 0.3 * Math.sin(2 * Math.PI * 4 * time);
  const vowel = 600 + 250 * Math.sin(2 * Math.PI * 1.7 * time);
  let sample = 0;
  for (let overtone = 1; overtone <= 20; overtone += 1) {
    const strength = 1 / overtone + Math.exp(-(((overtone * 140 - vowel) / 200) ** 2));
    sample += strength * Math.sin(2 * Math.PI * overtone * melody);
  }
  return syllables * sample;
}

function wavFile(samples: number[]): Buffer {
  const file = Buffer.alloc(44 + samples.length * 2);
  file.write("RIFF", 0);
  file.writeUInt32LE(file.length - 8, 4);
  file.write("WAVEfmt ", 8);
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20); // plain numbers
  file.writeUInt16LE(1, 22); // one channel
  file.writeUInt32LE(SAMPLE_RATE, 24);
  file.writeUInt32LE(SAMPLE_RATE * 2, 28);
  file.writeUInt16LE(2, 32);
  file.writeUInt16LE(16, 34);
  file.write("data", 36);
  file.writeUInt32LE(samples.length * 2, 40);
  samples.forEach((sample, index) => {
    const held = Math.min(1, Math.max(-1, sample));
    file.writeInt16LE(Math.round(held * 32_767), 44 + index * 2);
  });
  return file;
}

/** The person says no to the browser's question, on every page from now on. */
export const refuseMicrophone = (page: Page) =>
  page.addInitScript(() => {
    navigator.mediaDevices.getUserMedia = () =>
      Promise.reject(new DOMException("", "NotAllowedError"));
  });
