import type { GitChange } from "#shared/desktop/modules/index.ts"
import { foldersAbove } from "#shared/helpers/values/foldersAbove.ts"

/** The folders above changed files, each once, as they come. */
export function getBranchChangeDirectories(
  changes: readonly Pick<GitChange, "path">[]
): readonly string[] {
  return foldersAboveAll(changes.map(({ path }) => path))
}

/** The same for changes of the working copy, which can be whole folders. */
export function getChangeTreeDirectories(
  changes: readonly Pick<GitChange, "path">[]
): readonly string[] {
  return foldersAboveAll(changes.map(displayPathOf))
}

/** As a change is named in the tree. */
export const displayPathOf = ({ path }: Pick<GitChange, "path">): string => path.replace(/\/$/, "")

/** A folder with a repository of its own, or one that git tells nothing more of. */
export const isFolderEntry = ({ path }: Pick<GitChange, "path">): boolean => path.endsWith("/")

const foldersAboveAll = (paths: readonly string[]): readonly string[] => [
  ...new Set(paths.flatMap(foldersAbove))
]
