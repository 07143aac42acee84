import { createContext, useContext, useMemo } from "react"
import { usePanelActions } from "../../../panels/dock/index.ts"
import { tabInputOf, type ProjectTarget } from "./projectTargets.ts"

/** True once its tab is open. */
export type OpenProjectPanel = (target: ProjectTarget) => boolean

export function useOpenProjectPanel(): OpenProjectPanel {
  const { openTab } = usePanelActions()
  return useMemo(() => (target) => openTab(tabInputOf(target)), [openTab])
}

/** The first post of the thread that stands beside the room. */
export const ShownThreadContext = createContext<string | null>(null)
export const useShownThreadId = (): string | null => useContext(ShownThreadContext)
