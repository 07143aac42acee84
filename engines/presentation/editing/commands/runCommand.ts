/*
 * Runs a list of editing commands over a deck and returns the last model. Commands that change a
 * drawing in place are gathered into batches of one part, each done in a single changePart, and
 * the others go one by one to the handler of their kind. A refusal leaves with the kind in front,
 * while a TypeError or RangeError passes as it is. The first error ends the run, so the caller
 * gets no model of the commands before it.
 */
import type { PptxSourceModel } from "../../reading/deck/PptxSourceModel.ts"
import { locateDrawings } from "../../writing/locate.ts"
import { changePart } from "../changeDeck.ts"
import { type ChartCommands, chartCommands } from "./chartCommands.ts"
import { type ClipboardCommands, clipboardCommands } from "./clipboardCommands.ts"
import type { CommandsOf } from "./Command.ts"
import { type DrawingCommands, drawingCommands } from "./drawingCommands.ts"
import { type GroupCommands, groupCommands } from "./groupCommands.ts"
import { type PictureCommands, pictureCommands } from "./pictureCommands.ts"
import { type ShapeCommands, shapeCommands } from "./shapeCommands.ts"
import { type SlideCommands, slideCommands } from "./slideCommands.ts"
import { type TableCommands, tableCommands } from "./tableCommands.ts"
import { type TextCommands, textCommands } from "./textCommands.ts"
import { type ThemeCommands, themeCommands } from "./themeCommands.ts"

/** By kind, what a command takes. Each group of commands has a file of its own. */
interface DeckCommands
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

type CommandOf<Fields> = {
  readonly [Kind in keyof Fields]: { readonly kind: Kind } & Fields[Kind]
}[keyof Fields]

type DrawingCommand = CommandOf<DrawingCommands>
export type EditorCommand = CommandOf<DeckCommands> | DrawingCommand

/**
 * The groups are spread into one object, so of a kind that stood in two of them just the later
 * handler would remain, without a word.
 */
const handlers: CommandsOf<DeckCommands> = {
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

/** One after the other. A refusal names its command first. */
export function runCommands(
  source: PptxSourceModel,
  commands: readonly EditorCommand[]
): PptxSourceModel {
  let document = source
  // With two fills on one slide, then addSlide, then another fill, place goes 0, 2, 3, 4: a batch
  // moves it on by its length and a single command by 1.
  for (let place = 0; place < commands.length;) {
    const changes = drawingCommandsFrom(commands, place)
    document =
      changes.length > 0 ? changeDrawings(document, changes) : run(document, commands[place]!)
    place += Math.max(1, changes.length)
  }
  return document
}

const run = (source: PptxSourceModel, command: EditorCommand): PptxSourceModel =>
  namingRefusals(command, () => {
    // A drawing command never gets here, since it starts a batch of at least itself; hence the
    // cast to the other kinds.
    const handle = handlers[command.kind as keyof DeckCommands]
    return handle(source, command as never)
  })

function namingRefusals<Result>({ kind }: EditorCommand, run: () => Result): Result {
  try {
    return run()
  } catch (cause) {
    // Validators that take a command have put its kind in front already. "addShape: preset must
    // be…" therefore stays as it is, while "index must be…" gains its kind.
    if (!isRefusal(cause) || cause.message.startsWith(`${kind}: `)) throw cause
    throw new Error(`${kind}: ${cause.message}`, { cause })
  }
}

/** Those of one slide change together: each for itself would have the whole slide read again. */
function drawingCommandsFrom(
  commands: readonly EditorCommand[],
  start: number
): readonly DrawingCommand[] {
  const together: DrawingCommand[] = []
  const changed = new Set<string | undefined>()
  for (let place = start; place < commands.length; place += 1) {
    const command = commands[place]!
    if (!isDrawingCommand(command)) break
    const { partPath, nodeId } = command.handle
    // The first command is compared with itself, so it passes and its part becomes that of the
    // batch.
    if (partPath !== (together[0] ?? command).handle.partPath) break
    // What moves once more begins where it was put first.
    if (command.kind === "setShapeTransform" && changed.has(nodeId)) break
    // Every kind counts, not just transforms: a fill and then a transform of one shape make two
    // batches, a transform and then a fill make one.
    changed.add(nodeId)
    together.push(command)
  }
  return together
}

const isDrawingCommand = (command: EditorCommand): command is DrawingCommand =>
  command.kind in drawingCommands

const changeDrawings = (
  source: PptxSourceModel,
  commands: readonly DrawingCommand[]
): PptxSourceModel =>
  changePart(source, commands[0]!.handle.partPath, (root) => {
    const handles = commands.map(({ handle }) => handle)
    // All drawings are looked up before the first is changed. The lookup serves the whole batch,
    // so a refusal in it bears the kind of the first command, whichever handle caused it.
    const drawings = namingRefusals(commands[0]!, () => locateDrawings(root, handles))
    for (const [place, command] of commands.entries()) {
      const change = drawingCommands[command.kind]
      namingRefusals(command, () => change(drawings[place]!, command as never, source))
    }
  })
