/*
 * Builds the dock's menus for a session and wraps the page in them. A hook per menu turns session
 * data into entries, and the list goes to `PanelDockMenus`. `StepTargets` stands inside of that,
 * because steps in the conversation open some of the same menus by their ids. Addresses that the
 * dock wants opened go through the link commands of the modules.
 */
import { useCallback, useMemo, type ReactNode } from "react"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { PanelDockMenus } from "../../panels/dock/index.ts"
import { useModuleLinkCommands, useOpenUriWith } from "../../parts/links/index.ts"
import { useCodeSession } from "../session/index.ts"
import { StepTargets } from "./collections/StepTargets.tsx"
import { useBackgroundProcessMenu } from "./collections/useBackgroundProcessMenu.tsx"
import { useLoopMenu } from "./collections/useLoopMenu.tsx"
import { useSubagentMenu } from "./collections/useSubagentMenu.tsx"
import { useOutputDockMenu } from "./outputs/outputDockMenu.tsx"
import { useAppOutputs } from "./outputs/useAppOutputs.tsx"
import { useOpenOutputItem } from "./outputs/useOpenOutputItem.ts"
import { useSessionOutputRows } from "./outputs/useSessionOutputRows.ts"
import { usePullRequestMenu } from "./pull-requests/usePullRequestMenu.tsx"

interface SessionDockMenusProps {
  readonly projectId: string
  readonly session: CodeSession | undefined
  readonly children: ReactNode
}

/** What a session has at work, and what has come of it. */
export function SessionDockMenus({ projectId, session, children }: SessionDockMenusProps) {
  const { sessionId } = useCodeSession()
  const output = useOutputDockMenu(useSessionOutputRows(), useAppOutputs(), useOpenOutputItem())
  const processes = useBackgroundProcessMenu()
  const subagents = useSubagentMenu(projectId, sessionId)
  const loops = useLoopMenu(session)
  const pullRequests = usePullRequestMenu(projectId, sessionId, session)
  // The array is made anew only when one of its menus has changed. That depends on each hook
  // memoizing what it returns, as those for processes, subagents and loops do.
  const menus = useMemo(
    () => [output, pullRequests, processes, subagents, loops],
    [output, pullRequests, processes, subagents, loops]
  )
  return (
    <PanelDockMenus menus={menus} openAddress={useOpenAddress()}>
      <StepTargets projectId={projectId}>{children}</StepTargets>
    </PanelDockMenus>
  )
}

function useOpenAddress(): (address: string) => void {
  const { openUri } = useOpenUriWith(useModuleLinkCommands(), "new_tab", "toast")
  return useCallback(
    (address) => {
      // `URL.parse` gives null where the constructor would throw. A bare "notes.md" has no base to
      // be read against, so nothing is opened for it.
      const url = URL.parse(address)
      if (url) void openUri(url)
    },
    [openUri]
  )
}
