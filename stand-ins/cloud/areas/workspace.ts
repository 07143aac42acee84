/*
 * Searches the organization's workspaces page by page, and reads or changes the open workspace's
 * settings for its administrators.
 */
import { TRPCError } from "@trpc/server"
import type { WorkspaceHandlers, WorkspaceSettings } from "#shared/service/workspace.ts"
import type { CloudData } from "../base/CloudData.ts"
import { findByName } from "../base/findByName.ts"
import type { Account } from "../people/Account.ts"

const pageSize = 10

export const workspace = (account: Account): WorkspaceHandlers => ({
  search({ query, cursor: page }) {
    const found = findByName(account.organization.workspaces, query)
    // Pages count from 1. With 23 found, page 2 holds indexes 10 to 19 and names 3 as next, since
    // 20 < 23; page 3 holds the last three and names none.
    const items = found.slice((page - 1) * pageSize, page * pageSize)
    return page * pageSize < found.length ? { items, nextCursor: page + 1 } : { items }
  },
  settings: ({ workspaceId }) => readSettings(administered(account, workspaceId)),
  changeSettings({ workspaceId, settings }) {
    const data = administered(account, workspaceId)
    // Settings that the change leaves out keep their stored or default value.
    data.write("settings", { ...readSettings(data), ...settings })
  }
})

const readSettings = (data: CloudData): WorkspaceSettings =>
  data.read("settings", { otel_instrumentation_enabled: false })

/** What is kept for everybody in the open workspace, for those who administer it. */
function administered({ person, organization, workspace, shared }: Account, id: string): CloudData {
  // The role counts per organization, and only the open workspace's id passes.
  const isAdmin = person.roles[organization.id] === "admin"
  if (!isAdmin || id !== workspace.id) throw new TRPCError({ code: "FORBIDDEN" })
  return shared
}
