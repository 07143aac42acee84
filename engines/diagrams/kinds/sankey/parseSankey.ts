import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readAccessibility, type Accessibility } from "../../source/readAccessibility.ts"
import { errorAt, type SourceLine } from "../../source/SourceLines.ts"
import { trimCsvBody } from "../../source/trimCsvBody.ts"

export interface Flow {
  readonly from: string
  readonly to: string
  readonly value: number
}

export interface Sankey extends Accessibility {
  readonly heading: string | undefined
  readonly flows: readonly Flow[]
}

const field = /"((?:[^"]|"")*)"|([^,]*)/y

export function parseSankey(source: PreparedSource): Sankey {
  const { rest, title, description } = readAccessibility(source.text)
  const start = /^\s*sankey(?:-beta)?/.exec(rest)![0].length
  const before = rest.slice(0, start).split("\n").length
  const body = trimCsvBody(rest.slice(start), [])
  const flows: Flow[] = []
  for (const [index, text] of body.split(/\r?\n/).entries()) {
    if (!text) continue
    const line: SourceLine = { text, number: before + index, indent: 0, source: text }
    const fields = readFields(text)
    const value = Number(fields[2])
    if (fields.length !== 3 || !fields[2]?.trim() || !Number.isFinite(value) || value < 0) {
      throw errorAt(line, "A line holds a source, a target and a number, with commas between them.")
    }
    if (value > 0) flows.push({ from: fields[0]!, to: fields[1]!, value })
  }
  const heading = source.title
  return { title: title ?? heading, description, heading, flows }
}

function readFields(text: string): readonly string[] {
  const fields: string[] = []
  field.lastIndex = 0
  for (let at = 0; at <= text.length; at = field.lastIndex + 1) {
    field.lastIndex = at
    const [, quoted, plain = ""] = field.exec(text)!
    fields.push(quoted?.replaceAll('""', '"') ?? plain.trim())
    if (text[field.lastIndex] !== ",") break
  }
  return fields
}
