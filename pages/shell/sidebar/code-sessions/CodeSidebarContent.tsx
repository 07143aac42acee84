/*
 * Chooses what the code sidebar lists: the sessions of one agent when the path names one,
 * otherwise the general lists. Both share one group of hover cards and one set of jumps.
 */
import { SivoHoverCardGroup } from "../../../base/design-system/index.ts"
import { useSessionTreeFoldResets } from "../../../coding/session-lists/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"
import { getAgentScope, useAppNavigationSelector } from "../../../service/navigation/index.ts"
import { SidebarJumps } from "../jumps/SidebarJumps.tsx"
import { useUnreadChats } from "../unread/useUnreadChats.ts"
import { CodeAgentSidebarContent, CodeSidebarEnabledContent } from "./SessionLists.tsx"

/** What stands below the tabs while the code surface is open. */
export function CodeSidebarContent() {
  const { value: isEnabled } = useAppSetting("codeTabEnabled")
  // The name is also the key of the agent's list, so going from one agent to another mounts a new
  // list and carries no state over.
  const agentName = useAppNavigationSelector(({ pathname }) => getAgentScope(pathname))
  useSessionTreeFoldResets()
  useUnreadChats()
  if (!isEnabled) return null
  return (
    <SivoHoverCardGroup>
      <SidebarJumps>
        {agentName === null ? (
          <CodeSidebarEnabledContent />
        ) : (
          <CodeAgentSidebarContent key={agentName} agentName={agentName} />
        )}
      </SidebarJumps>
    </SivoHoverCardGroup>
  )
}
