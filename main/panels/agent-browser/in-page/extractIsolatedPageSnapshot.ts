import type { PageEntry } from "./describeElement.ts"
import { pageBody } from "./dom.ts"
import { findTopmostModal, modalTier } from "./findTopmostModal.ts"
import { staleRef, type PageAnswer, type SnapshotPayload } from "./messages.ts"
import { PageSight, thisPage, type PageEnvironment } from "./PageSight.ts"
import { findReferenced, openSnapshot } from "./PageStore.ts"
import { readEntries } from "./readEntries.ts"
import { selectFound } from "./selectFound.ts"

export interface PageSnapshot {
  readonly snapshotId: string
  readonly tree: string
  /** Something was left out for room. */
  readonly truncated: boolean
  /** Those of the tree, from the top. */
  readonly refs: readonly string[]
}

/** The page as an outline, a line for each element that has something to say. */
export function extractIsolatedPageSnapshot(
  payload: SnapshotPayload,
  environment: PageEnvironment = thisPage()
): PageAnswer<PageSnapshot> {
  const { store } = environment
  const { scopeRef, scopeSnapshotId, snapshotId, find, maxChars } = payload
  const scope = scopeRef === undefined ? null : findReferenced(store, scopeRef, scopeSnapshotId)
  if (scope === undefined) return staleRef
  const sight = new PageSight(environment)
  const references = openSnapshot(store, payload)
  const lines: string[] = []
  let room = maxChars

  /** False when the line has found no room. */
  const emit = (entry: PageEntry): boolean => {
    const reference = entry.isActionable && entry.node ? `e${++store.lastRef}` : null
    if (reference) references.set(reference, entry.node!)
    const line = formatEntry(entry, reference)
    const length = line.length + (lines.length > 0 ? 1 : 0)
    if (length <= room) {
      room -= length
      lines.push(line)
      return true
    }
    if (reference) references.delete(reference)
    return false
  }

  const roots = scope ? [scope] : findRoots(sight)
  const found: PageEntry[] = []
  const isWhole = readEntries(roots, payload, sight, find ? (entry) => found.push(entry) > 0 : emit)
  const isAllShown = !find || selectFound(found, find).every(emit)
  return {
    status: "ok",
    snapshotId,
    tree: lines.join("\n"),
    truncated: !isWhole || !isAllShown,
    refs: [...references.keys()]
  }
}

/** Behind a dialog of the browser's own nothing can be used. Others only claim to be in front, and come first. */
function findRoots(sight: PageSight): readonly Element[] {
  const body = pageBody()
  const modal = findTopmostModal(body, sight)
  if (!modal) return [body]
  return modalTier(modal, sight) === 2 ? [modal] : [modal, body]
}

const MAX_INDENTED_LEVELS = 10

function formatEntry(
  { role, name, attributes, depth, suffix }: PageEntry,
  reference: string | null
): string {
  const indentation = "  ".repeat(Math.min(depth, MAX_INDENTED_LEVELS))
  const marks = reference ? [`[ref=${reference}]`, ...attributes] : attributes
  const words = [role, ...(name ? [JSON.stringify(name)] : []), ...marks]
  return `${indentation}- ${words.join(" ")}${suffix}`
}
