/*
 * Adds shapes, text boxes and connectors, and orders, deletes and connects what is there. Whatever
 * is added has its frame checked and then rounded to whole EMU, and goes to the part that
 * slideHandle names. The other commands are handed to their operations without a check here.
 */
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import {
  addConnector,
  type ConnectionChange,
  type NewConnector,
  setConnectorConnection
} from "../connectorOperations.ts"
import { addShape, addTextBox, type NewShapeFrame, type NewTextBox } from "../newShapes.ts"
import { deleteShapes, orderShape, type ShapeOrder } from "../shapeOperations.ts"
import type { CommandsOf } from "./Command.ts"
import {
  requireAdjustValues,
  requireFrame,
  requireInteger,
  requireName,
  wholeFrame
} from "./validators.ts"

/** Lengths are EMU, angles 60,000ths of a degree. */
export interface ShapeCommands {
  readonly orderShape: { readonly handle: SourceHandle; readonly order: ShapeOrder }
  readonly addShape: NewShapeFrame & {
    readonly slideHandle: SourceHandle
    readonly preset: string
  }
  readonly addTextBox: NewTextBox & { readonly slideHandle: SourceHandle }
  readonly addConnector: NewConnector & { readonly slideHandle: SourceHandle }
  readonly deleteShapes: { readonly handles: readonly SourceHandle[] }
  readonly setConnectorConnection: ConnectionChange & { readonly handle: SourceHandle }
}

export const shapeCommands: CommandsOf<ShapeCommands> = {
  orderShape: (source, { handle, order }) => orderShape(source, handle, order),
  addShape(source, { slideHandle, ...shape }) {
    requireFrame(shape, "addShape")
    requireName(shape.preset, "addShape", "preset")
    return addShape(source, slideHandle.partPath, { ...shape, ...wholeFrame(shape) })
  },
  addTextBox(source, { slideHandle, ...textBox }) {
    requireFrame(textBox, "addTextBox")
    // The name may be missing, but one that is given must not be blank.
    if (textBox.name !== undefined) requireName(textBox.name, "addTextBox", "name")
    return addTextBox(source, slideHandle.partPath, { ...textBox, ...wholeFrame(textBox) })
  },
  addConnector(source, { slideHandle, ...line }) {
    // A level or an upright line has a side of 0, which the frames of shapes and text boxes may
    // not have.
    requireFrame(line, "addConnector", { isFlat: true })
    if (!CONNECTORS.test(line.preset)) throw new Error(`'${line.preset}' is no line`)
    // A missing rotation counts as 0. A fraction is refused and not rounded, because addConnector
    // writes the number as it stands.
    requireInteger(line.rotation ?? 0, "addConnector", "rotation")
    requireAdjustValues(line.adjustValues, "addConnector")
    return addConnector(source, slideHandle.partPath, { ...line, ...wholeFrame(line) })
  },
  deleteShapes: (source, { handles }) => deleteShapes(source, handles),
  setConnectorConnection: (source, { handle, ...change }) =>
    setConnectorConnection(source, handle, change)
}

/**
 * Anchored at both ends, so that a preset has to match as a whole: line and bentConnector3 pass,
 * bentConnector6 and rect do not.
 */
const CONNECTORS = /^(?:line|straightConnector1|(?:bent|curved)Connector[2-5])$/
