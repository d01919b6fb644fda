import { type MessengerWebApp, messengerVersionAtLeast } from "./platform";

/** How a file gets onto the device: not every host follows a download link. */
export function exportDeliveryMode({
  shell,
  telegram,
}: {
  shell: boolean;
  telegram?: MessengerWebApp;
}): "shell" | "telegram-file" | "telegram-link" | "link" {
  if (shell) return "shell";
  if (telegram?.downloadFile && messengerVersionAtLeast(telegram, "8.0")) return "telegram-file";
  return telegram?.openLink ? "telegram-link" : "link";
}
