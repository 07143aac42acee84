/*
 * Tells whether a shell is one of four fixed paths on macOS. The checks that need no disk come
 * first, so only a shell with one of the four names, but another path, is resolved.
 */
import { resolveTerminalShell } from "./resolveTerminalShell.ts"
import { shellExecutableName } from "./shellExecutableName.ts"

const MACOS_LEGACY_POSIX_SHELL_PATHS: ReadonlySet<string> = new Set([
  "/bin/bash",
  "/bin/dash",
  "/bin/ksh",
  "/bin/sh"
])
const MACOS_LEGACY_POSIX_SHELL_NAMES: ReadonlySet<string> = new Set(["bash", "dash", "ksh", "sh"])

/** Macs have shells of 2007, which know no bracketed paste. */
export async function isMacOsLegacyPosixShell(
  shell: string,
  platform: NodeJS.Platform = process.platform
): Promise<boolean> {
  if (platform !== "darwin") return false
  if (MACOS_LEGACY_POSIX_SHELL_PATHS.has(shell)) return true
  if (!MACOS_LEGACY_POSIX_SHELL_NAMES.has(shellExecutableName(shell))) return false
  // A bare "bash" may lead to "/bin/bash" or to one installed elsewhere; only the first is legacy.
  const resolution = await resolveTerminalShell(shell)
  return resolution.type === "found" && MACOS_LEGACY_POSIX_SHELL_PATHS.has(resolution.path)
}
