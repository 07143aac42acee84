/*
 * Finds a free path for a new entry by trying numbered names below one parent until the rules for
 * new entries accept one.
 */
import type { EditorEntryType } from "../EditorFile.ts"
import type { DirectoryEditorPathContext } from "./pathContext.ts"
import { joinPath } from "./relativePaths.ts"
import { validateNewEntryPath } from "./validateEntryPath.ts"

const MOST_NUMBERS = 999

export interface SuggestedPathInput {
  readonly baseName: string
  readonly entryType: EditorEntryType
  /** Empty at the top. */
  readonly parentPath: string
  readonly pathContext: DirectoryEditorPathContext
}

/** A free path for something new. */
export function getSuggestedEditorPath({
  baseName,
  entryType,
  parentPath,
  pathContext
}: SuggestedPathInput): string {
  // Number 1 is the plain name, so the first name with a number ends in `-2`.
  for (let number = 1; number <= MOST_NUMBERS; number += 1) {
    const path = joinPath(parentPath, getNumberedBaseName(baseName, number))
    if (validateNewEntryPath(entryType, path, pathContext).isValid) return path
  }
  // No number was accepted, as when the parent is a file. The plain path comes back unchecked, so
  // a caller cannot take the result as valid.
  return joinPath(parentPath, baseName)
}

/** `notes.md`, then `notes-2.md`. */
export function getNumberedBaseName(baseName: string, number: number): string {
  if (number === 1) return baseName
  const dot = baseName.lastIndexOf(".")
  // A dot at the very start begins no extension: `.env` becomes `.env-2`, while `a.tar.gz` becomes
  // `a.tar-2.gz`.
  const end = dot > 0 ? dot : baseName.length
  return `${baseName.slice(0, end)}-${number}${baseName.slice(end)}`
}
