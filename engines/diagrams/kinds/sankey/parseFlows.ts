import { readNumber } from "../../source/readNumber.ts"
import { errorAt } from "../../source/SourceLines.ts"

export interface Flow {
  readonly from: string
  readonly to: string
  readonly value: number
}

const field = /"((?:[^"]|"")*)"|([^,]*)/y

/** One flow a line: source, target and value, with commas between them. */
export function parseFlows(text: string): readonly Flow[] {
  return text.split("\n").flatMap((written, index) => {
    const source = written.replace(/\r$/, "")
    if (!source) return []
    const fields = readFields(source)
    const value = readNumber(fields[2] ?? "")
    if (fields.length !== 3 || value === undefined || value < 0) {
      throw errorAt(
        { text: source, number: index + 1, indent: 0, source },
        "A line holds a source, a target and a number, with commas between them."
      )
    }
    return value > 0 ? { from: fields[0]!, to: fields[1]!, value } : []
  })
}

function readFields(text: string): readonly string[] {
  const fields: string[] = []
  for (let at = 0; at <= text.length; at = field.lastIndex + 1) {
    field.lastIndex = at
    const [, quoted, plain = ""] = field.exec(text)!
    fields.push(quoted?.replaceAll('""', '"') ?? plain.trim())
    if (text[field.lastIndex] !== ",") break
  }
  return fields
}
