import type { Principal, PrincipalsHandlers } from "#shared/service/principals.ts"
import { findByName } from "../base/findByName.ts"
import { findOne } from "../base/findOne.ts"
import type { Account } from "../people/Account.ts"
import { groups } from "../people/groups.ts"

const mostFound = 20

/** Those who work where the asking person does. */
export const principals = (account: Account): PrincipalsHandlers => {
  const all = (): readonly Principal[] => [
    ...account.colleagues.map(({ id, name }): Principal => ({ id, name, kind: "user" })),
    ...groups
      .filter(({ organizationId }) => organizationId === account.organization.id)
      .map(({ id, kind, name }) => ({ id, kind, name }))
  ]
  return {
    // Shares know groups and users only: a program counts as a user there.
    get: ({ id, kind }) =>
      findOne(all(), (other) => other.id === id && (other.kind === "group") === (kind === "group")),
    search: (query) => findByName(all(), query).slice(0, mostFound)
  }
}
