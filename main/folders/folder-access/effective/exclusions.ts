/*
 * Keeps back folders that lie at or under an excluded path. It works on paths alone and never
 * looks at the disk itself.
 */
import type { AuthorizedFolder } from "#shared/desktop/computer-access/AuthorizedFolder.ts"
import type { CheckedFolder } from "../../folder-rules/index.ts"
import { isCanonicalPathAtOrUnder } from "../../mount-paths/index.ts"

/** An exclusion is about the path: whatever stands there now is kept back. */
export const isExcluded = (path: string, excluded: readonly AuthorizedFolder[]): boolean =>
  excluded.some(({ absolutePath }) => isCanonicalPathAtOrUnder(path, absolutePath))

/**
 * Where a folder was found, its path from the disk decides; one that is gone is judged by its
 * record.
 */
export const withoutExcludedFolders = (
  folders: readonly CheckedFolder[],
  excluded: readonly AuthorizedFolder[]
): readonly CheckedFolder[] =>
  folders.filter(({ record, folder }) => !isExcluded((folder ?? record).absolutePath, excluded))
