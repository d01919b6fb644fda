import { Toast } from "./Toast";
import { dismissToast, useFirstToast } from "./toast-queue";

/** Says one thing at a time. The app's root renders it once. */
export function ToastHost() {
  const toast = useFirstToast();
  if (!toast) return null;
  const { id, onDone, ...entry } = toast;

  function close() {
    dismissToast(id);
    onDone?.();
  }

  // Each message comes and goes on its own, also when the next one says the same.
  return <Toast key={id} {...entry} onClose={close} />;
}
