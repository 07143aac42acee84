/** What local coding sessions keep on this disk. */
export interface StorageSnapshot {
  readonly sessions: readonly {
    readonly sessionId: string
    readonly archived: boolean
    readonly historyPath: string
  }[]
  readonly worktrees: readonly {
    readonly id: string
    readonly path: string
    /** Null when it was not measured. */
    readonly bytes: number | null
    /** The sessions that use it. */
    readonly sessionIds: readonly string[]
  }[]
  readonly leftoverCleanup: {
    /** Folders among the worktrees that belong to none of them. */
    readonly unknownFolders: readonly { readonly id: string; readonly path: string }[]
  }
  /** Everything else, one entry for each kind. */
  readonly other: readonly { readonly kind: string; readonly path: string }[]
}
