type ApiErrorCodeListener = (code: string) => void;

let listener: ApiErrorCodeListener | null = null;

/** One at a time: the phone shell's entry, which asks a guest to sign in when the server does. */
export function setApiErrorCodeListener(next: ApiErrorCodeListener | null): void {
  listener = next;
}

export function notifyApiErrorCode(code: string): void {
  listener?.(code);
}
