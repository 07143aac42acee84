/*
 * Reads flows from comma-separated lines and refuses any that close a circle. Each flow carries
 * its source line along, beyond what the Flow type shows, so that the later check for circles can
 * still point at the right place.
 */
import { breakCycles } from "../../layered/breakCycles.ts"
import { readNumber } from "../../source/readNumber.ts"
import { errorAt, type SourceLine } from "../../source/SourceLines.ts"

export interface Flow {
  readonly from: string
  readonly to: string
  readonly value: number
}

const field = /"((?:[^"]|"")*)"|([^,]*)/y

/** One flow a line: source, target and value, with commas between them. */
export function parseFlows(text: string): readonly Flow[] {
  const flows = text.split("\n").flatMap((written, index) => {
    const source = written.replace(/\r$/, "")
    if (!source) return []
    // Numbered by the index in the whole text, so skipped empty lines still count.
    const line: SourceLine = { text: source, number: index + 1, indent: 0, source }
    const fields = readFields(source)
    const value = readNumber(fields[2] ?? "")
    if (fields.length !== 3 || value === undefined || value < 0) {
      throw errorAt(line, "A line holds a source, a target and a number, with commas between them.")
    }
    // A zero passes the check but gives no flow, so a name that occurs in zero flows alone
    // vanishes.
    return value > 0 ? { from: fields[0]!, to: fields[1]!, value, line } : []
  })
  refuseCircles(flows)
  return flows
}

/** All bands run forward: one that leads back would look like more of the same. */
function refuseCircles(flows: readonly (Flow & { readonly line: SourceLine })[]): void {
  const indices = new Map<string, number>()
  const indexOf = (name: string): number => {
    if (!indices.has(name)) indices.set(name, indices.size)
    return indices.get(name)!
  }
  // Must run before indices.size is read below, since this is what fills the map.
  const arcs = flows.map(({ from, to }) => ({ from: indexOf(from), to: indexOf(to) }))
  const leadsBack = breakCycles(indices.size, arcs)
  const back = flows.find(({ from, to }, index) => from === to || leadsBack[index])
  if (back) throw errorAt(back.line, `This leads back to "${back.to}", and flows only go forward.`)
}

function readFields(text: string): readonly string[] {
  const fields: string[] = []
  // Both alternatives may match nothing, so exec finds a match even at the end: "a,b," gives a
  // third, empty field.
  for (let at = 0; at <= text.length; at = field.lastIndex + 1) {
    field.lastIndex = at
    const [, quoted, plain = ""] = field.exec(text)!
    fields.push(quoted?.replaceAll('""', '"') ?? plain.trim())
    if (text[field.lastIndex] !== ",") break
  }
  return fields
}
