/*
 * Turns a command, a plain record with a `kind`, into the next deck. `CommandFields` is the table
 * that both the union of commands and the type of the handlers come from, so a kind added there
 * doesn't compile until it has a handler. `runCommand` picks the handler by kind.
 */
import { asEmu } from "../../../office-files/index.ts"
import type { PptxSourceModel } from "../../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import { findShapeNodeBySourceHandle } from "../model/changeShape.ts"
import { updateShapeTransform } from "../shapeOperations.ts"
import { replaceTextRunPlainText } from "../textOperations.ts"
import { requireFiniteEmu, requirePositiveFiniteEmu } from "./validators.ts"

/** By kind, what a command takes. Lengths are EMU, angles 60,000ths of a degree. */
interface CommandFields {
  readonly setShapeTransform: {
    readonly handle: SourceHandle
    readonly offsetX: number
    readonly offsetY: number
    readonly width: number
    readonly height: number
  }
  readonly replaceTextRunPlainText: { readonly handle: SourceHandle; readonly text: string }
}

/**
 * Builds one record type for each kind and then reads all of them out by key, which gives a union
 * that narrows on `kind`.
 */
export type EditorCommand = {
  readonly [Kind in keyof CommandFields]: { readonly kind: Kind } & CommandFields[Kind]
}[keyof CommandFields]

type Commands = {
  readonly [Kind in keyof CommandFields]: (
    source: PptxSourceModel,
    fields: CommandFields[Kind]
  ) => PptxSourceModel
}

/** Each gives the next model, or throws with its own name in front and has changed nothing. */
const commands: Commands = {
  setShapeTransform(source, { handle, offsetX, offsetY, width, height }) {
    const command = "setShapeTransform"
    requireFiniteEmu(offsetX, command, "offsetX")
    requireFiniteEmu(offsetY, command, "offsetY")
    requirePositiveFiniteEmu(width, command, "width")
    requirePositiveFiniteEmu(height, command, "height")
    const shape = findShapeNodeBySourceHandle(source, handle)
    // The present transform is spread first, so what it holds besides these four lengths stays,
    // and the new lengths win. A shape without a transform adds nothing to the spread.
    return updateShapeTransform(source, handle, {
      ...(shape && "transform" in shape && shape.transform),
      offsetX: asEmu(offsetX),
      offsetY: asEmu(offsetY),
      width: asEmu(width),
      height: asEmu(height)
    })
  },
  replaceTextRunPlainText: (source, { handle, text }) =>
    replaceTextRunPlainText(source, handle, text)
}

/**
 * The cast is there because TypeScript can't tie the handler looked up to the fields of the same
 * command.
 */
export const runCommand = (source: PptxSourceModel, command: EditorCommand): PptxSourceModel =>
  (commands[command.kind] as (source: PptxSourceModel, fields: EditorCommand) => PptxSourceModel)(
    source,
    command
  )
