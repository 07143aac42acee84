import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import { createMountedFolders, type FoldingIn } from "../../mount-paths/index.ts"

/** The protected files that the user lets this chat read. */
export interface ApprovedProtectedFiles {
  readonly isApproved: (folderPath: string) => boolean
  /** Paths of the disk, which replace all earlier ones. */
  readonly setApproved: (files: readonly string[]) => void
}

export function createApprovedProtectedFiles({
  diskRoot,
  files,
  foldingIn
}: {
  readonly diskRoot: MountedRoot
  readonly files: readonly string[]
  readonly foldingIn: FoldingIn
}): ApprovedProtectedFiles {
  let approved = createMountedFolders({ diskRoot, folders: files })
  return {
    isApproved: (folderPath) => approved.isOneOf(folderPath, foldingIn),
    setApproved(next) {
      approved = createMountedFolders({ diskRoot, folders: next })
    }
  }
}
