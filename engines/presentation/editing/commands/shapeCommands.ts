import { asEmu, asOoxmlAngle } from "../../../office-files/index.ts"
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import type { PresetGeometry } from "../../reading/shapes/ShapeNode.ts"
import type { AuthoringFill } from "../../writing/writeFill.ts"
import type { OpenPath } from "../../writing/writeGeometry.ts"
import { type ConnectionChange, setConnectorConnection } from "../connectorOperations.ts"
import { requireEditableShapeTransform } from "../model/editableTransform.ts"
import { addShape, addTextBox, type NewShapeFrame, type NewTextBox } from "../newShapes.ts"
import {
  deleteShape,
  orderShape,
  type OutlinePatch,
  setShapeFill,
  setShapeGeometry,
  setShapeName,
  setShapeOutline,
  setShapePresetGeometry,
  type ShapeOrder,
  updateShapeTransform
} from "../shapeOperations.ts"
import type { CommandsOf } from "./Command.ts"
import { requireFrame, requireInteger, requireLineWidth, requireName } from "./validators.ts"

/** Lengths are EMU, angles 60,000ths of a degree. */
export interface ShapeCommands {
  readonly setShapeTransform: {
    readonly handle: SourceHandle
    readonly offsetX: number
    readonly offsetY: number
    readonly width: number
    readonly height: number
    /** The drawing's own stays when there is none. */
    readonly rotation?: number
    /** Absent ones stay, too. */
    readonly flipHorizontal?: boolean
    readonly flipVertical?: boolean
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
  readonly orderShape: { readonly handle: SourceHandle; readonly order: ShapeOrder }
  readonly addShape: NewShapeFrame & {
    readonly slideHandle: SourceHandle
    readonly preset: string
  }
  readonly addTextBox: NewTextBox & { readonly slideHandle: SourceHandle }
  readonly deleteShape: { readonly handle: SourceHandle }
  readonly setConnectorConnection: ConnectionChange & { readonly handle: SourceHandle }
}

export const shapeCommands: CommandsOf<ShapeCommands> = {
  setShapeTransform(source, { handle, rotation, flipHorizontal, flipVertical, ...frame }) {
    // A level line has no height.
    requireFrame(frame, "setShapeTransform", { isFlat: true })
    const current = requireEditableShapeTransform(source, handle, "setShapeTransform")
    const angle = rotation === undefined ? current.rotation : asOoxmlAngle(Math.round(rotation))
    return updateShapeTransform(source, handle, {
      ...wholeFrame(frame),
      ...(angle !== undefined && { rotation: angle }),
      ...((flipHorizontal ?? current.flipHorizontal) && { flipHorizontal: true }),
      ...((flipVertical ?? current.flipVertical) && { flipVertical: true })
    })
  },
  setShapeFill: (source, { handle, fill }) => setShapeFill(source, handle, fill),
  setShapeOutline(source, { handle, outline }) {
    const { width, fill, dashStyle } = outline
    if (width === undefined && !fill && dashStyle === undefined) {
      throw new Error("outline must set width, fill or dashStyle")
    }
    if (width !== undefined) requireLineWidth(width, "setShapeOutline")
    return setShapeOutline(source, handle, outline)
  },
  setShapePresetGeometry(source, { handle, geometry }) {
    requireName(geometry.preset, "setShapePresetGeometry", "geometry.preset")
    for (const [name, value] of Object.entries(geometry.adjustValues ?? {})) {
      requireInteger(value, "setShapePresetGeometry", `geometry.adjustValues.${name}`)
    }
    return setShapePresetGeometry(source, handle, geometry)
  },
  setShapeGeometry(source, { handle, paths, ...frame }) {
    requireFrame(frame, "setShapeGeometry", { isFlat: true })
    if (frame.width === 0 && frame.height === 0) {
      throw new Error("width and height must not both be 0")
    }
    if (paths.length === 0) throw new Error("paths must contain at least one path")
    for (const { width, height, commands } of paths) {
      if (commands[0]?.kind !== "moveTo") throw new Error("a path begins with moveTo")
      const numbers = [width, height, ...commands.flatMap(({ x, y }) => [x, y])]
      for (const number of numbers) requireInteger(number, "setShapeGeometry", "paths")
    }
    return setShapeGeometry(source, handle, wholeFrame(frame), paths)
  },
  setShapeName(source, { handle, name }) {
    requireName(name, "setShapeName", "name")
    return setShapeName(source, handle, name)
  },
  orderShape: (source, { handle, order }) => orderShape(source, handle, order),
  addShape(source, { slideHandle, ...shape }) {
    requireFrame(shape, "addShape")
    requireName(shape.preset, "addShape", "preset")
    return addShape(source, slideHandle.partPath, { ...shape, ...wholeFrame(shape) })
  },
  addTextBox(source, { slideHandle, ...textBox }) {
    requireFrame(textBox, "addTextBox")
    if (textBox.name !== undefined) requireName(textBox.name, "addTextBox", "name")
    return addTextBox(source, slideHandle.partPath, { ...textBox, ...wholeFrame(textBox) })
  },
  deleteShape: (source, { handle }) => deleteShape(source, handle),
  setConnectorConnection: (source, { handle, ...change }) =>
    setConnectorConnection(source, handle, change)
}

/** Files count in whole EMU. */
const wholeFrame = ({ offsetX, offsetY, width, height }: NewShapeFrame) => ({
  offsetX: asEmu(Math.round(offsetX)),
  offsetY: asEmu(Math.round(offsetY)),
  width: asEmu(Math.round(width)),
  height: asEmu(Math.round(height))
})
