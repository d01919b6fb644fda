/*
 * Ties the life of one VideoTrack to a React component. A change of the film's key closes the old
 * track, which saves its place, and begins a new one; leaving the page saves too. The caller
 * drives the track through the returned ref, and `resumedAt` is set after a jump until the notice
 * runs out or `restart` is called.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { onPageLeft } from "../../core/util/on-page-left";
import { type VideoResumeTarget, videoResumeKey } from "./video-position";
import { VideoTrack } from "./video-track";

export interface VideoResume {
  accessToken: string;
  target: VideoResumeTarget;
}

const NOTICE_MS = 6000;

/** Keeps the place in a film. `resumedAt` is the second from which it has just gone on. */
export function useVideoResume(
  resume: VideoResume | undefined,
  video: { current: HTMLVideoElement | null },
) {
  const track = useRef<VideoTrack | null>(null);
  // An object and not a bare number, so that a second jump to the same second still counts as a
  // change and starts the timer again.
  const [resumed, setResumed] = useState<{ second: number } | null>(null);
  const key = resume && videoResumeKey(resume.target);

  const token = useEffectEvent(() => resume?.accessToken ?? "");
  const begin = useEffectEvent(() => {
    if (!resume) return null;
    return new VideoTrack({
      target: resume.target,
      token: () => token(),
      video: () => video.current,
      onResumed: (second) => setResumed({ second }),
    });
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: each film has a track of its own
  useEffect(() => {
    // The cleanup closes the track made by this very run, whatever the ref holds by then.
    const own = begin();
    track.current = own;
    const stopWatching = onPageLeft(() => own?.save("hide"));
    return () => {
      stopWatching();
      own?.leave();
      track.current = null;
      setResumed(null);
    };
  }, [key]);

  useEffect(() => {
    if (!resumed) return undefined;
    const timer = setTimeout(() => setResumed(null), NOTICE_MS);
    return () => clearTimeout(timer);
  }, [resumed]);

  function restart() {
    setResumed(null);
    track.current?.restart();
  }
  return { track, resumedAt: resumed?.second, restart };
}
