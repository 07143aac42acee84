import type { FolderAccessOwner } from "#shared/desktop/computer-access/FolderAccessOwner.ts"
import { withTimeout } from "#shared/helpers/values/withTimeout.ts"

/** A service that takes longer counts as away, where somebody has been named before. */
const OWNER_READ_LIMIT_MS = 1000

export interface OwnerReads {
  /** Asks the service who is signed in. Null when nobody is, and when it can't be told. */
  readonly readDesktopFolderAccessOwner: () => Promise<FolderAccessOwner | null>
  /** Whom the latest read names. It may still run; where it has failed, the last named owner stands. */
  readonly readRecentDesktopFolderAccessOwner: () => Promise<FolderAccessOwner | null>
  /** Whom a read has named last in this sign-in: all that is known while the service is away. */
  readonly readLastNamedDesktopFolderAccessOwner: () => FolderAccessOwner | null
}

export interface OwnerReadsOptions {
  /** Another one after every sign-in and change of the account; null while nobody is signed in. */
  readonly getAuthSessionVersion: () => string | null
  /** Fails when the service doesn't answer. */
  readonly refreshUserSession: () => Promise<FolderAccessOwner>
}

/** Tells whose folders are asked for. Reads may overlap, and the account may change under them. */
export function createOwnerReads({
  getAuthSessionVersion,
  refreshUserSession
}: OwnerReadsOptions): OwnerReads {
  let count = 0
  let latest: Promise<FolderAccessOwner | null> | null = null
  let lastNamed = { number: 0, version: "", owner: null as FolderAccessOwner | null }

  async function readOwner(number: number, version: string): Promise<FolderAccessOwner | null> {
    const read = refreshUserSession()
    const isNamed = readLastNamedDesktopFolderAccessOwner() !== null
    const owner = await (isNamed ? withTimeout(OWNER_READ_LIMIT_MS, read) : read).catch(() => null)
    if (owner === null || getAuthSessionVersion() !== version) return null
    if (lastNamed.number < number) lastNamed = { number, version, owner }
    return owner
  }

  const readLastNamedDesktopFolderAccessOwner = (): FolderAccessOwner | null =>
    lastNamed.version === getAuthSessionVersion() ? lastNamed.owner : null

  return {
    readLastNamedDesktopFolderAccessOwner,

    async readDesktopFolderAccessOwner() {
      const version = getAuthSessionVersion()
      if (version === null) return null
      const read = readOwner(++count, version)
      latest = read
      const owner = await read
      if (latest === read) latest = null
      return owner
    },

    async readRecentDesktopFolderAccessOwner() {
      await latest
      return readLastNamedDesktopFolderAccessOwner()
    }
  }
}
