import { posix } from "node:path"
import { appendToStderr, type CommandResult } from "./CommandResult.ts"

/** One note nearly always explains the others. */
const MAX_FOLDER_NOTES = 3
const MISSING_LINE = /No such file or directory|cannot open redirect target/

/** What went wrong on disk during a call. */
export interface FolderFailures<Failure extends { readonly path: string }> {
  /** All failures so far, in their order. They are handed over once. */
  readonly take: () => readonly Failure[]
  /** Words for the assistant, when there is more to say than the system's own. */
  readonly explain: (failure: Failure) => Promise<string | null | undefined>
}

/** A command says only "No such file or directory". The files often know more, such as a drive that is away. */
export async function withFolderNotes<Failure extends { readonly path: string }>(
  result: CommandResult,
  folderFailures: FolderFailures<Failure>
): Promise<CommandResult> {
  const missingLines = `${result.stdout}\n${result.stderr}`
    .split("\n")
    .filter((line) => MISSING_LINE.test(line))
  const named = findNamedFailures(folderFailures.take(), missingLines)
  const notes = await Promise.all(named.map((failure) => folderFailures.explain(failure)))
  return appendToStderr(
    result,
    notes.flatMap((note) => note ?? [])
  )
}

function findNamedFailures<Failure extends { readonly path: string }>(
  failures: readonly Failure[],
  missingLines: readonly string[]
): readonly Failure[] {
  const named: Failure[] = []
  if (missingLines.length === 0) return named
  for (const failure of failures) {
    if (named.length === MAX_FOLDER_NOTES) break
    const name = posix.basename(failure.path)
    if (missingLines.some((line) => line.includes(name))) named.push(failure)
  }
  return named
}
