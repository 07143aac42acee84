import type { CommandContext } from "just-bash"
import { isLocalMountPath } from "../../../mount-paths/index.ts"
import { FOLDER_SHELL_LIMITS } from "../../limits/folderShellLimits.ts"
import type { LayerFileSystem } from "../../pending/createCopyOnWriteLayer.ts"
import { describeFileError } from "../commands/describeFileError.ts"

export interface NamedFile {
  /** As the command has named it. */
  readonly operand: string
  readonly path: string
  readonly size: number
}

export type ReadPart = LayerFileSystem["readPart"]

/** Those among a command's operands that it could not read as a whole. */
export async function findLargeFiles(
  operands: readonly string[],
  { fs, cwd }: CommandContext
): Promise<readonly NamedFile[]> {
  const large: NamedFile[] = []
  for (const operand of operands) {
    const path = fs.resolvePath(cwd, operand)
    if (operand === "-" || !isLocalMountPath(path)) continue
    const stat = await fs.stat(path).catch(() => null)
    if (stat?.isFile === true && stat.size > FOLDER_SHELL_LIMITS.maxFileReadBytes) {
      large.push({ operand, path, size: stat.size })
    }
  }
  return large
}

/** Runs on one file after the other. Gives what the command says of those that it can't read. */
export async function forEachFile(
  name: string,
  operands: readonly string[],
  { fs, cwd }: CommandContext,
  run: (file: NamedFile) => Promise<void>
): Promise<string> {
  let stderr = ""
  for (const operand of operands) {
    try {
      const path = fs.resolvePath(cwd, operand)
      const { size, isDirectory } = await fs.stat(path)
      if (isDirectory) throw new Error("Is a directory")
      await run({ operand, path, size })
    } catch (error) {
      stderr += `${name}: ${operand}: ${describeFileError(error)}\n`
    }
  }
  return stderr
}

const PIECE_BYTES = 2 * 1024 * 1024

/** All bytes of a file, cut anywhere. */
export async function* readPieces(
  { path, size }: NamedFile,
  readPart: ReadPart
): AsyncGenerator<Uint8Array> {
  for (let start = 0; start < size; start += PIECE_BYTES) {
    yield await readPart(path, { start, end: start + PIECE_BYTES })
  }
}
