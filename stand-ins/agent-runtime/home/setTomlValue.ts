import { isDeepStrictEqual } from "node:util"
import { parse, stringify, type TomlTable, type TomlValue } from "smol-toml"

/** Changes one value of a settings file, and leaves what people have written around it as it is. */
export function setTomlValue(
  text: string,
  [table, key]: readonly [table: string | undefined, key: string],
  value: TomlValue
): string {
  const settings = parse(text)
  const old = table === undefined ? settings : settings[table]
  const changed = { ...(old as TomlTable | undefined), [key]: value }
  const wanted = table === undefined ? changed : { ...settings, [table]: changed }

  const lines = text.split("\n")
  const header = table === undefined ? -1 : lines.findIndex((line) => line.trim() === `[${table}]`)
  const line = stringify({ [key]: value }).trim()
  if (table !== undefined && header === -1) lines.push(`[${table}]`, line)
  else {
    const rest = lines.slice(header + 1)
    const length = rest.findIndex((other) => /^\s*\[/.test(other))
    const own = length === -1 ? rest : rest.slice(0, length)
    const at = own.findIndex((other) => other.split("=")[0]?.trim() === key)
    lines.splice(header + 1 + Math.max(at, 0), at === -1 ? 0 : 1, line)
  }
  const edited = lines.join("\n")
  // A value over several lines, or a table written another way: the notes in the file go then.
  return isEqual(edited, wanted) ? edited : stringify(wanted)
}

function isEqual(text: string, wanted: unknown): boolean {
  try {
    return isDeepStrictEqual(plain(parse(text)), plain(wanted))
  } catch {
    return false
  }
}

const plain = (settings: unknown): unknown => JSON.parse(JSON.stringify(settings))
