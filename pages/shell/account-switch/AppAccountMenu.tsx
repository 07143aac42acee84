import { AccountMenu } from "../../account/index.ts"
import { enterContext, switchOrganization, switchWorkspace } from "./switchContext.ts"
import { WorkspaceLinks } from "./WorkspaceLinks.tsx"

/** Who is signed in, and the ways to another place in the service. */
export function AppAccountMenu() {
  return (
    <AccountMenu
      switchOrganization={switchOrganization}
      switchWorkspace={switchWorkspace}
      onContextSwitchSuccess={() => void enterContext()}
      workspaceItems={<WorkspaceLinks />}
    />
  )
}
