import { expect, test } from "vitest";
import { exportDeliveryMode } from "./file-delivery";

test.each([
  [{ shell: true, telegram: { openLink() {} } }, "shell"],
  [{ shell: false }, "link"],
  [
    { shell: false, telegram: { downloadFile() {}, isVersionAtLeast: () => true } },
    "telegram-file",
  ],
  [{ shell: false, telegram: { downloadFile() {}, openLink() {} } }, "telegram-link"],
])("the file comes by %j", (host, mode) => {
  expect(exportDeliveryMode(host)).toBe(mode);
});
