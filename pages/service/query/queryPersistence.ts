import type { QueryKey } from "@tanstack/react-query"

/** Keeps copies beyond the page's life. */
export interface QueryPersistence {
  readonly persist: (queryKey: QueryKey) => void
  /** Settles when the copies that there are can be shown. */
  readonly restore: (queryKeys: readonly QueryKey[]) => Promise<void>
  /** Settles when the page has the copies that it begins with, or begins without. */
  readonly restored: Promise<unknown>
}

const nothingToRestore = Promise.resolve()

let installed: QueryPersistence | null = null

export function installPersistence(persistence: QueryPersistence): void {
  installed = persistence
}

/**
 * For whoever suspends until data is there: they wait for the service's answer, however late it is, and
 * never see a copy that comes meanwhile. The same promise each time.
 */
export const whenRestored = (): Promise<unknown> => installed?.restored ?? nothingToRestore

/** Asks for a lasting copy of a query's data as it is now. */
export function persistQuery(queryKey: QueryKey): void {
  installed?.persist(queryKey)
}

/** Brings the lasting copies of a route's queries before the route shows them. */
export async function restoreQueries(queryKeys: readonly QueryKey[]): Promise<void> {
  await installed?.restore(queryKeys)
}
