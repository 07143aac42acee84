import { LOCAL_MOUNT_PATH } from "#shared/desktop/files-layer/MountedRoot.ts"
import { isLocalMountPath, toMountPath } from "../../mount-paths/index.ts"

export type RewriteErrorPaths = (message: string) => string

/** No path of the disk reaches the assistant: it gets the ones that it knows. */
export function createErrorPathRewrite(diskRoots: readonly string[]): RewriteErrorPaths {
  const pattern = createErrorPathPattern(diskRoots)
  return (message) =>
    message.replace(pattern, (_match, quote: string | undefined, quotedPath: string | undefined) =>
      quotedPath === undefined ? `${quote ?? ""}${LOCAL_MOUNT_PATH}` : `'${toToldPath(quotedPath)}'`
    )
}

/** A disk's root with the quote before it, or a whole path between quotes. */
function createErrorPathPattern(diskRoots: readonly string[]): RegExp {
  const roots = [...new Set(diskRoots)]
    .filter((root) => root !== "/")
    .toSorted((left, right) => right.length - left.length)
    .map(escapePattern)
  const quotedPath = "'(/[^']*)'"
  if (roots.length === 0) return new RegExp(`()${quotedPath}`, "g")
  // "/home/ann" is no part of "/home/anna", nor of "/home/ann.old".
  const root = String.raw`(?<![\p{L}\p{N}_.-])(?:${roots.join("|")})(?![\p{L}\p{N}_-]|\.[\p{L}\p{N}])`
  return new RegExp(`('?)${root}|${quotedPath}`, "gu")
}

function escapePattern(text: string): string {
  return text.replace(/[\\^$.*+?()[\]{}|/]/g, String.raw`\$&`)
}

function toToldPath(path: string): string {
  return isLocalMountPath(path) ? path : toMountPath(path)
}

/** The same where whole drives are mounted. */
export function rewriteWindowsErrorPaths(message: string): string {
  return message
    .replaceAll(
      /([a-z]):[\\/]([^'\n]*)/gi,
      (_match, drive: string, way: string) =>
        `${LOCAL_MOUNT_PATH}/${drive.toUpperCase()}/${way.replaceAll("\\", "/")}`
    )
    .replaceAll(/'(\/[^']*)'/g, (_match, path: string) => `'${toToldPath(path)}'`)
}
