import {
  type EditorCommand,
  flattenSourceShapeTree,
  type PptxSourceModel
} from "#engines/presentation/index.ts"
import { type HeldShape, requireShape, requireSlide } from "../targets.ts"
import { presentationPixelsToEmu, presentationDegreesToAngle } from "../units.ts"
import type { IntentHandlers } from "./IntentHandler.ts"

export const shapeHandlers: IntentHandlers<"shape.transform" | "shape.delete"> = {
  "shape.transform": ({ document }, { transforms }) =>
    transforms.map(({ target, transform: { x, y, width, height }, rotation }) => ({
      kind: "setShapeTransform",
      handle: requireShape(document, target).handle,
      offsetX: presentationPixelsToEmu(x),
      offsetY: presentationPixelsToEmu(y),
      width: presentationPixelsToEmu(width),
      height: presentationPixelsToEmu(height),
      ...(rotation !== undefined && { rotation: presentationDegreesToAngle(rotation) })
    })),
  "shape.delete"({ document }, { targets }) {
    const deleted = targets.map((target) => requireShape(document, target))
    return [
      ...releaseLines(document, deleted),
      ...deleted.map(({ handle }) => ({ kind: "deleteShape", handle }) as const)
    ]
  }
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
