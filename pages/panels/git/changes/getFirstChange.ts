import { prepareFileTreeInput } from "@pierre/trees"
import { changeGroupOrder, type GitChange } from "#shared/desktop/modules/index.ts"
import { displayPathOf, getChangeTreeDirectories, isFolderEntry } from "./changeFolders.ts"

/** The change that stands first in the trees of all groups. */
export function getFirstChange(changes: readonly GitChange[]): GitChange | undefined {
  for (const group of changeGroupOrder) {
    const files = changes.filter((change) => change.group === group && !isFolderEntry(change))
    const first = getFirstInTree(files)
    if (first) return first
  }
  return undefined
}

/** The file that stands first in one tree. */
export function getFirstInTree(files: readonly GitChange[]): GitChange | undefined {
  const folders = new Set(getChangeTreeDirectories(files))
  const paths = files.map(displayPathOf).filter((path) => !folders.has(path))
  const [first] = paths.length > 0 ? prepareFileTreeInput(paths).paths : []
  return files.find((change) => displayPathOf(change) === first)
}
