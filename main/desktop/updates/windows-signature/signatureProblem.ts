import { win32 } from "node:path"
import { parseDistinguishedName } from "./parseDistinguishedName.ts"
import type { Signature } from "./readSignature.ts"

const VALID_STATUS = "Valid"
const CATALOG_SIGNATURE_TYPE = "Catalog"

/** Why an installer must not run, or null when it may. */
export function signatureProblem(
  { Status, SignatureType, Path, Subject }: Signature,
  updateFile: string,
  publisherNames: readonly string[]
): string | null {
  if (Status !== VALID_STATUS) return `the signature is not valid (status ${Status})`
  if (SignatureType === CATALOG_SIGNATURE_TYPE) {
    return "Windows reports a catalog signature, not one embedded in the installer"
  }
  if (Path === null || comparablePath(Path) !== comparablePath(updateFile)) {
    return "Windows verified another file than the installer"
  }
  if (Subject === null || !matchesPublisher(Subject, publisherNames)) {
    return `the installer is signed by ${Subject ?? "no one"}, not ${publisherNames.join(" | ")}`
  }
  return null
}

/** A publisher is a plain name, which must be the signer's, or some attributes that the signer has. */
export function matchesPublisher(subject: string, publisherNames: readonly string[]): boolean {
  const signer = parseDistinguishedName(subject)
  return publisherNames.some((name) => {
    const expected = parseDistinguishedName(name)
    return expected.size === 0
      ? signer.get("CN") === name
      : [...expected].every(([attribute, value]) => signer.get(attribute) === value)
  })
}

/** Windows takes both slashes and any case, and some programs name the kind of path in front. */
function comparablePath(path: string): string {
  const plain = win32
    .normalize(path)
    .replace(/^\\\\[?.]\\UNC\\/i, "\\\\")
    .replace(/^\\\\[?.]\\/, "")
  return plain.toLowerCase()
}
