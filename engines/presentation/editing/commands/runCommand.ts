import type { PptxSourceModel } from "../../reading/deck/PptxSourceModel.ts"
import type { CommandsOf } from "./Command.ts"
import { type ShapeCommands, shapeCommands } from "./shapeCommands.ts"
import { type TextCommands, textCommands } from "./textCommands.ts"

/** By kind, what a command takes. Each group of commands has a file of its own. */
interface CommandFields extends ShapeCommands, TextCommands {}

export type EditorCommand = {
  readonly [Kind in keyof CommandFields]: { readonly kind: Kind } & CommandFields[Kind]
}[keyof CommandFields]

const commands: CommandsOf<CommandFields> = { ...shapeCommands, ...textCommands }

/** Whatever goes wrong names the command first. */
export function runCommand(source: PptxSourceModel, command: EditorCommand): PptxSourceModel {
  const run = commands[command.kind] as (
    source: PptxSourceModel,
    fields: EditorCommand
  ) => PptxSourceModel
  try {
    return run(source, command)
  } catch (cause) {
    const message = cause instanceof Error ? cause.message : String(cause)
    if (message.startsWith(`${command.kind}: `)) throw cause
    throw new Error(`${command.kind}: ${message}`, { cause })
  }
}

/** All of them on a model that nobody keeps, to measure or to show what would be. */
export const runCommands = (
  source: PptxSourceModel,
  commands: readonly EditorCommand[]
): PptxSourceModel => commands.reduce(runCommand, source)
