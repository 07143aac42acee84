/*
 * Remembers when each introduction was shown, in one record that is read and written back whole.
 */
import type { UserMetadata, UserMetadataHandlers } from "#shared/service/userMetadata.ts"
import type { Account } from "../people/Account.ts"

const name = "user.metadata"
const initial: UserMetadata = { introductions: {} }

export const userMetadata = ({ own }: Account): UserMetadataHandlers => ({
  get: () => own.read(name, initial),
  markShown({ domain, property }) {
    const metadata = own.read(name, initial)
    // A domain without marks spreads as nothing, so its first mark starts it.
    const marks = { ...metadata[domain], [property]: new Date().toISOString() }
    own.write(name, { ...metadata, [domain]: marks })
    return own.read(name, initial)
  }
})
