import { mkdirSync, mkdtempSync, renameSync, rmSync, writeFileSync } from "node:fs"
import { dirname } from "node:path"
import { selfSignedCertificate } from "./selfSignedCertificate.ts"

// Makes the folder that is named: with the certificate of the cloud's host, and its key.
const [folder = "", host = ""] = process.argv.slice(2)
mkdirSync(dirname(folder), { recursive: true, mode: 0o700 })
const draft = mkdtempSync(`${folder}-`)
const { key, cert } = selfSignedCertificate(host)
writeFileSync(`${draft}/key.pem`, key, { mode: 0o600 })
writeFileSync(`${draft}/cert.pem`, cert)
try {
  renameSync(draft, folder)
} catch {
  // Another start was first, and both use its certificate.
  rmSync(draft, { recursive: true })
}
