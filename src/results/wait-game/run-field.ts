import { CLOUD_HEIGHT, CLOUD_WIDTH, type WaitGameCloud, type WaitGameEngine } from "./engine";

const FLASH_MS = 420;

/**
 * Lets the clouds fall until the game is paused. They are drawn past React: each gets its element once,
 * and from then on a frame only moves it.
 */
export function runField(field: HTMLElement, engine: WaitGameEngine): () => void {
  const elements = new Map<number, HTMLElement>();
  let last = performance.now();
  let frame = requestAnimationFrame(draw);

  function draw(now: number) {
    engine.step(now - last);
    last = now;

    const gone = new Set(elements.keys());
    for (const cloud of engine.clouds) {
      gone.delete(cloud.id);
      const element = elements.get(cloud.id) ?? addCloud(cloud);
      element.style.transform = `translate3d(${cloud.x}px, ${cloud.y.toFixed(1)}px, 0)`;
    }
    for (const id of gone) {
      elements.get(id)?.remove();
      elements.delete(id);
    }
    if (!engine.paused) frame = requestAnimationFrame(draw);
  }

  function addCloud({ id, word, gold }: WaitGameCloud) {
    const element = document.createElement("span");
    element.className = `sv-wait-game__cloud${gold ? " is-gold" : ""}`;
    element.dataset.cloud = String(id);
    element.textContent = word;
    element.style.width = `${CLOUD_WIDTH}px`;
    element.style.height = `${CLOUD_HEIGHT}px`;
    elements.set(id, element);
    field.append(element);
    return element;
  }

  return () => {
    cancelAnimationFrame(frame);
    for (const element of elements.values()) element.remove();
  };
}

/** Pops the cloud that was pressed, if it was one. */
export function popAt(target: EventTarget, engine: WaitGameEngine) {
  const element = (target as Element).closest<HTMLElement>("[data-cloud]");
  const popped = element && engine.pop(Number(element.dataset.cloud));
  if (popped) element.remove();
  return popped;
}

/** A short light where a cloud was. */
export function flash(field: HTMLElement, { x, y, gold }: WaitGameCloud): void {
  const light = document.createElement("span");
  light.className = `sv-wait-game__flash${gold ? " is-gold" : ""}`;
  light.style.left = `${x + CLOUD_WIDTH / 2}px`;
  light.style.top = `${y + CLOUD_HEIGHT / 2}px`;
  field.append(light);
  setTimeout(() => light.remove(), FLASH_MS);
}
