import type { FolderAccessOwner } from "#shared/desktop/computer-access/FolderAccessOwner.ts"
import type { AccountReads } from "../../service/account/index.ts"

/** Whose folders are asked for. */
export interface OwnerReads {
  /** Asks the service who is signed in. Null when nobody is, and when it can't be told. */
  readonly readDesktopFolderAccessOwner: () => Promise<FolderAccessOwner | null>
  /** Whom the latest read names. It may still run; where it has failed, the last named owner stands. */
  readonly readRecentDesktopFolderAccessOwner: () => Promise<FolderAccessOwner | null>
  /** Whom a read has named last in this sign-in: all that is known while the service is away. */
  readonly readLastNamedDesktopFolderAccessOwner: () => FolderAccessOwner | null
}

export const toOwnerReads = (accounts: AccountReads): OwnerReads => ({
  readDesktopFolderAccessOwner: async () => (await accounts.readAccount())?.identity ?? null,
  readRecentDesktopFolderAccessOwner: async () =>
    (await accounts.readRecentAccount())?.identity ?? null,
  readLastNamedDesktopFolderAccessOwner: () => accounts.readLastNamedAccount()?.identity ?? null
})
