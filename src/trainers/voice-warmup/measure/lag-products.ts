/*
 * Multiplied out lag by lag, a frame costs over a million products, twenty times a second: more than
 * a slow phone can spare. Its power spectrum, transformed once more, holds the same sums.
 */

type Workspace = ReturnType<typeof createWorkspace>;

let workspace: Workspace | undefined;

/** At each lag up to `longestLag`, the sum of x[i] · x[i + lag]. Good until the next call. */
export function lagProducts(samples: Float32Array, longestLag: number): Float64Array {
  // The zeros behind the frame keep its end from being multiplied with its beginning.
  const size = 2 ** Math.ceil(Math.log2(samples.length + longestLag + 1));
  if (workspace?.values.length !== size) workspace = createWorkspace(size);
  const { values, real, imaginary } = workspace;

  values.fill(0).set(samples);
  transformValues(workspace);
  for (let bin = 0; bin <= size / 2; bin += 1) {
    const re = real[bin] as number;
    const im = imaginary[bin] as number;
    const power = (re * re + im * im) / size;
    values[bin] = power;
    if (bin > 0) values[size - bin] = power;
  }
  // A power spectrum is symmetric, so the way back is the way there.
  transformValues(workspace);
  return real;
}

function createWorkspace(size: number) {
  const count = size / 2;
  const table = (wave: (angle: number) => number) =>
    Float64Array.from({ length: count }, (_, step) => wave((-2 * Math.PI * step) / size));
  const reversed = new Uint16Array(count);
  for (let index = 1; index < count; index += 1) {
    reversed[index] = ((reversed[index >> 1] as number) >> 1) | (index & 1 ? count >> 1 : 0);
  }
  return {
    values: new Float64Array(size),
    real: new Float64Array(count + 1),
    imaginary: new Float64Array(count + 1),
    cosines: table(Math.cos),
    sines: table(Math.sin),
    /** Each index with its bits in the opposite order. */
    reversed,
  };
}

/**
 * The lower half of the spectrum of `values`, into `real` and `imaginary`. Two neighbouring values
 * go through as one complex number, which halves the work, and are taken apart afterwards.
 */
function transformValues(space: Workspace): void {
  const { values, real, imaginary, cosines, sines, reversed } = space;
  const count = reversed.length;
  for (let index = 0; index < count; index += 1) {
    const from = 2 * (reversed[index] as number);
    real[index] = values[from] as number;
    imaginary[index] = values[from + 1] as number;
  }
  for (let half = 1; half < count; half *= 2) joinHalves(space, half);

  real[count] = real[0] as number;
  imaginary[count] = imaginary[0] as number;
  for (let bin = 0; bin <= count / 2; bin += 1) {
    const mirror = count - bin;
    const evenRe = ((real[bin] as number) + (real[mirror] as number)) / 2;
    const evenIm = ((imaginary[bin] as number) - (imaginary[mirror] as number)) / 2;
    const oddRe = ((imaginary[bin] as number) + (imaginary[mirror] as number)) / 2;
    const oddIm = ((real[mirror] as number) - (real[bin] as number)) / 2;
    const re = oddRe * (cosines[bin] as number) - oddIm * (sines[bin] as number);
    const im = oddRe * (sines[bin] as number) + oddIm * (cosines[bin] as number);
    real[bin] = evenRe + re;
    imaginary[bin] = evenIm + im;
    real[mirror] = evenRe - re;
    imaginary[mirror] = im - evenIm;
  }
}

/** One pass of a fast Fourier transform: each two spectra of `half` bins become one. */
function joinHalves({ real, imaginary, cosines, sines }: Workspace, half: number): void {
  const count = cosines.length;
  const stride = count / half;
  for (let step = 0; step < half; step += 1) {
    const cos = cosines[step * stride] as number;
    const sin = sines[step * stride] as number;
    for (let even = step; even < count; even += 2 * half) {
      const odd = even + half;
      const evenRe = real[even] as number;
      const evenIm = imaginary[even] as number;
      const re = (real[odd] as number) * cos - (imaginary[odd] as number) * sin;
      const im = (real[odd] as number) * sin + (imaginary[odd] as number) * cos;
      real[even] = evenRe + re;
      imaginary[even] = evenIm + im;
      real[odd] = evenRe - re;
      imaginary[odd] = evenIm - im;
    }
  }
}
