/*
 * Lists, renews and deletes the API keys of one account. Each change reads the list from the
 * account's own data, builds a new one and writes it back whole.
 */
import { TRPCError } from "@trpc/server"
import { randomBytes } from "node:crypto"
import type { ApiKey, ApiKeyHandlers } from "#shared/service/apiKey.ts"
import type { Account } from "../people/Account.ts"

const firstKeys: readonly ApiKey[] = [
  { id: "key-laptop", name: "Laptop", ending: "x7Qa", createdAt: new Date("2026-03-02") },
  { id: "key-build", name: "Nightly build", ending: "m2Ze", createdAt: new Date("2026-09-18") }
]

export const apiKey = ({ own }: Account): ApiKeyHandlers => {
  const all = () => own.read("apiKeys", firstKeys)
  // Gives the list without one key, and doubles as the check that the key exists: if two keys stay
  // two after filtering, the id was unknown and NOT_FOUND is thrown before anything is written.
  const others = (id: string) => {
    const rest = all().filter((key) => key.id !== id)
    if (rest.length === all().length) throw new TRPCError({ code: "NOT_FOUND" })
    return rest
  }
  return {
    listApiKeys: all,
    rotate(id) {
      // Must come first: it throws for an unknown id, which is why the find below may assume a
      // result.
      const rest = others(id)
      const secret = `oska_${randomBytes(24).toString("base64url")}`
      const rotated = all().find((key) => key.id === id)!
      // Id and name stay, while ending and date are new. The whole secret goes back to the caller
      // just this once; the list keeps its last four characters. The renewed key moves to the end.
      const changed = { ...rotated, ending: secret.slice(-4), createdAt: new Date() }
      own.write("apiKeys", [...rest, changed])
      return { secret }
    },
    delete: (id) => own.write("apiKeys", others(id))
  }
}
