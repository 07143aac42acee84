import { posix } from "node:path"

/** The path itself, then each folder above it, up to the root. */
export function* upwards(path: string): Generator<string> {
  for (let above = path; ; above = posix.dirname(above)) {
    yield above
    if (above === posix.dirname(above)) return
  }
}

export function depthOf(path: string): number {
  return path.split("/").length
}
