/** Opens a database of the browser that has one store. */
export function openDatabase(name: string, storeName: string): Promise<IDBDatabase> {
  const request = indexedDB.open(name, 1)
  request.addEventListener("upgradeneeded", () => request.result.createObjectStore(storeName))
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
