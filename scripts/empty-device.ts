/**
 * Test files that share a browser share what it stores, too: each begins on an empty device, so that
 * none depends on which came before it.
 */
localStorage.clear();
sessionStorage.clear();
const databases = await indexedDB.databases();
await Promise.all(databases.map(({ name = "" }) => remove(name)));

function remove(name: string): Promise<unknown> {
  return new Promise((resolve) => {
    const removal = indexedDB.deleteDatabase(name);
    // Blocked by a page that is about to go: it is removed right after that.
    removal.onsuccess = removal.onerror = removal.onblocked = resolve;
  });
}

export {};
