import { MAX_NAME_LENGTH } from "#shared/records/connectors/credentialFields.ts"
import { toTitleCase } from "#shared/records/connectors/toTitleCase.ts"
import { slugify, toUniqueSlug } from "#shared/records/connectors/toUniqueSlug.ts"

const attempts = 100
/** "_cred" and eight digits. */
const endingLength = 13

/** Names the credential that a sign-in in the browser is about to bring. */
export function buildDefaultCredential(
  connectorSlug: string,
  displayName: string,
  existingNames: readonly string[] = [],
  pickNumber: () => number = () => Math.floor(Math.random() * 1e8)
): { readonly name: string; readonly title: string } {
  const taken = new Set(existingNames.map((name) => name.toLowerCase()))
  const base = slugify(connectorSlug, "connector").slice(0, MAX_NAME_LENGTH - endingLength)
  for (let attempt = 0; attempt < attempts; attempt++) {
    const name = `${base}_cred${String(pickNumber()).padStart(8, "0")}`
    if (!taken.has(name)) return { name, title: displayName.trim() || toTitleCase(connectorSlug) }
  }
  throw new Error("Failed to mint a unique credential name")
}

/** The name under which the service keeps a credential that people know by its title. */
export const slugifyCredentialName = (
  title: string,
  existingNames: readonly string[] = []
): string => toUniqueSlug(title, "credential", existingNames)
