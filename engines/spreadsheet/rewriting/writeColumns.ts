/*
 * Splits the column definitions of a sheet around the columns that changed, and gives a definition
 * of its own to each changed column that had none. The pieces are collected first, then sorted by
 * their first column and joined. `cut` and `edit` rewrite only the start tag and append what
 * follows it untouched.
 */
import { scanElements, setXmlTagAttributes } from "../../office-files/index.ts"
import type { ColumnIntent } from "./WorksheetIntent.ts"

/** A definition of the file, for columns from 1 that look the same. */
export interface WrittenColumns {
  readonly min: number
  readonly max: number
  /** Its tag. */
  readonly xml: string
}

/** All definitions of a sheet, in their order. Those that only some columns leave are cut; the rest keeps its text. */
export function writeColumns(
  definitions: readonly WrittenColumns[],
  intents: ReadonlyMap<number, ColumnIntent>,
  prefix: string
): string {
  // Intents count columns from 0, definitions from 1. The order must ascend, since `from` only
  // moves forward through a definition.
  const changed = Array.from(intents.keys(), (column) => column + 1).toSorted(
    (one, other) => one - other
  )
  const pieces: WrittenColumns[] = []
  const defined = new Set<number>()
  for (const definition of definitions) {
    let from = definition.min
    // A definition for 2 to 6 with column 4 changed becomes 2 to 3, 4, and 5 to 6.
    for (const column of changed.filter((at) => at >= definition.min && at <= definition.max)) {
      if (column > from) pieces.push(cut(definition, from, column - 1))
      const { xml } = cut(definition, column, column)
      pieces.push({ min: column, max: column, xml: edit(xml, intents.get(column - 1)!) })
      defined.add(column)
      from = column + 1
    }
    // `from` hasn't moved when no column of the definition changed. After a change in its last
    // column it is past `max`, and nothing is left to cut.
    if (from === definition.min) pieces.push(definition)
    else if (from <= definition.max) pieces.push(cut(definition, from, definition.max))
  }
  for (const column of changed) {
    if (defined.has(column)) continue
    const xml = `<${prefix}col min="${column}" max="${column}"/>`
    pieces.push({ min: column, max: column, xml: edit(xml, intents.get(column - 1)!) })
  }
  return pieces
    .toSorted((one, other) => one.min - other.min)
    .map(({ xml }) => xml)
    .join("")
}

function cut({ xml }: WrittenColumns, min: number, max: number): WrittenColumns {
  const [element] = scanElements(xml)
  const end = element!.startTagEnd + 1
  return { min, max, xml: setXmlTagAttributes(xml.slice(0, end), { min, max }) + xml.slice(end) }
}

function edit(xml: string, { width, isHidden }: ColumnIntent): string {
  const [element] = scanElements(xml)
  const end = element!.startTagEnd + 1
  // What an intent leaves undefined isn't among the edits.
  const edits = {
    ...(width !== undefined && { width, customWidth: 1 }),
    ...(isHidden !== undefined && { hidden: isHidden ? 1 : null })
  }
  return setXmlTagAttributes(xml.slice(0, end), edits) + xml.slice(end)
}
