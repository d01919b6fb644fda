import { useCallback, useEffect, useState } from "react";

/** A line that goes by itself. Saying it again starts its time anew. */
export function usePassingLine(durationMs: number) {
  const [line, setLine] = useState<{ text: string } | null>(null);
  useEffect(() => {
    if (!line) return undefined;
    const timer = setTimeout(() => setLine(null), durationMs);
    return () => clearTimeout(timer);
  }, [line, durationMs]);
  const say = useCallback((text: string | null) => setLine(text ? { text } : null), []);
  return [line?.text, say] as const;
}
