import { parseDiffFromFile, processFile, type FileDiffMetadata } from "@pierre/diffs"
import { getDiffRuns, type DiffRun } from "../details/getDiffRuns.ts"
import type { FileOperationDisplay } from "../HarnessStep.ts"
import { patchLines, type LineMark } from "./patchLines.ts"

export interface FileChange {
  readonly diff: FileDiffMetadata
  /** It is known where in the file the lines stand. */
  readonly hasLineNumbers: boolean
}

/** Each changed line that comparing finds costs more than the one before. The types don't know the limit. */
const comparing = { context: 4, maxEditLength: 1500 }

/** What was changed in a file, from its whole text or from the lines that are known. */
export function toFileDiff(operation: FileOperationDisplay): FileChange | null {
  const { fileName: name, originalContent, modifiedContent } = operation
  const isWholeKnown = originalContent !== undefined && modifiedContent !== undefined
  if (isWholeKnown && originalContent !== modifiedContent) {
    const diff = compareTexts(name, originalContent, modifiedContent)
    if (diff) return { diff, hasLineNumbers: true }
  }
  const { diffBlocks } = operation
  const diff = processFile(`--- file\n+++ file\n${diffBlocks.map(toHunk).join("")}`)
  if (!diff) return null
  const hasLineNumbers = diffBlocks.every(({ oldStartLine }) => oldStartLine !== undefined)
  return { diff: { ...diff, name }, hasLineNumbers }
}

/** Null for texts that have too little in common to be compared while somebody waits. */
function compareTexts(name: string, before: string, after: string): FileDiffMetadata | null {
  const current = { name, contents: after }
  if (before === "") return parseDiffFromFile(null, current)
  try {
    return parseDiffFromFile({ name, contents: before }, current, comparing)
  } catch {
    // So it ends where the comparison was given up.
    return null
  }
}

const marks = { same: " ", removed: "-", added: "+" } as const satisfies Record<
  DiffRun["kind"],
  LineMark
>

function toHunk({
  removed,
  added,
  oldStartLine = 1,
  newStartLine = 1
}: FileOperationDisplay["diffBlocks"][number]): string {
  const runs = getDiffRuns(removed, added)
  const count = (left: DiffRun["kind"]) =>
    runs.reduce((sum, { kind, lines }) => (kind === left ? sum : sum + lines.length), 0)
  const old = rangeOf(oldStartLine, count("added"))
  const current = rangeOf(newStartLine, count("removed"))
  // Whether the file ends with them is not known.
  const body = runs.map(({ kind, lines }) =>
    patchLines(
      marks[kind],
      lines.map((line) => `${line}\n`)
    )
  )
  return `@@ -${old} +${current} @@\n${body.join("")}`
}

/** A patch names the line before a place without lines. */
const rangeOf = (start: number, count: number): string =>
  `${count === 0 ? start - 1 : start},${count}`
