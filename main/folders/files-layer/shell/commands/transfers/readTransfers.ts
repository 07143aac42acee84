import type { CommandContext } from "just-bash"
import { posix } from "node:path"
import { describeFileError } from "../describeFileError.ts"
import type { ReadOptions } from "../readOptions.ts"

/** What `cp` and `mv` have in common. */
export const TRANSFER_OPTIONS = {
  force: { type: "boolean", short: "f" },
  "no-clobber": { type: "boolean", short: "n" },
  // Nobody answers, and that is a no.
  interactive: { type: "boolean", short: "i" },
  update: { type: "boolean", short: "u" },
  verbose: { type: "boolean", short: "v" },
  "target-directory": { type: "string", short: "t" },
  "no-target-directory": { type: "boolean", short: "T" }
} as const

/** By names as they were written, for messages. */
export interface Transfer {
  readonly source: string
  readonly target: string
}

/** Where each operand goes. A folder at the end takes them in; a text is what is wrong. */
export async function readTransfers(
  { operands, values }: Pick<ReadOptions<string>, "operands" | "values">,
  { fs, cwd }: CommandContext
): Promise<readonly Transfer[] | string> {
  const named = values.get("target-directory")
  const folder = typeof named === "string" ? named : null
  const sources = folder === null ? operands.slice(0, -1) : operands
  const target = folder ?? operands.at(-1)
  if (target === undefined || (folder !== null && sources.length === 0))
    return "missing file operand"
  const [first] = sources
  if (first === undefined) return `missing destination file operand after '${target}'`

  const isFolder =
    !values.has("no-target-directory") &&
    (await fs.stat(fs.resolvePath(cwd, target)).then(
      ({ isDirectory }) => isDirectory,
      () => false
    ))
  if (isFolder) {
    // "src/." means what the folder holds.
    return sources.map((source) => ({ source, target: posix.join(target, baseNameOf(source)) }))
  }
  return sources.length > 1 || folder !== null
    ? `target '${target}' is not a directory`
    : [{ source: first, target }]
}

function baseNameOf(source: string): string {
  const name = /([^/]*)\/*$/.exec(source)?.[1] ?? ""
  return name === ".." ? "." : name
}

/** Runs one after the other; what fails is told, and the others go on. */
export async function runTransfers(
  name: "cp" | "mv",
  transfers: readonly Transfer[],
  run: (transfer: Transfer) => Promise<string>
) {
  let stdout = ""
  let stderr = ""
  for (const transfer of transfers) {
    try {
      stdout += await run(transfer)
    } catch (error) {
      stderr += `${name}: ${
        error instanceof TransferRefusal
          ? error.message
          : `cannot ${name === "cp" ? "copy" : "move"} '${transfer.source}' to '${transfer.target}': ${describeFileError(error)}`
      }\n`
    }
  }
  return { stdout, stderr, exitCode: stderr === "" ? 0 : 1 }
}

/** The whole message, as the real command words it. */
export class TransferRefusal extends Error {}

/** The entries at both ends. Refuses what a real command refuses before it touches anything. */
export async function checkTransfer(
  { source, target }: Transfer,
  { fs, cwd }: CommandContext,
  { isLinkFollowed }: { readonly isLinkFollowed: boolean }
) {
  const from = fs.resolvePath(cwd, source)
  const to = fs.resolvePath(cwd, target)
  const stat = await (isLinkFollowed ? fs.stat(from) : fs.lstat(from)).catch((error: unknown) => {
    throw new TransferRefusal(`cannot stat '${source}': ${describeFileError(error)}`)
  })
  if (isSamePath(from, to))
    throw new TransferRefusal(`'${source}' and '${target}' are the same file`)
  const present = await fs.stat(to).catch(() => null)
  if (present !== null && stat.isDirectory && !present.isDirectory) {
    throw new TransferRefusal(
      `cannot overwrite non-directory '${target}' with directory '${source}'`
    )
  }
  if (present?.isDirectory === true && !stat.isDirectory) {
    throw new TransferRefusal(
      `cannot overwrite directory '${target}' with non-directory '${source}'`
    )
  }
  return { from, to, stat, present }
}

export function isInside(folder: string, path: string): boolean {
  return posix.join(path, "/").startsWith(posix.join(folder, "/"))
}

function isSamePath(left: string, right: string): boolean {
  return posix.join(left, "/") === posix.join(right, "/")
}
