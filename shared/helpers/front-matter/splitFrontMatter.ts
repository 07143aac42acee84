import { parse } from "yaml"

export interface FrontMatterSplit {
  readonly fields: Readonly<Record<string, unknown>>
  /** The fields as they were written, in YAML. Empty without any. */
  readonly source: string
  /** What comes after it: all of the text when there is none. */
  readonly body: string
}

const FRONT_MATTER = /^\uFEFF?---[^\S\n]*\n([^]*?\n|)---[^\S\n]*(?:\n|$)/
const FIELD = /^([a-z][\w-]*):[^\S\n]+(.*)$/i

/** Takes the fields that stand between two lines of dashes off the beginning of a text. */
export function splitFrontMatter(text: string): FrontMatterSplit {
  const lines = text.replaceAll("\r\n", "\n")
  const [all, block] = FRONT_MATTER.exec(lines) ?? []
  if (all === undefined || block === undefined) return { fields: {}, source: "", body: lines }
  return { fields: readFields(block), source: block, body: lines.slice(all.length) }
}

function readFields(block: string): Readonly<Record<string, unknown>> {
  try {
    const fields: unknown = parse(block, { logLevel: "error", maxAliasCount: 0 })
    return typeof fields === "object" && fields !== null ? { ...fields } : {}
  } catch {
    // Written by hand, a value often holds a colon, which YAML refuses.
    const fields = block.split("\n").flatMap((line) => {
      const [, name, value = ""] = FIELD.exec(line) ?? []
      return name === undefined ? [] : [[name, value.trim()]]
    })
    return Object.fromEntries(fields) as Record<string, unknown>
  }
}
