import { useEffect, useEffectEvent, useRef, useState } from "react";
import { hapticSelection } from "../../../core/bridge/haptics";
import { type DictionCard, partIndexAt } from "../diction-card";
import { dictionTempo, type TempoId } from "../diction-modes";
import type { CardTake } from "./use-card-take";

/** Only voices of the device itself: one from the network would be sent the text, and come late. */
export function pickRussianVoice<
  Voice extends Pick<SpeechSynthesisVoice, "lang" | "localService" | "default">,
>(voices: readonly Voice[]): Voice | null {
  const russian = voices.filter(
    ({ lang, localService }) => localService && /^ru($|[-_])/i.test(lang),
  );
  return russian.find((voice) => voice.default) ?? russian[0] ?? null;
}

function findRussianVoice() {
  try {
    return pickRussianVoice(speechSynthesis.getVoices());
  } catch {
    return null;
  }
}

/** Phones fill their list of voices a while after the page has loaded. */
function useRussianVoice() {
  const [voice, setVoice] = useState(findRussianVoice);
  useEffect(() => {
    if (voice) return undefined;
    const look = () => setVoice(findRussianVoice());
    window.speechSynthesis?.addEventListener?.("voiceschanged", look);
    return () => window.speechSynthesis?.removeEventListener?.("voiceschanged", look);
  }, [voice]);
  return voice;
}

function cancelSpeech() {
  try {
    speechSynthesis.cancel();
  } catch {
    // No voice, so nothing is being said.
  }
}

export interface SpokenCard {
  card: DictionCard;
  tempo?: TempoId;
  showsParts?: boolean;
  /** Told which part the phone's voice is saying, while parts are shown. */
  onPart?: (index: number | null) => void;
}

export type CardExample = ReturnType<typeof useCardExample>;

/** How the card should sound at this tempo: its own audio, or else the phone's voice. */
export function useCardExample(
  { player, playing, recorder }: CardTake,
  { card, tempo, showsParts, onPart }: SpokenCard,
) {
  const voice = useRussianVoice();
  const [isSpeaking, setSpeaking] = useState(false);
  // A cancelled utterance still tells of its end, perhaps when the next one has begun.
  const spoken = useRef<SpeechSynthesisUtterance>(null);

  function endSpeech() {
    if (spoken.current) cancelSpeech();
    spoken.current = null;
    setSpeaking(false);
    onPart?.(null);
  }
  const giveWay = useEffectEvent(endSpeech);
  useEffect(() => () => giveWay(), []);
  useEffect(() => {
    if (playing === "take") giveWay();
  }, [playing]);

  function speak(withVoice: SpeechSynthesisVoice) {
    const utterance = new SpeechSynthesisUtterance(card.phrase);
    const isCurrent = () => spoken.current === utterance;
    utterance.voice = withVoice;
    utterance.lang = withVoice.lang;
    utterance.rate = dictionTempo(tempo).speechRate;
    utterance.onboundary = ({ charIndex }) => {
      if (showsParts && isCurrent()) onPart?.(partIndexAt(card.phrase, card.parts, charIndex));
    };
    utterance.onend = () => isCurrent() && endSpeech();
    utterance.onerror = utterance.onend;
    spoken.current = utterance;
    setSpeaking(true);
    speechSynthesis.speak(utterance);
  }

  function silence() {
    player.stop();
    endSpeech();
  }

  const isOn = isSpeaking || playing === "example";
  return {
    source: card.exampleUrl ? "audio" : voice && "voice",
    isOn,
    isDisabled: recorder.recording || recorder.starting,
    /** Ends the example, and the take if that is playing. */
    silence,
    toggle() {
      hapticSelection();
      silence();
      if (isOn) return;
      try {
        const { playbackRate } = dictionTempo(tempo);
        if (card.exampleUrl) player.play("example", card.exampleUrl, playbackRate);
        else if (voice) speak(voice);
      } catch {
        silence();
      }
    },
  };
}
