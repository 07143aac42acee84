import { posix } from "node:path"
import { LOCAL_MOUNT_PATH } from "#shared/desktop/files-layer/MountedRoot.ts"
import type { ReadScopeRefusal } from "../../../folder-rules/index.ts"
import { appendToStderr } from "./CommandResult.ts"

/** What the emulator writes for a path that looks like one of its host's. */
const HIDDEN_PATH = "<path>"
const MOUNT_ROOT_IN_LINE = new RegExp(`${LOCAL_MOUNT_PATH}/?(?=$|[\\s'":)])`)

type Refusal = Pick<ReadScopeRefusal, "path" | "command" | "askedAs" | "reason">

/**
 * Some commands print failures among their results, where a pipe would take a refused file for a found
 * one. Lines about refused files go where failures belong.
 */
export function moveRefusedFailuresToStderr<
  Result extends { readonly stdout: string; readonly stderr: string }
>(result: Result, refusals: readonly Refusal[]): Result {
  if (refusals.length === 0 || result.stdout === "") return result
  const refusedNames = groupByName(refusals)
  const isRootRefused = refusals.some(({ path }) => path === LOCAL_MOUNT_PATH)
  const namesRefusal = (line: string) =>
    line.split(/[/'"():]/).some((part) => refusedNames.has(part.trim())) ||
    (line.includes(HIDDEN_PATH) &&
      refusals.some(
        ({ command, reason }) => line.startsWith(`${command}: `) && line.includes(reason)
      )) ||
    (isRootRefused && MOUNT_ROOT_IN_LINE.test(line))

  const kept: string[] = []
  const moved: string[] = []
  for (const line of result.stdout.split("\n")) (namesRefusal(line) ? moved : kept).push(line)
  return appendToStderr({ ...result, stdout: kept.join("\n") }, moved)
}

function groupByName(refusals: readonly Refusal[]): ReadonlySet<string> {
  const paths = refusals.flatMap(({ path, askedAs }) => [path, ...askedAs])
  const names = paths
    .filter((path) => path !== LOCAL_MOUNT_PATH)
    .map((path) => posix.basename(path))
  // The working folder's "." stands in every second line.
  return new Set(names.filter((name) => !/^\.*$/.test(name)))
}
