import type { QueryKey } from "@tanstack/react-query"

/** Keeps copies beyond the page's life. */
export interface QueryPersistence {
  readonly persist: (queryKey: QueryKey) => void
  /** Settles when the copies that there are can be shown. */
  readonly restore: (queryKeys: readonly QueryKey[]) => Promise<void>
}

let installed: QueryPersistence | null = null

export function installPersistence(persistence: QueryPersistence): void {
  installed = persistence
}

/** Asks for a lasting copy of a query's data as it is now. */
export function persistQuery(queryKey: QueryKey): void {
  installed?.persist(queryKey)
}

/** Brings the lasting copies of a route's queries before the route shows them. */
export async function restoreQueries(queryKeys: readonly QueryKey[]): Promise<void> {
  await installed?.restore(queryKeys)
}
