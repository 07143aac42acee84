import {
  type DrawnTable,
  editableTransform,
  type EditorCommand,
  type PptxSourceModel,
  runCommands,
  type ShapeNode
} from "#engines/presentation/index.ts"
import { sizeOf } from "../state/projectTable.ts"
import { requireSlide } from "../targets.ts"
import { presentationEmuToPixels, presentationPixelsToEmu } from "../units.ts"
import type { IntentContext } from "./IntentHandler.ts"

/** Lets rows and columns follow the frames of their tables. All other commands stay as they are. */
export async function withScaledTables(
  context: IntentContext,
  slideId: string,
  commands: readonly EditorCommand[]
): Promise<readonly EditorCommand[]> {
  const tables = findTables(context.document, slideId)
  if (tables.length === 0) return commands
  return await Promise.all(
    commands.map(async (command) => {
      if (command.kind !== "setShapeTransform") return command
      const table = tables.find(({ nodeId }) => nodeId === command.handle.nodeId)
      return table ? await scaleTable(context, slideId, command, table) : command
    })
  )
}

/** In groups, where only other programs put them, they have the size that their tracks say. */
const findTables = (document: PptxSourceModel, slideId: string): readonly ShapeNode[] =>
  requireSlide(document, slideId).shapes.filter(({ kind }) => kind === "table")

type TransformCommand = Extract<EditorCommand, { readonly kind: "setShapeTransform" }>

async function scaleTable(
  { document, measureTables }: IntentContext,
  slideId: string,
  command: TransformCommand,
  table: ShapeNode
): Promise<EditorCommand> {
  const slideNumber = document.presentation.slidePartPaths.indexOf(slideId) + 1
  const drawn = (await measureTables(document, slideNumber)).get(table)
  if (!drawn) return command
  const size = sizeOf(drawn)
  const height = presentationEmuToPixels(command.height)
  const columns = !isSameLength(presentationEmuToPixels(command.width), size.width)
  const isOfOtherHeight = !isSameLength(height, size.height)
  if (!columns && !isOfOtherHeight) {
    // A table that only moves keeps its frame, which is smaller than what is seen where texts need more room.
    const { width, height } = editableTransform(document, command.handle) ?? command
    return { ...command, width, height }
  }
  const wider = { ...command, scaleTable: { columns, rows: false } }
  if (!isOfOtherHeight) return wider
  // Texts break into other lines in columns of another width.
  const edited = columns ? runCommands(document, [wider]) : document
  const held = findTables(edited, slideId).find(({ nodeId }) => nodeId === table.nodeId)
  const after = held && (await measureTables(edited, slideNumber)).get(held)
  const rows = scaleRowHeights(after ?? drawn, height).map(presentationPixelsToEmu)
  return { ...command, scaleTable: { columns, rows } }
}

/** In pixels: less than a thousandth of an inch is lost to rounding. */
export const isSameLength = (one: number, other: number): boolean => Math.abs(one - other) < 0.05

/** In proportion, but for those that would be too low for their texts. */
function scaleRowHeights(
  { rowHeights, minRowHeights }: DrawnTable,
  total: number
): readonly number[] {
  const held = new Set<number>()
  for (;;) {
    let [free, room] = [0, total]
    for (const [row, height] of rowHeights.entries()) {
      if (held.has(row)) room -= minRowHeights[row]!
      else free += height
    }
    const scale = free === 0 ? 0 : Math.max(0, room / free)
    const heights = rowHeights.map((height, row) =>
      held.has(row) ? minRowHeights[row]! : height * scale
    )
    const tooLow = heights.flatMap((height, row) =>
      !held.has(row) && height < minRowHeights[row]! ? row : []
    )
    if (tooLow.length === 0) return heights
    for (const row of tooLow) held.add(row)
  }
}
