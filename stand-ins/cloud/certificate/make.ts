import { mkdirSync, mkdtempSync, renameSync, rmSync, writeFileSync } from "node:fs"
import { dirname } from "node:path"
import { selfSignedCertificate } from "./selfSignedCertificate.ts"

// Makes the folder that is named: with a certificate for the cloud's hosts, and its key.
const [folder = "", ...hosts] = process.argv.slice(2)
mkdirSync(dirname(folder), { recursive: true, mode: 0o700 })
const draft = mkdtempSync(`${folder}-`)
const { key, cert } = selfSignedCertificate(hosts)
writeFileSync(`${draft}/key.pem`, key, { mode: 0o600 })
writeFileSync(`${draft}/cert.pem`, cert)
try {
  renameSync(draft, folder)
} catch {
  // Another start was first, and both use its certificate.
  rmSync(draft, { recursive: true })
}
