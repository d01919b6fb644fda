/*
 * Multiplied out lag by lag, a frame costs over a million products, twenty times a second: more than
 * a slow phone can spare. Its power spectrum, transformed once more, holds the same sums.
 */

interface Workspace {
  real: Float64Array;
  imaginary: Float64Array;
  cosines: Float64Array;
  sines: Float64Array;
}

let workspace: Workspace | undefined;

/** At each lag up to `longestLag`, the sum of x[i] · x[i + lag]. Good until the next call. */
export function lagProducts(samples: Float32Array, longestLag: number): Float64Array {
  // The zeros behind the frame keep its end from being multiplied with its beginning.
  const size = 2 ** Math.ceil(Math.log2(samples.length + longestLag));
  if (workspace?.real.length !== size) workspace = createWorkspace(size);
  const { real, imaginary } = workspace;

  real.fill(0).set(samples);
  imaginary.fill(0);
  transform(workspace);
  for (let bin = 0; bin < size; bin += 1) {
    const re = real[bin] as number;
    const im = imaginary[bin] as number;
    real[bin] = (re * re + im * im) / size;
  }
  imaginary.fill(0);
  // A power spectrum is symmetric, so the way back is the way there.
  transform(workspace);
  return real;
}

function createWorkspace(size: number): Workspace {
  const table = (wave: (angle: number) => number) =>
    Float64Array.from({ length: size / 2 }, (_, step) => wave((-2 * Math.PI * step) / size));
  return {
    real: new Float64Array(size),
    imaginary: new Float64Array(size),
    cosines: table(Math.cos),
    sines: table(Math.sin),
  };
}

/** A fast Fourier transform, in place. */
function transform({ real, imaginary, cosines, sines }: Workspace): void {
  const size = real.length;
  sortByReversedBits(real);
  for (let half = 1; half < size; half *= 2) {
    const stride = size / (2 * half);
    for (let start = 0; start < size; start += 2 * half) {
      for (let step = 0; step < half; step += 1) {
        const even = start + step;
        const odd = even + half;
        const cos = cosines[step * stride] as number;
        const sin = sines[step * stride] as number;
        const re = (real[odd] as number) * cos - (imaginary[odd] as number) * sin;
        const im = (real[odd] as number) * sin + (imaginary[odd] as number) * cos;
        real[odd] = (real[even] as number) - re;
        imaginary[odd] = (imaginary[even] as number) - im;
        real[even] = (real[even] as number) + re;
        imaginary[even] = (imaginary[even] as number) + im;
      }
    }
  }
}

/** Both transforms begin without an imaginary part, so only the real one needs sorting. */
function sortByReversedBits(values: Float64Array): void {
  for (let index = 1, reversed = 0; index < values.length; index += 1) {
    let bit = values.length >> 1;
    for (; reversed & bit; bit >>= 1) reversed ^= bit;
    reversed ^= bit;
    if (index >= reversed) continue;
    const value = values[index] as number;
    values[index] = values[reversed] as number;
    values[reversed] = value;
  }
}
