import { createHash } from "node:crypto"
import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import { runtimeConfig } from "../server/RuntimeConfig.ts"

/**
 * Names a folder, and tells nobody who it is. Another service has other people of the same id, but an
 * organization's own address leads to the same service.
 */
export function accountKey({ organizationId, userId }: AccountIdentity): string {
  const { origin } = new URL(runtimeConfig.home.wendleURL)
  const account = JSON.stringify([origin, organizationId, userId])
  return createHash("sha256").update(account).digest("hex").slice(0, 32)
}
