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

/**
 * A podcast or an exercise to listen to. Its address may have expired: it is asked for anew once, and
 * again when somebody wants it or after the sound has played.
 */
export function MaterialAudio({ material, src, loadMedia, onPlay, onEnded }: MaterialAudioProps) {
  const player = useRef<HTMLAudioElement>(null);
  const [state, setState] = useState<"idle" | "refreshing" | "ready" | "error">("idle");
  const [refreshes, setRefreshes] = useState(0);
  const wasRefreshed = useRef(false);

  async function refresh() {
    if (wasRefreshed.current) return setState("error");
    wasRefreshed.current = true;
    setState("refreshing");
    const media = await loadMedia(material.id);
    setState(media?.mediaUrl ? "ready" : "error");
    setRefreshes((count) => count + 1);
  }

  const hear = useEffectEvent(({ type }: Event) => {
    if (type === "error" || type === "stalled") void refresh();
    if (type === "ended") onEnded();
    if (type === "canplay") wasRefreshed.current = false;
    if (type === "play") onPlay();
    if (type === "play" || type === "canplay") setState("idle");
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each address has an element of its own
  useEffect(() => {
    const events = new AbortController();
    for (const name of ["canplay", "error", "stalled", "play", "ended"]) {
      player.current?.addEventListener(name, (event) => hear(event), { signal: events.signal });
    }
    return () => events.abort();
  }, [src, refreshes]);

  return (
    <div className="sv-article__audio">
      <AudioPlayer
        key={`${refreshes} ${src}`}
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
