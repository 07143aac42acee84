import { posix } from "node:path"
import { isLocalMountPath } from "../../mount-paths/index.ts"

/** What one shell call can bring along from the service. */
export const COPY_LIMITS = {
  maxFiles: 1000,
  maxDirectories: 1000,
  maxFileBytes: 100_000_000,
  maxTotalBytes: 200_000_000
} as const

/** A file of the service's own machine, which a shell call copies into the user's folders. */
export function isCopiedFilePath(path: string): boolean {
  return (
    path.startsWith("/") &&
    !path.includes("\0") &&
    !isLocalMountPath(path) &&
    // No "..", no "." and no name that is empty: also not the one after a slash at the end.
    path !== "/" &&
    !path.endsWith("/") &&
    posix.normalize(path) === path
  )
}
