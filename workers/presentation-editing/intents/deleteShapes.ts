import {
  type EditorCommand,
  flattenSourceShapeTree,
  type PptxSourceModel
} from "#engines/presentation/index.ts"
import { contentsOf, type HeldShape, requireSlide } from "../targets.ts"

/** Of one slide, with all that lies in them. Lines that were glued to them stay. */
export function deleteShapes(
  document: PptxSourceModel,
  deleted: readonly HeldShape[]
): readonly EditorCommand[] {
  // They go with their group.
  const inside = contentsOf(deleted)
  const handles = new Set(
    deleted.filter(({ shape }) => !inside.has(shape)).map(({ handle }) => handle)
  )
  return [...releaseLines(document, deleted), { kind: "deleteShapes", handles: [...handles] }]
}

/** Lines that stay let go of what is deleted, and of all that is in it. */
function releaseLines(
  document: PptxSourceModel,
  deleted: readonly HeldShape[]
): readonly EditorCommand[] {
  const gone = flattenSourceShapeTree(deleted.map(({ shape }) => shape))
  const slide = requireSlide(document, deleted[0]!.handle.partPath)
  const isGone = (id: string | undefined) =>
    id !== undefined && gone.some(({ nodeId }) => nodeId === id)
  return flattenSourceShapeTree(slide.shapes).flatMap((line): EditorCommand[] => {
    if (line.kind !== "connector" || !line.handle || gone.includes(line)) return []
    const start = isGone(line.connection?.start?.shapeId)
    const end = isGone(line.connection?.end?.shapeId)
    if (!start && !end) return []
    const released = { ...(start && { start: null }), ...(end && { end: null }) }
    return [{ kind: "setConnectorConnection", handle: line.handle, ...released }]
  })
}
