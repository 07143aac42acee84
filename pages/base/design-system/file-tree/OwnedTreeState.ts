import type { FileTree } from "@pierre/trees"
import { toEntryPath } from "./FileTreeEntry.ts"

/** What an owner says of a tree. Without it, the tree goes by what the user does alone. */
export interface TreeOwner {
  readonly expandedPaths?: readonly string[] | undefined
  readonly onExpandedChange?: ((path: string, isExpanded: boolean) => void) | undefined
  readonly selectedPaths?: readonly string[] | undefined
  readonly onSelectionChange?: ((paths: readonly string[]) => void) | undefined
}

type Model = Pick<FileTree, "getFocusedItem" | "getItem" | "getSelectedPaths">

/** Keeps a tree at what its owner says, and tells the owner what the user does to it. */
export class OwnedTreeState {
  #owner: TreeOwner = {}
  /** The folders that are open in the tree. */
  #expanded: ReadonlySet<string> = new Set()
  #isQuiet = false

  /** Makes the tree look as its owner says now. */
  follow(model: Model, owner: TreeOwner): void {
    this.#owner = owner
    const { expandedPaths, selectedPaths } = owner
    this.quietly(() => {
      if (expandedPaths) this.#applyExpansion(model, expandedPaths)
      if (selectedPaths) applySelection(model, selectedPaths)
    })
  }

  /** Without telling the owner, who knows. */
  quietly(change: () => void): void {
    this.#isQuiet = true
    change()
    this.#isQuiet = false
  }

  readonly tellSelection = (rowPaths: readonly string[]): void => {
    const { selectedPaths, onSelectionChange } = this.#owner
    if (this.#isQuiet && selectedPaths) return
    onSelectionChange?.(rowPaths.map(toEntryPath))
  }

  /** The user opens and closes only the folder that has the focus. */
  tellExpansion(model: Model): void {
    const { expandedPaths, onExpandedChange } = this.#owner
    const folder = model.getFocusedItem()
    if (this.#isQuiet || !expandedPaths || !folder || !("isExpanded" in folder)) return
    const path = toEntryPath(folder.getPath())
    const isExpanded = folder.isExpanded()
    if (isExpanded !== this.#expanded.has(path)) onExpandedChange?.(path, isExpanded)
  }

  #applyExpansion(model: Model, expandedPaths: readonly string[]): void {
    const wanted = findOpenFolders(expandedPaths)
    for (const path of [...this.#expanded, ...wanted]) {
      const folder = model.getItem(`${path}/`)
      if (!folder || !("isExpanded" in folder)) continue
      const isWanted = wanted.has(path)
      if (folder.isExpanded() === isWanted) continue
      if (isWanted) folder.expand()
      else folder.collapse()
    }
    this.#expanded = wanted
  }
}

/** Those in closed folders wait: opening them would open all above them. */
function findOpenFolders(expandedPaths: readonly string[]): ReadonlySet<string> {
  const open = new Set<string>()
  const byDepth = expandedPaths.toSorted((left, right) => left.length - right.length)
  for (const path of byDepth) {
    const slash = path.lastIndexOf("/")
    if (slash < 0 || open.has(path.slice(0, slash))) open.add(path)
  }
  return open
}

function applySelection(model: Model, selectedPaths: readonly string[]): void {
  const wanted = new Set(selectedPaths)
  const selected = new Set(model.getSelectedPaths().map(toEntryPath))
  for (const path of selected) if (!wanted.has(path)) itemAt(model, path)?.deselect()
  for (const path of wanted) if (!selected.has(path)) itemAt(model, path)?.select()
}

const itemAt = (model: Model, path: string) => model.getItem(path) ?? model.getItem(`${path}/`)
