import type { GitChange } from "#shared/desktop/modules/index.ts"

/** The folders above changed files, each once, as they come. */
export function getBranchChangeDirectories(
  changes: readonly Pick<GitChange, "path">[]
): readonly string[] {
  return foldersAbove(changes.map(({ path }) => path))
}

/** The same for changes of the working copy, which can be whole folders. */
export function getChangeTreeDirectories(
  changes: readonly Pick<GitChange, "path">[]
): readonly string[] {
  return foldersAbove(changes.map(displayPathOf))
}

/** As a change is named in the tree. */
export const displayPathOf = ({ path }: Pick<GitChange, "path">): string => path.replace(/\/$/, "")

/** A folder with a repository of its own, or one that git tells nothing more of. */
export const isFolderEntry = ({ path }: Pick<GitChange, "path">): boolean => path.endsWith("/")

function foldersAbove(paths: readonly string[]): readonly string[] {
  const folders = new Set<string>()
  for (const path of paths) {
    for (let slash = path.indexOf("/"); slash >= 0; slash = path.indexOf("/", slash + 1)) {
      folders.add(path.slice(0, slash))
    }
  }
  return [...folders]
}
