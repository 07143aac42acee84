/**
 * Keeps one record for each pair of account and agent in IndexedDB. The methods build the key or
 * key range and leave the rest to `run`, which waits for the shared connection and makes one
 * request in a transaction of its own. The caller gets its answer once that transaction has
 * completed.
 */
const storeName = "changes"

/**
 * What an account has changed in agents and the service may not have. It lies in a database, not in
 * `localStorage`, which reaches the disk half a minute late: people quit without a connection, too.
 */
export const unsavedAgentsStore = {
  read: (accountId: string, agentId: string): Promise<unknown> =>
    run("readonly", (store) => store.get([accountId, agentId])),

  async write(accountId: string, agentId: string, changes: object | null): Promise<void> {
    const key = [accountId, agentId]
    // The store has no key path, so `put` needs the key beside the value. Null removes the record.
    await run<unknown>("readwrite", (store) =>
      changes ? store.put(changes, key) : store.delete(key)
    )
  },

  async listAgents(accountId: string): Promise<string[]> {
    // IndexedDB sorts arrays after strings, so the empty array ends the range behind each agent's
    // id: for "a" it holds ["a", "x"] but not ["b", "x"].
    const range = IDBKeyRange.bound([accountId], [accountId, []])
    const keys = await run("readonly", (store) => store.getAllKeys(range))
    return (keys as [string, string][]).map(([, agentId]) => agentId)
  }
}

let opening: Promise<IDBDatabase> | null = null

async function run<Result>(
  mode: IDBTransactionMode,
  ask: (store: IDBObjectStore) => { readonly result: Result }
): Promise<Result> {
  const database = await (opening ??= open())
  const { promise, resolve, reject } = Promise.withResolvers<Result>()
  const transaction = database.transaction(storeName, mode)
  const request = ask(transaction.objectStore(storeName))
  // A request can succeed and its transaction still abort, so a write counts from here on.
  transaction.addEventListener("complete", () => resolve(request.result))
  transaction.addEventListener("abort", () => reject(transaction.error as DOMException))
  return promise
}

function open(): Promise<IDBDatabase> {
  const { promise, resolve, reject } = Promise.withResolvers<IDBDatabase>()
  const request = indexedDB.open("unsaved-agents", 1)
  request.addEventListener("upgradeneeded", () => request.result.createObjectStore(storeName))
  request.addEventListener("success", () => resolve(request.result))
  request.addEventListener("error", () => reject(request.error as DOMException))
  return promise
}
