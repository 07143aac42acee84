/*
 * Adds to commands that change a table those that lead diagram lines to its new sides. The
 * commands are first run on a trial copy, only to measure how large the table becomes. The lines
 * are then planned on the present document, with the table at its present place in its new size.
 */
import { type EditorCommand, runCommands, type ShapeNode } from "#engines/presentation/index.ts"
import { type ElementRef, findShape } from "../targets.ts"
import { edgeCommands } from "./moveWithDiagrams.ts"
import { type DiagramContext, drawnPlaces, planDiagrams, sizeInEmu } from "./planDiagrams.ts"
import { readDiagrams } from "./readDiagrams.ts"

/** Words and rows make a table larger. Where it stands in a diagram, lines follow its sides. */
export async function withGrownTable(
  context: DiagramContext,
  target: ElementRef,
  commands: readonly EditorCommand[]
): Promise<readonly EditorCommand[]> {
  const { document, measureTables } = context
  const slide = document.slides.find(({ partPath }) => partPath === target.slideId)
  const table = slide && findShape(document, target)
  if (!slide || table?.kind !== "table" || !hasLines(slide.shapes, table)) return commands
  const edited = runCommands(document, commands)
  const held = findShape(edited, target)
  const slideNumber = document.presentation.slidePartPaths.indexOf(slide.partPath) + 1
  const drawn = held && (await measureTables(edited, slideNumber)).get(held)
  // Two records of one table are in play: the size belongs to the edited one, the place to the
  // present one.
  const place = (await drawnPlaces(context, slide)).get(table)
  if (!drawn || !place) return commands
  const moved = new Map([[table, { ...place.transform, ...sizeInEmu(drawn) }]])
  const planned = await planDiagrams(context, slide, { moved })
  // The edits of the table come first, and those of the lines follow.
  return [...commands, ...planned.flatMap(edgeCommands)]
}

const hasLines = (shapes: readonly ShapeNode[], table: ShapeNode): boolean =>
  readDiagrams(shapes).some(({ nodes, edges }) =>
    edges.some(({ from, to }) => nodes.get(from) === table || nodes.get(to) === table)
  )
