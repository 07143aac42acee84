import { X509Certificate } from "node:crypto"
import { readFileSync } from "node:fs"
import type { PrivateHost } from "#desktop-shell"

/**
 * Where servers are whose names alone do not lead there: at `OSKA_SERVICE_ADDRESS`, with a certificate
 * for which the one in the file `OSKA_SERVICE_AUTHORITY` vouches. That one names them. Servers that
 * answer only whom they know get the certificate in the file `OSKA_SERVICE_IDENTITY`.
 */
export function findServiceHost(env: NodeJS.ProcessEnv): readonly PrivateHost[] {
  const {
    OSKA_SERVICE_ADDRESS: address,
    OSKA_SERVICE_AUTHORITY: authorityFile,
    OSKA_SERVICE_IDENTITY: identityFile
  } = env
  if (!address || !authorityFile) return []
  const authority = readFileSync(authorityFile, "utf8")
  const identity = identityFile ? { identity: readFileSync(identityFile, "utf8") } : {}
  const names = new X509Certificate(authority).subjectAltName ?? ""
  return Array.from(names.matchAll(/DNS:([^,\s]+)/g), ([, name = ""]) => ({
    name,
    address,
    authority,
    ...identity
  }))
}
