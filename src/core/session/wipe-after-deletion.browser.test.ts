import { openDB } from "idb";
import { expect, test, vi } from "vitest";
import { createWebHost } from "../host/web-host";
import { signIn } from "../util/testing";
import { currentSession } from "./scope";
import { accountSignInBlocked, accountSignInResumed } from "./sign-in";
import { wipeLocalDataAfterDeletion } from "./wipe-after-deletion";

test("a deleted account leaves nothing on the device, its recordings included", async () => {
  signIn("anna");
  const recordings = await openDB("sanvel-offline-takes", 1, {
    upgrade: (database) => void database.createObjectStore("takes"),
  });
  await recordings.put("takes", new Blob(["a voice"]), 1);
  recordings.close();
  localStorage.setItem("sanvel.accessToken", "token");
  localStorage.setItem("sanvel_welcome_intro", "1");
  localStorage.setItem("sanvelous", "of somebody else");
  sessionStorage.setItem("sanvel.support.draft", "Здравствуйте");

  wipeLocalDataAfterDeletion(createWebHost().storage);

  expect(currentSession()).toBeNull();
  expect(accountSignInBlocked()).toBe(true);
  expect(Object.keys(localStorage).filter((key) => key.startsWith("sanvel"))).toEqual([
    "sanvelous",
  ]);
  expect(sessionStorage.getItem("sanvel.support.draft")).toBeNull();
  await vi.waitFor(async () => {
    const names = (await indexedDB.databases()).map(({ name }) => name);
    expect(names).not.toContain("sanvel-offline-takes");
  });
  localStorage.removeItem("sanvelous");
  accountSignInResumed();
});
