import { isConnected } from "./dom.ts"
import type { SnapshotPayload } from "./messages.ts"
import { readSnapshotId } from "./snapshotId.ts"

/** The elements that the assistant can name. */
export interface PageStore {
  /** The last number that an element was given. */
  lastRef: number
  /** By snapshot, the oldest first, and then by reference. */
  readonly snapshots: Map<string, Map<string, Element>>
}

/** Ids of a page's elements are names on the global object, too: only a symbol is safe from them. */
const storeKey = Symbol.for("oska.browser.elements")

/** Lives as long as the document: its world ends with it. */
export function findPageStore(): PageStore {
  const world = globalThis as { [storeKey]?: PageStore }
  world[storeKey] ??= { lastRef: 0, snapshots: new Map() }
  return world[storeKey]
}

/** Makes room for the references of one more snapshot. */
export function openSnapshot(
  store: PageStore,
  {
    snapshotId,
    protectedSnapshotId,
    minSnapshotOrder = 0,
    maxGenerations
  }: Pick<
    SnapshotPayload,
    "snapshotId" | "protectedSnapshotId" | "minSnapshotOrder" | "maxGenerations"
  >
): Map<string, Element> {
  const { snapshots } = store
  store.lastRef = Math.max(store.lastRef, readSnapshotId(snapshotId).lastRef)
  const references = new Map<string, Element>()
  snapshots.set(snapshotId, references)
  for (const id of snapshots.keys()) {
    const isTooOld = readSnapshotId(id).order < minSnapshotOrder || snapshots.size > maxGenerations
    if (isTooOld && id !== snapshotId && id !== protectedSnapshotId) snapshots.delete(id)
  }
  return references
}

/** Undefined when the element has left the page, or its snapshot is too old. */
export function findReferenced(
  { snapshots }: PageStore,
  reference: string,
  snapshotId?: string
): Element | undefined {
  const asked = snapshotId === undefined ? [...snapshots.values()] : [snapshots.get(snapshotId)]
  const element = asked.find((references) => references?.has(reference))?.get(reference)
  return element && isConnected(element) ? element : undefined
}
