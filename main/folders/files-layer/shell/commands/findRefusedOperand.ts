import type { CommandContext } from "just-bash"
import { LOCAL_MOUNT_PATH } from "#shared/desktop/files-layer/MountedRoot.ts"

/** The commands after which an entry has left its place. */
export type RemovingCommandName = "rm" | "rmdir" | "mv"

/**
 * Why a command may not take an entry away, or null. Real ones never take the folder that they are called
 * in, nor the root: with an empty `dir`, `rm -rf "$dir"/.` would leave nothing. The emulator's do.
 */
export function findRefusedOperand(
  name: RemovingCommandName,
  operand: string,
  { fs, cwd }: Pick<CommandContext, "fs" | "cwd">
): string | null {
  const path = fs.resolvePath(cwd, operand)
  const isDots = /(?:^|\/)\.\.?\/*$/.test(operand)
  const isRoot = path === "/" || path.replace(/\/$/, "") === LOCAL_MOUNT_PATH
  if (!isDots && !isRoot) return null
  if (name === "mv") return `cannot move '${operand}': Device or resource busy`
  if (name === "rmdir") return `failed to remove '${operand}': Invalid argument`
  return isDots
    ? `refusing to remove '.' or '..' directory: skipping '${operand}'`
    : `it is dangerous to operate recursively on '${operand}'`
}
