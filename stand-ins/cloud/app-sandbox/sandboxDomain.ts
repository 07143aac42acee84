import { createHash } from "node:crypto"
import type { Account } from "../people/Account.ts"

/** What an app stores in the browser is neither for another app nor for the next person. */
export const sandboxDomain = ({ person }: Pick<Account, "person">, integrationId: string): string =>
  createHash("sha256").update(`${person.id} ${integrationId}`).digest("hex").slice(0, 32)
