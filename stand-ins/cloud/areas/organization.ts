/*
 * Lists the organizations of an account page by page, and searches the colleagues of its person.
 */
import type { OrganizationHandlers } from "#shared/service/organization.ts"
import { findByName } from "../base/findByName.ts"
import type { Account } from "../people/Account.ts"

export const organization = (account: Account): OrganizationHandlers => ({
  all({ cursor: page, pageSize, query }) {
    const { roles } = account.person
    const found = findByName(account.organizations, query)
    // Pages count from 1: page 2 of size 10 takes the entries from index 10 up to 19. `total`
    // counts what was found before the cut.
    const items = found
      .slice((page - 1) * pageSize, page * pageSize)
      .map(({ id, name, customerId, customDomain }) => ({
        id,
        name,
        customerId,
        customDomain,
        role: roles[id]!
      }))
    return { items, page, pageSize, total: found.length }
  },
  // Everybody of an organization works in all of its workspaces.
  searchMembers({ search, limit }) {
    const people = account.colleagues.map(({ id, name, email }) => ({ uuid: id, name, email }))
    // A set of the same objects, so whoever matches by name and by email appears once, with name
    // matches first.
    const found = new Set([
      ...findByName(people, search),
      ...people.filter(({ email }) => email.includes(search.trim().toLowerCase()))
    ])
    return { members: [...found].slice(0, limit) }
  }
})
