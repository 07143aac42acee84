import { asEmu, asOoxmlAngle } from "../../../office-files/index.ts"
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import { type ConnectionChange, setConnectorConnection } from "../connectorOperations.ts"
import { requireEditableShapeTransform } from "../model/editableTransform.ts"
import { deleteShape, updateShapeTransform } from "../shapeOperations.ts"
import type { CommandsOf } from "./Command.ts"
import { requireFiniteEmu, requirePositiveFiniteEmu } from "./validators.ts"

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
  }
  readonly deleteShape: { readonly handle: SourceHandle }
  readonly setConnectorConnection: ConnectionChange & { readonly handle: SourceHandle }
}

export const shapeCommands: CommandsOf<ShapeCommands> = {
  setShapeTransform(source, { handle, offsetX, offsetY, width, height, rotation }) {
    const command = "setShapeTransform"
    requireFiniteEmu(offsetX, command, "offsetX")
    requireFiniteEmu(offsetY, command, "offsetY")
    requirePositiveFiniteEmu(width, command, "width")
    requirePositiveFiniteEmu(height, command, "height")
    return updateShapeTransform(source, handle, {
      ...requireEditableShapeTransform(source, handle, command),
      offsetX: asEmu(Math.round(offsetX)),
      offsetY: asEmu(Math.round(offsetY)),
      width: asEmu(Math.round(width)),
      height: asEmu(Math.round(height)),
      ...(rotation !== undefined && { rotation: asOoxmlAngle(Math.round(rotation)) })
    })
  },
  deleteShape: (source, { handle }) => deleteShape(source, handle),
  setConnectorConnection: (source, { handle, ...change }) =>
    setConnectorConnection(source, handle, change)
}
