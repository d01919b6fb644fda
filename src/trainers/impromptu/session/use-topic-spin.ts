/*
 * Keeps one topic spin for the life of the component, feeds it the newest options and the strip
 * element through getters, and returns its methods together with its live state.
 */
import { useEffect, useRef, useState } from "react";
import { useStore } from "../../../core/store";
import { createTopicSpin, type TopicSpinOptions } from "./topic-spin";

/** The draw of one screen. */
export function useTopicSpin(options: TopicSpinOptions) {
  const latest = useRef(options);
  latest.current = options;
  const stripRef = useRef<HTMLElement>(null);
  const [spin] = useState(() =>
    createTopicSpin(
      () => latest.current,
      () => stripRef.current,
    ),
  );
  useEffect(spin.open, []);
  return { ...spin, state: useStore(spin.state), stripRef };
}
