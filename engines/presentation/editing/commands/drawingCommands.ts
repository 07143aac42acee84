/*
 * Changes single drawings in place: a handler gets the element to edit and returns nothing, where
 * other groups of commands give a new model. The runner in runCommand.ts finds the elements, runs
 * the handlers for one part as a batch and passes them the deck from before that batch. Where a
 * handler checks its fields, it does so before it touches the drawing. Frames are rounded to whole
 * EMU on their way to the operations.
 */
import { asOoxmlAngle, type EditableElement } from "../../../office-files/index.ts"
import type { PptxSourceModel } from "../../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import type { SourceTransform } from "../../reading/paint/SourceTransform.ts"
import type { PresetGeometry } from "../../reading/shapes/ShapeNode.ts"
import type { TableScaling } from "../../writing/tables/tableGrid.ts"
import type { AuthoringFill } from "../../writing/writeFill.ts"
import type { OpenPath } from "../../writing/writeGeometry.ts"
import type { OutlinePatch } from "../../writing/writeOutline.ts"
import { requireEditableShapeTransform } from "../model/editableTransform.ts"
import type { NewShapeFrame } from "../newShapes.ts"
import {
  placeShape,
  setShapeFill,
  setShapeGeometry,
  setShapeName,
  setShapeOutline,
  setShapePresetGeometry
} from "../shapeOperations.ts"
import { setTextFrame, type TextFrameChange } from "../textFrames.ts"
import {
  requireAdjustValues,
  requireFrame,
  requireInteger,
  requireName,
  requireOutline,
  wholeFrame
} from "./validators.ts"

/** What changes a drawing where it stands. Lengths are EMU, angles 60,000ths of a degree. */
export interface DrawingCommands {
  readonly setShapeTransform: NewShapeFrame & {
    readonly handle: SourceHandle
    /** The drawing's own stays when there is none. */
    readonly rotation?: number
    /** Absent ones stay, too. */
    readonly flipHorizontal?: boolean
    readonly flipVertical?: boolean
    /** For tables only, whose frame is then as large as their tracks. */
    readonly scaleTable?: TableScaling
  }
  readonly setShapeFill: { readonly handle: SourceHandle; readonly fill: AuthoringFill }
  readonly setShapeOutline: { readonly handle: SourceHandle; readonly outline: OutlinePatch }
  readonly setShapePresetGeometry: {
    readonly handle: SourceHandle
    readonly geometry: PresetGeometry
  }
  /** In place of the geometry and the frame that the shape has. */
  readonly setShapeGeometry: NewShapeFrame & {
    readonly handle: SourceHandle
    readonly paths: readonly OpenPath[]
  }
  readonly setShapeName: { readonly handle: SourceHandle; readonly name: string }
  readonly setTextFrame: { readonly handle: SourceHandle; readonly frame: TextFrameChange }
}

/** `source` is the deck before the drawing, and others with it, began to change. */
type DrawingHandlers = {
  readonly [Kind in keyof DrawingCommands]: (
    drawing: EditableElement,
    fields: DrawingCommands[Kind],
    source: PptxSourceModel
  ) => void
}

export const drawingCommands: DrawingHandlers = {
  setShapeTransform(drawing, { handle, scaleTable, ...place }, source) {
    // A level line has no height, but a table without one could never grow again.
    requireFrame(place, "setShapeTransform", { isFlat: !scaleTable })
    // Reads where the drawing stood before the batch, not what earlier commands made of it. This
    // works because runCommand.ts ends a batch before a transform of a drawing that the batch has
    // already changed.
    const current = requireEditableShapeTransform(source, handle, "setShapeTransform")
    const { rotation, flipHorizontal, flipVertical } = place
    // Only undefined keeps the angle that the drawing has: a rotation of 0 goes on as 0, and
    // 2700000.4 as 2700000.
    const angle = rotation === undefined ? current.rotation : asOoxmlAngle(Math.round(rotation))
    // A flip is either true or left out: flipHorizontal false beats a current true and drops out
    // here, while undefined falls back to the current one.
    const transform: SourceTransform = {
      ...wholeFrame(place),
      ...(angle !== undefined && { rotation: angle }),
      ...((flipHorizontal ?? current.flipHorizontal) && { flipHorizontal: true }),
      ...((flipVertical ?? current.flipVertical) && { flipVertical: true })
    }
    placeShape(drawing, transform, scaleTable)
  },
  setShapeFill: (drawing, { fill }) => setShapeFill(drawing, fill),
  setShapeOutline(drawing, { outline }) {
    requireOutline(outline, "setShapeOutline", "outline")
    setShapeOutline(drawing, outline)
  },
  setShapePresetGeometry(drawing, { geometry }) {
    requireName(geometry.preset, "setShapePresetGeometry", "geometry.preset")
    requireAdjustValues(geometry.adjustValues, "setShapePresetGeometry")
    setShapePresetGeometry(drawing, geometry)
  },
  setShapeGeometry(drawing, { paths, ...frame }) {
    requireFrame(frame, "setShapeGeometry", { isFlat: true })
    // One side may be 0, for a level or an upright line, but with both at 0 the shape would have
    // no extent at all.
    if (frame.width === 0 && frame.height === 0) {
      throw new Error("width and height must not both be 0")
    }
    if (paths.length === 0) throw new Error("paths must contain at least one path")
    for (const { width, height, commands } of paths) {
      // Refuses a path without commands as well, since its first one is then undefined.
      if (commands[0]?.kind !== "moveTo") throw new Error("a path begins with moveTo")
      // The sizes and points of a path are not rounded as the frame is, so a fraction such as 1.5
      // is refused.
      const numbers = [width, height, ...commands.flatMap(({ x, y }) => [x, y])]
      for (const number of numbers) requireInteger(number, "setShapeGeometry", "paths")
    }
    setShapeGeometry(drawing, wholeFrame(frame), paths)
  },
  setShapeName(drawing, { name }) {
    requireName(name, "setShapeName", "name")
    setShapeName(drawing, name)
  },
  setTextFrame: (drawing, { frame }) => setTextFrame(drawing, frame)
}
