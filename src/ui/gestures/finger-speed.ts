const MAX_SAMPLES = 6;
const WINDOW_MS = 100;

/** How fast a finger moves in the end, whatever it did before. */
export class FingerSpeed {
  #samples: { at: number; pos: number }[] = [];

  restart(at: number, pos: number) {
    this.#samples = [{ at, pos }];
  }

  add(at: number, pos: number) {
    this.#samples = [...this.#samples, { at, pos }].slice(-MAX_SAMPLES);
  }

  /** In px/ms. */
  get value() {
    const last = this.#samples.at(-1);
    const first = this.#samples.find(({ at }) => last && last.at - at <= WINDOW_MS);
    if (!last || !first || last.at === first.at) return 0;
    return (last.pos - first.pos) / (last.at - first.at);
  }
}
