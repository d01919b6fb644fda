const REASONS = {
  "no-picture": "Этот файл — не картинка.",
  broken: "Картинка не открывается: похоже, файл повреждён.",
  "too-large": "Картинка слишком большая. Подойдёт обычный снимок экрана.",
};

/** The file itself is at fault: picking it again won't help. */
export class UnfitPictureError extends Error {
  constructor(readonly reason: keyof typeof REASONS) {
    super(reason);
  }
}

/** `reason` says what is wrong with the file, where that is known. */
export interface UploadFailure {
  reason?: string;
}

export const uploadFailureOf = (error: unknown): UploadFailure =>
  error instanceof UnfitPictureError ? { reason: REASONS[error.reason] } : {};
