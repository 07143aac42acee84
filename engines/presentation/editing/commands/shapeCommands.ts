import { asEmu, asOoxmlAngle } from "../../../office-files/index.ts"
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import type { SourceTransform } from "../../reading/paint/SourceTransform.ts"
import type { PresetGeometry } from "../../reading/shapes/ShapeNode.ts"
import type { TableScaling } from "../../writing/tables/tableGrid.ts"
import type { AuthoringFill } from "../../writing/writeFill.ts"
import type { OpenPath } from "../../writing/writeGeometry.ts"
import type { OutlinePatch } from "../../writing/writeOutline.ts"
import {
  addConnector,
  type ConnectionChange,
  type NewConnector,
  setConnectorConnection
} from "../connectorOperations.ts"
import { requireEditableShapeTransform } from "../model/editableTransform.ts"
import { addShape, addTextBox, type NewShapeFrame, type NewTextBox } from "../newShapes.ts"
import {
  deleteShape,
  orderShape,
  setShapeFill,
  setShapeGeometry,
  setShapeName,
  setShapeOutline,
  setShapePresetGeometry,
  type ShapeOrder,
  updateShapeTransform
} from "../shapeOperations.ts"
import type { CommandsOf } from "./Command.ts"
import { requireFrame, requireInteger, requireName, requireOutline } from "./validators.ts"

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
  readonly orderShape: { readonly handle: SourceHandle; readonly order: ShapeOrder }
  readonly addShape: NewShapeFrame & {
    readonly slideHandle: SourceHandle
    readonly preset: string
  }
  readonly addTextBox: NewTextBox & { readonly slideHandle: SourceHandle }
  readonly addConnector: NewConnector & { readonly slideHandle: SourceHandle }
  readonly deleteShape: { readonly handle: SourceHandle }
  readonly setConnectorConnection: ConnectionChange & { readonly handle: SourceHandle }
}

export const shapeCommands: CommandsOf<ShapeCommands> = {
  setShapeTransform(
    source,
    { handle, rotation, flipHorizontal, flipVertical, scaleTable, ...frame }
  ) {
    // A level line has no height, but a table without one could never grow again.
    requireFrame(frame, "setShapeTransform", { isFlat: !scaleTable })
    const current = requireEditableShapeTransform(source, handle, "setShapeTransform")
    const angle = rotation === undefined ? current.rotation : asOoxmlAngle(Math.round(rotation))
    const transform: SourceTransform = {
      ...wholeFrame(frame),
      ...(angle !== undefined && { rotation: angle }),
      ...((flipHorizontal ?? current.flipHorizontal) && { flipHorizontal: true }),
      ...((flipVertical ?? current.flipVertical) && { flipVertical: true })
    }
    return updateShapeTransform(source, handle, transform, scaleTable)
  },
  setShapeFill: (source, { handle, fill }) => setShapeFill(source, handle, fill),
  setShapeOutline(source, { handle, outline }) {
    requireOutline(outline, "setShapeOutline", "outline")
    return setShapeOutline(source, handle, outline)
  },
  setShapePresetGeometry(source, { handle, geometry }) {
    requireName(geometry.preset, "setShapePresetGeometry", "geometry.preset")
    requireAdjustValues(geometry.adjustValues, "setShapePresetGeometry")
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
  addConnector(source, { slideHandle, ...line }) {
    requireFrame(line, "addConnector", { isFlat: true })
    if (!CONNECTORS.test(line.preset)) throw new Error(`'${line.preset}' is no line`)
    requireInteger(line.rotation ?? 0, "addConnector", "rotation")
    requireAdjustValues(line.adjustValues, "addConnector")
    return addConnector(source, slideHandle.partPath, { ...line, ...wholeFrame(line) })
  },
  deleteShape: (source, { handle }) => deleteShape(source, handle),
  setConnectorConnection: (source, { handle, ...change }) =>
    setConnectorConnection(source, handle, change)
}

function requireAdjustValues(values: PresetGeometry["adjustValues"] = {}, command: string): void {
  for (const [name, value] of Object.entries(values)) {
    requireInteger(value, command, `adjustValues.${name}`)
  }
}

const CONNECTORS = /^(?:line|straightConnector1|(?:bent|curved)Connector[2-5])$/

/** Files count in whole EMU. */
export const wholeFrame = ({ offsetX, offsetY, width, height }: NewShapeFrame) => ({
  offsetX: asEmu(Math.round(offsetX)),
  offsetY: asEmu(Math.round(offsetY)),
  width: asEmu(Math.round(width)),
  height: asEmu(Math.round(height))
})
