/*
 * Tells whether a shell is one of the four that macOS keeps in /bin, asking for the full path only
 * when the name fits.
 */
import { resolveTerminalShell } from "./resolveTerminalShell.ts"
import { shellExecutableName } from "./shellExecutableName.ts"

const MACOS_LEGACY_POSIX_SHELL_PATHS = ["/bin/bash", "/bin/dash", "/bin/ksh", "/bin/sh"]
const MACOS_LEGACY_POSIX_SHELL_NAMES = ["bash", "dash", "ksh", "sh"]

/** Macs have shells of 2007, which know no bracketed paste. */
export async function isMacOsLegacyPosixShell(
  shell: string,
  platform: NodeJS.Platform = process.platform
): Promise<boolean> {
  if (platform !== "darwin") return false
  if (MACOS_LEGACY_POSIX_SHELL_PATHS.includes(shell)) return true
  if (!MACOS_LEGACY_POSIX_SHELL_NAMES.includes(shellExecutableName(shell))) return false
  // A plain "bash" counts if it is found as /bin/bash, but not if it is found in another folder.
  const resolution = await resolveTerminalShell(shell)
  return (
    resolution.type === "found" && MACOS_LEGACY_POSIX_SHELL_PATHS.includes(resolution.path)
  )
}
