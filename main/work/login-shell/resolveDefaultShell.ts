import { userInfo } from "node:os"

/** The account's login shell, by name or path. */
export function resolveDefaultShell({
  platform = process.platform,
  env = process.env,
  readLoginShell = () => userInfo().shell
}: {
  readonly platform?: NodeJS.Platform
  readonly env?: NodeJS.ProcessEnv
  readonly readLoginShell?: () => string | null
} = {}): string {
  // Windows accounts have none. This one is part of every Windows.
  if (platform === "win32") return "powershell.exe"
  return orNull(readLoginShell) || env["SHELL"] || (platform === "darwin" ? "/bin/zsh" : "/bin/sh")
}

/** Some accounts, such as a container's, have no record. */
function orNull(read: () => string | null): string | null {
  try {
    return read()
  } catch {
    return null
  }
}
