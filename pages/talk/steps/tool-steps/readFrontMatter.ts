import { parseJson } from "#shared/helpers/values/parseJson.ts"

const FRONT_MATTER = /^---[^\S\n]*\n([^]*?)\n---[^\S\n]*(?:\n|$)/
const FIELD = /^([a-z][\w-]*):(.*)$/i
const LIST_FIELD = /^\s*(-)?\s*([a-z][\w-]*):(.+)$/i

/**
 * The fields that stand between two lines of dashes above a text: plain values, JSON, and lists of
 * records with plain values. Nothing when there are none.
 */
export function readFrontMatter(text: string): Readonly<Record<string, unknown>> | undefined {
  const [, block] = FRONT_MATTER.exec(text.replaceAll("\r\n", "\n")) ?? []
  if (block === undefined) return undefined
  const fields = new Map<string, unknown>()
  let list: Record<string, unknown>[] = []
  for (const line of block.split("\n")) {
    const [, name, value = ""] = FIELD.exec(line) ?? []
    if (name !== undefined) {
      list = []
      fields.set(name, value.trim() ? readValue(value) : list)
      continue
    }
    const [, dash, key, item = ""] = LIST_FIELD.exec(line) ?? []
    if (key === undefined) continue
    if (dash) list.push({})
    const record = list.at(-1)
    if (record) record[key] = readValue(item)
  }
  return Object.fromEntries(fields)
}

export const dropFrontMatter = (text: string): string =>
  text.replaceAll("\r\n", "\n").replace(FRONT_MATTER, "")

function readValue(value: string): unknown {
  const trimmed = value.trim()
  return parseJson(trimmed) ?? trimmed.replace(/^'(.*)'$/, "$1")
}
