import type { WorkspaceHandlers } from "#shared/service/workspace.ts"
import type { Account } from "../people/Account.ts"
import { findByName } from "./findByName.ts"

const pageSize = 10

export const workspace = (account: Account): WorkspaceHandlers => ({
  search({ query, cursor: page }) {
    const found = findByName(account.organization.workspaces, query)
    const items = found.slice((page - 1) * pageSize, page * pageSize)
    return page * pageSize < found.length ? { items, nextCursor: page + 1 } : { items }
  }
})
