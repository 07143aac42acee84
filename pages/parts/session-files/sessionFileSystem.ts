import type { FileTreeEntry } from "../../base/design-system/index.ts"

/** A disk of the machine that a session works on. */
export interface SessionVolume {
  /** Absolute. */
  readonly mountpoint: string
  /** By path within the volume, beginning with a slash. */
  readonly snapshot: Readonly<Record<string, unknown>>
  readonly limits: { readonly truncated: boolean }
}

export interface SessionSnapshot {
  readonly directories: readonly string[]
  readonly snapshot: Readonly<Record<string, unknown>>
  /** More is there than was told. */
  readonly truncated: boolean
}

/** All volumes as one. */
export function flattenSessionSnapshot(volumes: readonly SessionVolume[]): SessionSnapshot {
  const directories = volumes.map(({ mountpoint }) => withoutTrailingSlashes(mountpoint))
  const entries = volumes.flatMap(({ snapshot }, index) =>
    Object.entries(snapshot).map(([path, node]) => [directories[index]! + path, node] as const)
  )
  return {
    directories,
    snapshot: Object.fromEntries(entries),
    truncated: volumes.some(({ limits }) => limits.truncated)
  }
}

function withoutTrailingSlashes(path: string): string {
  let end = path.length
  while (path[end - 1] === "/") end--
  return path.slice(0, end)
}

export const toFileTreeEntries = ({
  directories,
  snapshot
}: SessionSnapshot): readonly FileTreeEntry[] => [
  ...directories.flatMap((path) => toEntry(path, "directory")),
  ...Object.keys(snapshot).flatMap((path) => toEntry(path, "file"))
]

/** None for the root, which is the tree itself. */
function toEntry(path: string, kind: FileTreeEntry["kind"]): readonly FileTreeEntry[] {
  const names = path.split("/").filter(Boolean).join("/")
  return names === "" ? [] : [{ path: names, kind }]
}
