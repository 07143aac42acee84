import { readdir } from "node:fs/promises"
import { extname, join } from "node:path"
import { scrubText } from "#shared/helpers/redaction/index.ts"
import type { Collected } from "./diagnosticSources.ts"

/** Finds a log and its older files: "main.log" has "main.1.log", "main.log.2.gz" and so on beside it. */
export async function collectLogs(folder: string, name: string, into: string): Promise<Collected> {
  const pathOf = (file: string): string => `${into}/${scrubText(file)}`
  let entries
  try {
    entries = await readdir(folder, { withFileTypes: true })
  } catch {
    return { files: [], warnings: [`${pathOf(name)}: There is no such log`] }
  }
  const logs = entries.filter((entry) => isLogOf(name, entry.name))
  const names = new Set(logs.map((log) => log.name))
  // Agents write where their sessions are kept: a link could bring anything along.
  const files = logs.filter((log) => log.isFile())
  return {
    files: files.map((log) => ({
      kind: "file",
      path: pathOf(log.name),
      file: join(folder, log.name),
      plainSiblingExists: log.name.endsWith(".gz") && names.has(log.name.slice(0, -".gz".length))
    })),
    warnings: [
      ...(names.has(name) ? [] : [`${pathOf(name)}: There is no such log`]),
      ...logs
        .filter((log) => !log.isFile())
        .map((log) => `${pathOf(log.name)}: Skipped, since it is a link or no file`)
    ]
  }
}

function isLogOf(name: string, file: string): boolean {
  const extension = extname(name)
  const stem = name.slice(0, name.length - extension.length)
  if (!file.startsWith(stem)) return false
  const rest = file.slice(stem.length)
  const place = extension === "" ? 0 : rest.indexOf(extension)
  if (place === -1) return false
  return isAge(rest.slice(0, place)) && isAge(rest.slice(place + extension.length))
}

/** Rotated logs have numbers and dates in their names, "old" and "gz". Other words make it another log. */
function isAge(part: string): boolean {
  const [first, ...pieces] = part.split(/[.\-_]/)
  return first === "" && pieces.every((piece) => /^(?:[\dTZ]+|old|gz)$/.test(piece))
}
