import type { PptxSourceModel } from "../../reading/deck/PptxSourceModel.ts"
import { type ChartCommands, chartCommands } from "./chartCommands.ts"
import { type ClipboardCommands, clipboardCommands } from "./clipboardCommands.ts"
import type { CommandsOf } from "./Command.ts"
import { type GroupCommands, groupCommands } from "./groupCommands.ts"
import { type PictureCommands, pictureCommands } from "./pictureCommands.ts"
import { type ShapeCommands, shapeCommands } from "./shapeCommands.ts"
import { type SlideCommands, slideCommands } from "./slideCommands.ts"
import { type TableCommands, tableCommands } from "./tableCommands.ts"
import { type TextCommands, textCommands } from "./textCommands.ts"
import { type ThemeCommands, themeCommands } from "./themeCommands.ts"

/** By kind, what a command takes. Each group of commands has a file of its own. */
interface CommandFields
  extends
    ChartCommands,
    ClipboardCommands,
    GroupCommands,
    PictureCommands,
    ShapeCommands,
    SlideCommands,
    TableCommands,
    TextCommands,
    ThemeCommands {}

export type EditorCommand = {
  readonly [Kind in keyof CommandFields]: { readonly kind: Kind } & CommandFields[Kind]
}[keyof CommandFields]

const commands: CommandsOf<CommandFields> = {
  ...chartCommands,
  ...clipboardCommands,
  ...groupCommands,
  ...pictureCommands,
  ...shapeCommands,
  ...slideCommands,
  ...tableCommands,
  ...textCommands,
  ...themeCommands
}

/** Whether somebody refused a command, and not a fault of ours ended it. */
export const isRefusal = (error: unknown): error is Error =>
  error instanceof Error && !(error instanceof TypeError) && !(error instanceof RangeError)

/** A refusal names the command first. */
export function runCommand(source: PptxSourceModel, command: EditorCommand): PptxSourceModel {
  const run = commands[command.kind] as (
    source: PptxSourceModel,
    fields: EditorCommand
  ) => PptxSourceModel
  try {
    return run(source, command)
  } catch (cause) {
    if (!isRefusal(cause) || cause.message.startsWith(`${command.kind}: `)) throw cause
    throw new Error(`${command.kind}: ${cause.message}`, { cause })
  }
}

/** All of them on a model that nobody keeps, to measure or to show what would be. */
export const runCommands = (
  source: PptxSourceModel,
  commands: readonly EditorCommand[]
): PptxSourceModel => commands.reduce(runCommand, source)
