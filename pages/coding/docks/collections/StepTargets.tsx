/*
 * Hands the steps of answers one click handler through a context, together with the set of
 * collections that can be opened. The `kind` of the clicked target decides the way: a collection
 * opens its dock menu, a subagent leads to the route of its own session, and a process goes to
 * `useOpenBackgroundProcess`. Without the provider the context is an empty object, so steps find
 * no handler there.
 */
import { createContext, useMemo, type ReactNode } from "react"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { usePanelActions } from "../../../panels/dock/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../service/navigation/index.ts"
import type { HarnessStepActions, HarnessStepTarget } from "../../../talk/steps/index.ts"
import { useCodeSession, useSessionSubagents } from "../../session/index.ts"
import { useOpenBackgroundProcess } from "../processes/useOpenBackgroundProcess.ts"
import { STEP_COLLECTION_MENU_IDS, useOpenableStepCollections } from "./stepCollections.ts"

/** What steps lead to. Nothing outside of a session's page. */
export const StepActionsContext = createContext<HarnessStepActions>({})

interface StepTargetsProps {
  readonly projectId: string
  readonly children: ReactNode
}

/** Lets the steps of answers open what they tell of: a process, an agent, or all of them. */
export function StepTargets({ projectId, children }: StepTargetsProps) {
  const { sessionId, state } = useCodeSession()
  const subagents = useSessionSubagents(sessionId)
  const openableCollections = useOpenableStepCollections()
  const { openPanelCollection } = usePanelActions()
  const openProcess = useOpenBackgroundProcess()
  const { push } = useAppNavigationActions()
  const open = useSivoStableCallback((target: HarnessStepTarget) => {
    if (target.kind === "collection") {
      openPanelCollection(STEP_COLLECTION_MENU_IDS[target.collection])
    } else if (target.kind === "subagent") {
      const { subagentId } = target
      // A step may name an agent by either of two ids, but the route gets the `id` of the row.
      // With { id: "a", externalSessionId: "x" }, both "a" and "x" lead to "a". An id that no row
      // has is used as it is.
      const subagent = subagents.find(
        ({ id, externalSessionId }) => id === subagentId || externalSessionId === subagentId
      )
      push(codeRoutes.session({ projectId, sessionId: subagent?.id ?? subagentId }))
    } else {
      const { processId } = target
      const known = state?.backgroundProcesses.find((process) => process.processId === processId)
      // If the state is null or doesn't hold the process, a record with only the id and an empty
      // command is passed on, so the click isn't lost.
      openProcess(known ?? { processId, command: "" })
    }
  })
  const actions = useMemo(
    () => ({ onStepTargetClick: open, openableCollections }),
    [open, openableCollections]
  )
  return <StepActionsContext value={actions}>{children}</StepActionsContext>
}
