import type { WindowsFolderDescriptor } from "#shared/desktop/files-layer/WindowsFolderDescriptor.ts"

/** Whether the assistant may be given a folder. */
export type FolderGrant =
  /** It holds the user's whole home, or what the system needs. */
  { readonly status: "too_broad" } | GrantableFolder

export interface GrantableFolder {
  readonly status: "grantable"
  /** The real path. */
  readonly absolutePath: string
  /** As the user sees it. */
  readonly displayPath: string
  /** On Windows. */
  readonly windowsDescriptor?: WindowsFolderDescriptor
  /** Elsewhere, of a folder on another drive than the home: where that drive is found. */
  readonly mountFolder?: string
}

/** A folder that was granted before. */
export interface StoredFolder extends Omit<GrantableFolder, "status"> {
  readonly folderId: string
}

export interface GrantRequest {
  readonly pickedPath: string
  readonly homePath: string
}
