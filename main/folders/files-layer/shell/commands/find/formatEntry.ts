/*
 * Writes one entry by a `-printf` format. The format is cut into escapes, directives and plain
 * text, and the pieces are joined in order; readValue looks up each directive and formatTime the
 * parts of a time. Nothing is added at the end, so a line break must stand in the format.
 */
import { posix } from "node:path"
import { PERMISSION_BITS } from "../../../../disk-access/index.ts"
import { formatMode } from "../formatMode.ts"
import type { FoundEntry } from "./FoundEntry.ts"

const ESCAPES: Readonly<Record<string, string>> = {
  n: "\n",
  t: "\t",
  r: "\r",
  a: "\x07",
  b: "\b",
  f: "\f",
  v: "\v",
  0: "\0",
  "\\": "\\"
}

/** What `-printf` writes. */
export async function formatEntry(format: string, entry: FoundEntry): Promise<string> {
  let text = ""
  // The order of the choices matters: known escapes and directives first, then runs of plain text.
  // The last choice takes a single leftover, such as a backslash before an unknown letter or a "%"
  // at the end, which is written as it is.
  const pieces = /\\(?<escape>[ntrabfv0\\])|%(?<flags>-?\d*)(?<name>T.|[^])|[^\\%]+|[^]/g
  for (const { 0: piece, groups } of format.matchAll(pieces)) {
    const { escape, flags = "", name } = groups ?? {}
    if (escape !== undefined) text += ESCAPES[escape]
    else if (name === undefined) text += piece
    else {
      const value = await readValue(name, entry)
      // "%5s" writes the size 42 as "   42", "%-5s" as "42   ". The limit keeps a huge width from
      // filling the memory.
      const width = Math.min(Number(flags.replace("-", "") || 0), 1000)
      text += flags.startsWith("-") ? value.padEnd(width) : value.padStart(width)
    }
  }
  return text
}

async function readValue(name: string, entry: FoundEntry): Promise<string> {
  const { path, startingPoint, depth } = entry
  if (name === "%") return "%"
  if (name === "p") return path
  if (name === "f") return entry.name
  if (name === "h") return posix.dirname(path)
  if (name === "H") return startingPoint
  // Below "src", "src/a/b" becomes "a/b"; the starting point itself becomes empty.
  if (name === "P") return path.slice(startingPoint.length).replace(/^\//, "")
  if (name === "d") return String(depth)
  if (name === "y") return entry.isDirectory ? "d" : entry.isSymbolicLink ? "l" : "f"
  // Comes after the names that need no stat, so a format like "%p" never asks for one.
  const { size, mode, mtime } = await entry.stat()
  if (name === "s") return String(size)
  if (name === "k") return String(Math.ceil(size / 1024))
  if (name === "m") return (mode & PERMISSION_BITS).toString(8)
  if (name === "M") return formatMode(mode, entry)
  if (name === "t") return formatTime("c", mtime)
  if (name.startsWith("T") && name.length === 2) return formatTime(name.slice(1), mtime)
  throw new Error(`this shell has no '%${name}' in -printf`)
}

/** In UTC, as the shell's `date`. */
function formatTime(part: string, time: Date): string {
  const iso = time.toISOString()
  // The "Z" is dropped and the milliseconds stay in the clock: "07:08:09.123" gives "09.123" for
  // "S".
  const [date = "", clock = ""] = iso.slice(0, -1).split("T")
  const values: Readonly<Record<string, string>> = {
    "@": (time.getTime() / 1000).toFixed(10),
    "+": `${date}+${clock}`,
    Y: date.slice(0, 4),
    m: date.slice(5, 7),
    d: date.slice(8, 10),
    H: clock.slice(0, 2),
    M: clock.slice(3, 5),
    S: clock.slice(6),
    F: date,
    T: clock,
    c: time.toUTCString().replace(/^(\w+), (\d+) (\w+) (\d+) ([\d:]+).*/, "$1 $3 $2 $5 $4")
  }
  const value = Object.hasOwn(values, part) ? values[part] : undefined
  if (value === undefined) throw new Error(`this shell has no '%T${part}' in -printf`)
  return value
}
