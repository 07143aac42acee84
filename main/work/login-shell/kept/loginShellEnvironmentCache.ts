import { join } from "node:path"
import type { App } from "#desktop-shell"

/** A file that only this user's app can read. */
export interface LoginShellEnvironmentCache {
  readonly path: string
  readonly seal: (plaintext: string) => Promise<Uint8Array>
  readonly open: (sealed: Uint8Array) => Promise<string>
}

export function loginShellEnvironmentCache({
  paths,
  secrets
}: Pick<App, "paths" | "secrets">): LoginShellEnvironmentCache {
  // The key is on its way before somebody needs it. Without a keychain, the others say so.
  void secrets.isAvailable()
  return {
    path: join(paths.userData, "login-shell-environment.sealed"),
    seal: (plaintext) => secrets.seal(plaintext),
    open: (sealed) => secrets.open(sealed)
  }
}
