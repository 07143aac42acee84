import { parseDiffFromFile, processFile, type FileDiffMetadata } from "@pierre/diffs"
import { getDiffRuns, type DiffRun } from "../details/getDiffRuns.ts"
import type { FileOperationDisplay } from "../HarnessStep.ts"
import { patchLines, type LineMark } from "./patchLines.ts"

export interface FileChange {
  readonly diff: FileDiffMetadata
  /** It is known where in the file the lines stand. */
  readonly hasLineNumbers: boolean
}

/** What was changed in a file, from its whole text or from the lines that are known. */
export function toFileDiff(operation: FileOperationDisplay): FileChange | null {
  const { fileName: name, originalContent, modifiedContent } = operation
  const isWholeKnown = originalContent !== undefined && modifiedContent !== undefined
  if (isWholeKnown && originalContent !== modifiedContent) {
    const before = originalContent === "" ? null : { name, contents: originalContent }
    return {
      diff: parseDiffFromFile(before, { name, contents: modifiedContent }),
      hasLineNumbers: true
    }
  }
  const { diffBlocks } = operation
  const diff = processFile(`--- file\n+++ file\n${diffBlocks.map(toHunk).join("")}`)
  if (!diff) return null
  const hasLineNumbers = diffBlocks.every(({ oldStartLine }) => oldStartLine !== undefined)
  return { diff: { ...diff, name }, hasLineNumbers }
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
