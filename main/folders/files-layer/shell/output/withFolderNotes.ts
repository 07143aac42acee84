import { posix } from "node:path"
import type { FolderFailure, FolderFailures } from "../../calls/createFolderFailures.ts"
import { appendToStderr, type CommandResult } from "./CommandResult.ts"

/** One note nearly always explains the others. */
const MAX_FOLDER_NOTES = 3
const MISSING_LINE = /No such file or directory|cannot open redirect target/

/** A command says only "No such file or directory". The files often know more, such as a drive that is away. */
export function withFolderNotes(
  result: CommandResult,
  folderFailures: Pick<FolderFailures, "take" | "explain">
): CommandResult {
  const missingLines = `${result.stdout}\n${result.stderr}`
    .split("\n")
    .filter((line) => MISSING_LINE.test(line))
  const named = findNamedFailures(folderFailures.take(), missingLines)
  return appendToStderr(
    result,
    named.flatMap((failure) => folderFailures.explain(failure) ?? [])
  )
}

function findNamedFailures(
  failures: readonly FolderFailure[],
  missingLines: readonly string[]
): readonly FolderFailure[] {
  const named: FolderFailure[] = []
  if (missingLines.length === 0) return named
  for (const failure of failures) {
    if (named.length === MAX_FOLDER_NOTES) break
    const name = posix.basename(failure.path)
    if (missingLines.some((line) => line.includes(name))) named.push(failure)
  }
  return named
}
