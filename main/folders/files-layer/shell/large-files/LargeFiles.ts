import type { CommandContext } from "just-bash"
import { isLocalMountPath } from "../../../mount-paths/index.ts"
import type { LayerFileSystem } from "../../pending/createCopyOnWriteLayer.ts"
import { FOLDER_SHELL_LIMITS } from "../folderShellLimits.ts"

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
