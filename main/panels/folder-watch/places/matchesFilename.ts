import type { WatchTarget } from "./WatchTarget.ts"

const ignoresCase = process.platform === "darwin" || process.platform === "win32"

/** Whether an event has to do with the watched names. Not every system says what it is about. */
export function matchesFilename(names: WatchTarget["names"], filename: string | null): boolean {
  if (filename === null || names === null || names.has(filename)) return true
  if (!ignoresCase) return false
  const lowered = filename.toLowerCase()
  return [...names].some((name) => name.toLowerCase() === lowered)
}
