import { deleteAccount } from "../../api/account/inbox";
import { getHost } from "../../core/host/host";
import { markAccountJustDeleted } from "../../core/session/account-deleted";
import { wipeLocalDataAfterDeletion } from "../../core/session/wipe-after-deletion";
import { dropTakesOfLeaver } from "../../voice/offline/offline-take-flush";
import { type Root, tokenOf } from "../root/root";

/** Fails like the server's answer, and then leaves everything as it was. */
export async function deleteAccountAndLeave(root: Root): Promise<void> {
  const token = tokenOf(root);
  if (!token) throw new Error("NO_SESSION");
  await deleteAccount(token);
  markAccountJustDeleted();
  const dropped = dropTakesOfLeaver({ force: true });
  wipeLocalDataAfterDeletion(getHost().storage);
  // Where that fails, they end by themselves, as every recording that nobody sends.
  await dropped.catch(() => {});
}
