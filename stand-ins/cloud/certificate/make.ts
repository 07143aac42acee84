import { mkdirSync, mkdtempSync, renameSync, rmSync, writeFileSync } from "node:fs"
import { dirname } from "node:path"
import { selfSignedCertificate } from "./selfSignedCertificate.ts"

// Makes the folder that is named: with a certificate for the cloud's hosts and its key, and with what
// an app proves itself with. Only this user can read the keys.
const [folder = "", ...hosts] = process.argv.slice(2)
mkdirSync(dirname(folder), { recursive: true, mode: 0o700 })
const draft = mkdtempSync(`${folder}-`)
const { key, cert } = selfSignedCertificate(hosts)
writeFileSync(`${draft}/key.pem`, key, { mode: 0o600 })
writeFileSync(`${draft}/cert.pem`, cert)
const guest = selfSignedCertificate(["app"])
writeFileSync(`${draft}/guest-key.pem`, guest.key + guest.cert, { mode: 0o600 })
writeFileSync(`${draft}/guest.pem`, guest.cert)
try {
  renameSync(draft, folder)
} catch {
  // Another start was first, and both use its certificate.
  rmSync(draft, { recursive: true })
}
