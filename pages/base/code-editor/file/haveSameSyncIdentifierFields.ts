/** Which text the host gives the editor to show. */
export interface SyncIdentifier {
  /** The file, however it is called by now. */
  readonly id: string
  readonly version: number | string
  /** Who wrote this version. */
  readonly origin: string
}

interface Synced {
  readonly syncIdentifier?: SyncIdentifier | undefined
}

export function haveSameSyncIdentifierFields(previous: Synced, next: Synced): boolean {
  const [before, now] = [previous.syncIdentifier, next.syncIdentifier]
  return (
    before?.id === now?.id && before?.version === now?.version && before?.origin === now?.origin
  )
}
