/*
 * Gives the account menu its ways to switch organization and workspace, and begins anew through
 * enterContext once a switch succeeds.
 */
import { lazy } from "react"
import { AccountMenu } from "../../../service/account/index.ts"
import { enterContext, switchOrganization, switchWorkspace } from "./switchContext.ts"

/**
 * Shared by lazy and prepareWorkspaceItems: a module loads once, so preparing it early spares the
 * wait when the links are drawn.
 */
const loadWorkspaceLinks = () => import("./WorkspaceLinks.tsx")

const WorkspaceLinks = lazy(async () => ({ default: (await loadWorkspaceLinks()).WorkspaceLinks }))

/** Who is signed in, and the ways to another place in the service. */
export function AppAccountMenu() {
  return (
    <AccountMenu
      switchOrganization={switchOrganization}
      switchWorkspace={switchWorkspace}
      onContextSwitchSuccess={() => void enterContext()}
      prepareWorkspaceItems={() => void loadWorkspaceLinks()}
      workspaceItems={<WorkspaceLinks />}
    />
  )
}
