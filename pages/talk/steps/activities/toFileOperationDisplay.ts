/*
 * Works out what the page shows of a file operation: the file's name, pairs of removed and added
 * text, counts of changed lines and, where known, the contents before and after.
 * toFileOperationDisplay gathers all this and remembers it for each operation object.
 * extractDiffBlocks brings the different changes to one shape, from which computeLineStats counts.
 * An operation must not be altered once it was displayed, or the remembered display no longer fits
 * it.
 */
import { decodeUriText } from "#shared/helpers/values/decodeUriText.ts"
import type { FileOperationDisplay } from "../HarnessStep.ts"
import {
  applyBlocks,
  computeChangedLineStats,
  splitLines,
  type EditBlock,
  type LineStats
} from "../lineChanges.ts"

/** What a tool did with one file. */
export type FileOperation = WholeFileOperation | ChangedLines

/** What became of some lines of a file. The rest of it is not known. */
interface ChangedLines {
  readonly type: "replace_preview"
  readonly uri: string
  readonly blocks: readonly {
    /** From 1. */
    readonly oldStartLine: number
    readonly oldLines: readonly string[]
    readonly newStartLine: number
    readonly newLines: readonly string[]
  }[]
}

type WholeFileOperation =
  | { readonly type: "create"; readonly uri: string; readonly content: string }
  | {
      readonly type: "read"
      readonly uri: string
      /** The first line, from 0. */
      readonly offset: number
      readonly linesRead: number
    }
  | { readonly type: "delete"; readonly uri: string }
  | {
      readonly type: "replace"
      readonly uri: string
      readonly blocks: readonly EditBlock[]
      /**
       * The whole text to which the blocks are applied. A preview lacks it and therefore yields no
       * contents.
       */
      readonly fileContentBefore: string
    }

/**
 * Keyed by the object, not by what it says: an equal copy is computed afresh. The weak keys let an
 * entry go together with its operation.
 */
const displays = new WeakMap<FileOperation, FileOperationDisplay>()

/** Compares texts line by line, so only once for each operation. */
export function toFileOperationDisplay(operation: FileOperation): FileOperationDisplay {
  const known = displays.get(operation)
  if (known) return known
  // A preview is passed off as a "replace"; what sets it apart are its line numbers and the
  // missing contents.
  const display = {
    operationType: operation.type === "replace_preview" ? "replace" : operation.type,
    uri: operation.uri,
    fileName: getFileName(operation.uri),
    diffBlocks: extractDiffBlocks(operation),
    ...computeLineStats(operation),
    ...getContents(operation)
  } satisfies FileOperationDisplay
  displays.set(operation, display)
  return display
}

export function computeLineStats(operation: FileOperation): LineStats {
  if (operation.type === "create") {
    return { linesAdded: splitLines(operation.content).length, linesRemoved: 0 }
  }
  // Blocks are counted one by one, whether or not they could be applied. Reads and deletions have
  // no blocks, so both sums stay 0.
  const stats = extractDiffBlocks(operation).map(({ removed, added }) =>
    computeChangedLineStats(removed, added)
  )
  return {
    linesAdded: stats.reduce((sum, { linesAdded }) => sum + linesAdded, 0),
    linesRemoved: stats.reduce((sum, { linesRemoved }) => sum + linesRemoved, 0)
  }
}

export function extractDiffBlocks(operation: FileOperation): FileOperationDisplay["diffBlocks"] {
  if (operation.type === "create") return [{ removed: "", added: operation.content }]
  if (operation.type === "replace_preview") {
    return operation.blocks.map(({ oldLines, newLines, oldStartLine, newStartLine }) => ({
      removed: oldLines.join("\n"),
      added: newLines.join("\n"),
      oldStartLine,
      newStartLine
    }))
  }
  // A deletion has nothing to show, since the operation does not carry the lost text.
  if (operation.type !== "replace") return []
  return operation.blocks.map(({ search, replace }) => ({ removed: search, added: replace }))
}

function getContents(operation: FileOperation): Partial<FileOperationDisplay> {
  if (operation.type === "create") {
    return { originalContent: "", modifiedContent: operation.content }
  }
  if (operation.type === "replace") {
    const { blocks, fileContentBefore: originalContent } = operation
    // applyBlocks passes over a block whose search text fits in two places, so the contents may
    // differ by less than the diff blocks tell.
    return { originalContent, modifiedContent: applyBlocks(originalContent, blocks) }
  }
  return operation.type === "read"
    ? { lineStart: operation.offset + 1, linesRead: operation.linesRead }
    : {}
}

/** The last segment of the path, as people write it. */
function getFileName(uri: string): string {
  // The query and the fragment go first, as a slash in them would pass for one of the path.
  const [path = uri] = uri.split(/[?#]/, 1)
  // Without its trailing slashes, "/a/b/" gives "b" and not an empty segment. Decoding comes after
  // the split, so that an encoded slash does not cut the name in two. If no segment is left, as
  // with "/", the whole uri stands in.
  return decodeUriText(path.replace(/\/+$/, "").split("/").at(-1) || uri)
}
