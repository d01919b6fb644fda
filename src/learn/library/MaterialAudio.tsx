import { useEffect, useEffectEvent, useRef, useState } from "react";
import type { KnowledgeItem } from "../../api/learn/knowledge";
import { Button } from "../../ui/kit/Button";
import { AudioPlayer } from "../../voice/play/AudioPlayer";
import type { Library } from "./use-library";

interface MaterialAudioProps {
  material: KnowledgeItem;
  src: string;
  loadMedia: Library["loadMedia"];
  onPlay: () => void;
  onEnded: () => void;
}

const HAVE_FUTURE_DATA = 3;

/**
 * A podcast or an exercise to listen to. Its address may have expired: it is asked for anew once, and
 * again when somebody wants it or after the sound has played. The sound then goes on from its place.
 */
export function MaterialAudio({ material, src, loadMedia, onPlay, onEnded }: MaterialAudioProps) {
  const player = useRef<HTMLAudioElement>(null);
  const [state, setState] = useState<"idle" | "refreshing" | "ready" | "error">("idle");
  const wasRefreshed = useRef(false);
  const restoreSec = useRef(0);

  async function refresh() {
    if (wasRefreshed.current) return setState("error");
    wasRefreshed.current = true;
    restoreSec.current ||= player.current?.currentTime ?? 0;
    setState("refreshing");
    const media = await loadMedia(material.id);
    setState(media?.mediaUrl ? "ready" : "error");
    // Another address has an element of its own, which loads by itself.
    if (media?.mediaUrl === src) player.current?.load();
  }

  const hear = useEffectEvent(({ type, currentTarget }: Event) => {
    const audio = currentTarget as HTMLAudioElement;
    // What has come so far may still play while the rest is late.
    const hangs = type === "stalled" && audio.readyState < HAVE_FUTURE_DATA;
    if (type === "error" || hangs) void refresh();
    if (type === "loadedmetadata" && restoreSec.current > 0) {
      audio.currentTime = restoreSec.current;
      restoreSec.current = 0;
    }
    if (type === "ended") onEnded();
    if (type === "canplay") wasRefreshed.current = false;
    if (type === "play") onPlay();
    if (type === "play" || type === "canplay") setState("idle");
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each address has an element of its own
  useEffect(() => {
    const events = new AbortController();
    for (const name of ["loadedmetadata", "canplay", "error", "stalled", "play", "ended"]) {
      player.current?.addEventListener(name, (event) => hear(event), { signal: events.signal });
    }
    return () => events.abort();
  }, [src]);

  return (
    <div className="sv-article__audio">
      <AudioPlayer
        key={src}
        player={player}
        source={src}
        durationSec={material.durationSec}
        label={material.title}
      />
      {state === "refreshing" && <p role="status">Обновляем аудио…</p>}
      {state === "ready" && <p role="status">Аудио обновлено — нажмите воспроизведение ещё раз.</p>}
      {state === "error" && (
        <div role="alert">
          <p>Не удалось запустить аудио.</p>
          <Button
            size="sm"
            variant="secondary"
            onClick={() => {
              wasRefreshed.current = false;
              void refresh();
            }}
          >
            Попробовать ещё раз
          </Button>
        </div>
      )}
    </div>
  );
}
