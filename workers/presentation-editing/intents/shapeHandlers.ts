import {
  type EditorCommand,
  flattenSourceShapeTree,
  isPresetShape,
  type PptxSourceModel,
  runCommands
} from "#engines/presentation/index.ts"
import { withCornerRadius } from "../cornerRadius.ts"
import { moveWithDiagrams } from "../diagrams/moveWithDiagrams.ts"
import { placesOf } from "../places/placesOf.ts"
import {
  elementIdOf,
  findTextOwner,
  type HeldShape,
  requireShape,
  requireSlide
} from "../targets.ts"
import { EMU_PER_POINT, frameOf, presentationDegreesToAngle } from "../units.ts"
import { findComputedShape } from "../viewSlide.ts"
import type { IntentHandlers } from "./IntentHandler.ts"
import { withScaledTables } from "./scaleTables.ts"
import { withFittedText } from "./withFittedText.ts"

type ShapeKind =
  | "shape.add"
  | "shape.addTextBox"
  | "shape.transform"
  | "shape.style"
  | "shape.order"
  | "shape.delete"
  | "shape.deleteEmptyTextBox"

export const shapeHandlers: IntentHandlers<ShapeKind> = {
  "shape.add"({ document }, { slideId, bounds, shape: preset }) {
    if (!isPresetShape(preset)) throw new Error(`There is no shape "${preset}".`)
    const { handle: slideHandle } = requireSlide(document, slideId)
    return [{ kind: "addShape", slideHandle, preset, ...frameOf(bounds) }]
  },
  async "shape.addTextBox"({ document, fitText }, { slideId, bounds }) {
    const { handle: slideHandle } = requireSlide(document, slideId)
    const frame = frameOf(bounds)
    const command = { kind: "addTextBox", slideHandle, ...frame } as const
    const added = runCommands(document, [command])
    const elementId = elementIdOf(slideId, requireSlide(added, slideId).shapes.at(-1)!)
    const shape = findComputedShape(added, { slideId, elementId })
    const fit = shape && (await fitText(added, slideId, shape, frame))
    // As high as its first line will be.
    return [fit?.kind === "growBox" ? { ...command, height: fit.height } : command]
  },
  async "shape.transform"(context, { transforms }) {
    const { document } = context
    const slide = requireSlide(document, transforms[0]!.target.slideId)
    const moves = transforms.map(({ target, transform, rotation }) => ({
      ...requireShape(document, target),
      ...frameOf(transform),
      ...(rotation !== undefined && { rotation: presentationDegreesToAngle(rotation) })
    }))
    const places = placesOf(document, slide)
    let commands = await moveWithDiagrams(context, slide, moves)
    for (const [place, { shape, width, height }] of moves.entries()) {
      const before = places.get(shape)?.transform
      // In a group that is shown larger or smaller, sizes on the slide are no whole EMU.
      const isSame = before && isNear(before.width, width) && isNear(before.height, height)
      if (isSame) continue
      commands = await withFittedText(context, transforms[place]!.target, commands)
    }
    return await withScaledTables(context, slide.partPath, commands)
  },
  "shape.style"({ document }, { target, patch }) {
    const { handle } = requireShape(document, target)
    const { fill, outline, outlineDash, outlineWidth, cornerRadius } = patch
    const commands: EditorCommand[] = []
    if (fill) commands.push({ kind: "setShapeFill", handle, fill })
    if (outline || outlineDash !== undefined || outlineWidth !== undefined) {
      commands.push({
        kind: "setShapeOutline",
        handle,
        outline: {
          ...(outline && { fill: outline }),
          ...(outlineDash !== undefined && { dashStyle: outlineDash }),
          ...(outlineWidth !== undefined && { width: Math.round(outlineWidth * EMU_PER_POINT) })
        }
      })
    }
    const shape = cornerRadius === undefined ? undefined : findComputedShape(document, target)
    const geometry = shape && withCornerRadius(shape, cornerRadius!)
    if (geometry) commands.push({ kind: "setShapePresetGeometry", handle, geometry })
    return commands
  },
  "shape.order": ({ document }, { target, order }) => [
    { kind: "orderShape", handle: requireShape(document, target).handle, order }
  ],
  "shape.delete": ({ document }, { targets }) =>
    deleteShapes(
      document,
      targets.map((target) => requireShape(document, target))
    ),
  "shape.deleteEmptyTextBox"({ document }, { target }) {
    // An undo may have taken it away already.
    const paragraphs = findTextOwner(document, target)?.textBody.paragraphs ?? []
    const isEmpty = paragraphs.every(({ runs }) => runs.every(({ text }) => text === ""))
    return paragraphs.length > 0 && isEmpty
      ? deleteShapes(document, [requireShape(document, target)])
      : []
  }
}

const isNear = (one: number, other: number): boolean => Math.abs(one - other) < 1

function deleteShapes(
  document: PptxSourceModel,
  deleted: readonly HeldShape[]
): readonly EditorCommand[] {
  // They go with their group.
  const inside = new Set(
    deleted.flatMap(({ shape }) => flattenSourceShapeTree([shape]).filter((one) => one !== shape))
  )
  const handles = new Set(
    deleted.filter(({ shape }) => !inside.has(shape)).map(({ handle }) => handle)
  )
  return [
    ...releaseLines(document, deleted),
    ...Array.from(handles, (handle) => ({ kind: "deleteShape", handle }) as const)
  ]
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
