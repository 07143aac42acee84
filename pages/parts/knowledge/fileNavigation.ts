import type { KnowledgeReaderEntry } from "#shared/service/knowledgeBase.ts"

export type FileNavigationEntry = Omit<KnowledgeReaderEntry, "updatedAt"> & {
  readonly updatedAt: Date | null
}

export interface FileNavigationNode {
  readonly entry: FileNavigationEntry
  readonly children: readonly FileNavigationNode[]
  readonly parent: FileNavigationNode | null
}

export interface FileNavigation {
  readonly root: FileNavigationNode
  readonly nodesByPath: ReadonlyMap<string, FileNavigationNode>
}

/** Makes a tree of a flat list. Null without an entry for the root. */
export function buildFileNavigation(
  entries: readonly FileNavigationEntry[]
): FileNavigation | null {
  const rootEntry = entries.find(({ type }) => type === "root")
  if (!rootEntry) return null
  const root = new NavigationNode(rootEntry, null)
  const nodesByPath = new Map([["", root]])
  // Folders come before what stands in them.
  const byDepth = [...chooseEntries(entries, rootEntry)].toSorted(
    ([, a], [, b]) => a.path.length - b.path.length
  )
  for (const [key, entry] of byDepth) {
    const parent = findNearestParent(nodesByPath, key) ?? root
    const node = new NavigationNode(entry, parent)
    parent.add(node)
    nodesByPath.set(key, node)
  }
  return { root, nodesByPath }
}

/** One for each path: of two, the one whose label comes first. */
function chooseEntries(
  entries: readonly FileNavigationEntry[],
  root: FileNavigationEntry
): ReadonlyMap<string, FileNavigationEntry> {
  const chosen = new Map<string, FileNavigationEntry>()
  for (const entry of entries) {
    const key = getFileNavigationPathKey(entry.path)
    const known = chosen.get(key)
    if (entry === root || key === "") continue
    if (!known || compareFileNavigationLabels(entry.label, known.label) < 0) chosen.set(key, entry)
  }
  return chosen
}

class NavigationNode implements FileNavigationNode {
  readonly entry: FileNavigationEntry
  readonly parent: NavigationNode | null
  readonly #children: NavigationNode[] = []
  #isSorted = true

  constructor(entry: FileNavigationEntry, parent: NavigationNode | null) {
    this.entry = entry
    this.parent = parent
  }

  add(child: NavigationNode): void {
    this.#children.push(child)
    this.#isSorted = false
  }

  /** Sorted once somebody looks: of thousands of documents, most stay in closed folders. */
  get children(): readonly NavigationNode[] {
    if (!this.#isSorted) {
      this.#children.sort((a, b) => compareFileNavigationLabels(a.entry.label, b.entry.label))
      this.#isSorted = true
    }
    return this.#children
  }
}

/** The nearest folder above a path. Files hold nothing. */
export const findNearestParentNode = <Node extends FileNavigationNode>(
  nodesByPath: ReadonlyMap<string, Node>,
  path: readonly string[]
): Node | null => findNearestParent(nodesByPath, getFileNavigationPathKey(path))

function findNearestParent<Node extends FileNavigationNode>(
  nodesByPath: ReadonlyMap<string, Node>,
  key: string
): Node | null {
  for (let above = key; above !== "";) {
    above = above.slice(0, above.lastIndexOf("/"))
    const node = nodesByPath.get(above)
    if (node && node.entry.type !== "file") return node
  }
  return null
}

/** Each list of segments has a key of its own, whatever signs are in them. It begins with that of its folder. */
export function getFileNavigationPathKey(path: readonly string[]): string {
  let key = ""
  for (const segment of path) {
    key += `/${/[%/]/.test(segment) ? encodeURIComponent(segment.toWellFormed()) : segment}`
  }
  return key
}

/** One for all: with `localeCompare` thousands of labels take a quarter of a second. */
const { compare } = new Intl.Collator(undefined, { numeric: true })

export const compareFileNavigationLabels = (a: string, b: string): number => compare(a, b)
