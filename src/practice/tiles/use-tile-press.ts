import { type MouseEvent, type PointerEvent, useLayoutEffect, useRef, useState } from "react";
import { longPressHandlers, pressHandlers } from "../../ui/gestures/press";

export interface TilePress {
  /** Gets the pressed tile. */
  onPress: (element?: Element) => void;
  /** The finger is down: time to load what the tile opens. */
  onPressStart?: () => void;
  onLongPress?: () => void;
}

/** What a tile does under a finger. Held down, it opens its menu and nothing else. */
export function useTilePress({ onPress, onPressStart, onLongPress }: TilePress) {
  const latestLongPress = useRef(onLongPress);
  useLayoutEffect(() => {
    latestLongPress.current = onLongPress;
  });
  // Kept for good: a tile that renders anew under the finger still knows that it was held.
  const [hold] = useState(() =>
    longPressHandlers({ onLongPress: () => latestLongPress.current?.() }),
  );

  const press = pressHandlers({ onPress, onPressStart });
  if (!onLongPress) return press;

  const release = (event: PointerEvent<HTMLElement>) => {
    press.onPointerUp(event);
    hold.cancel();
  };
  return {
    onPointerDown(event: PointerEvent<HTMLElement>) {
      press.onPointerDown(event);
      hold.onPointerDown(event);
    },
    onPointerMove: hold.onPointerMove,
    onPointerUp: release,
    onPointerCancel: release,
    onPointerLeave: release,
    onContextMenu: hold.onContextMenu,
    onClick(event: MouseEvent<HTMLElement>) {
      if (!hold.consumeClick()) press.onClick(event);
    },
  };
}
