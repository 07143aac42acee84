/** Opens a database of the browser. `create` makes its stores when there is none yet. */
export function openDatabase(
  name: string,
  create: (database: IDBDatabase) => void
): Promise<IDBDatabase> {
  const request = indexedDB.open(name, 1)
  request.addEventListener("upgradeneeded", () => create(request.result))
  return resultOf(request)
}

export function resultOf<Value>(request: IDBRequest<Value>): Promise<Value> {
  const { promise, resolve, reject } = Promise.withResolvers<Value>()
  request.addEventListener("success", () => resolve(request.result))
  request.addEventListener("error", () => reject(request.error as DOMException))
  return promise
}

/** Until then nothing is on disk. */
export function endOf(transaction: IDBTransaction): Promise<void> {
  const { promise, resolve, reject } = Promise.withResolvers<void>()
  transaction.addEventListener("complete", () => resolve())
  transaction.addEventListener("abort", () => reject(transaction.error as DOMException))
  return promise
}
