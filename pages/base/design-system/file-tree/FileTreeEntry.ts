import type { FileTreeChangeKind } from "./changeDecorations.ts"

export interface FileTreeEntry {
  /** From the root of the tree, with slashes between the names. */
  readonly path: string
  readonly kind: "file" | "directory"
  readonly change?: FileTreeChange | undefined
}

export interface FileTreeChange {
  readonly kind: FileTreeChangeKind
  /** Shown under the pointer, and read aloud. */
  readonly description: string
}

/** The rows of directories have paths that end in a slash. */
export const toRowPath = ({ path, kind }: FileTreeEntry): string =>
  kind === "directory" ? `${path}/` : path

export const toEntryPath = (rowPath: string): string => rowPath.replace(/\/$/, "")
