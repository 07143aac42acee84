/*
 * Ties the collections that steps can name to the ids of the dock's menus, and tells which of
 * these menus have items. The menu hooks take their `id` from the same record, so both sides agree
 * even where key and id differ, as with `background_processes` and "background-processes".
 */
import { useMemo } from "react"
import { usePanelCollectionHasItems } from "../../../panels/dock/index.ts"
import type { StepCollection } from "../../../talk/steps/index.ts"

/** The dock's menus for what steps of a session lead to. */
export const STEP_COLLECTION_MENU_IDS: Readonly<Record<StepCollection, string>> = {
  subagents: "subagents",
  background_processes: "background-processes",
  loops: "loops"
}

/** Those in which there is something to see. */
export function useOpenableStepCollections(): ReadonlySet<StepCollection> {
  const hasSubagents = usePanelCollectionHasItems(STEP_COLLECTION_MENU_IDS.subagents)
  const hasProcesses = usePanelCollectionHasItems(STEP_COLLECTION_MENU_IDS.background_processes)
  const hasLoops = usePanelCollectionHasItems(STEP_COLLECTION_MENU_IDS.loops)
  // Keeps the same set until one of the answers changes, since `StepTargets` has it as a
  // dependency of its context value.
  return useMemo(
    () =>
      new Set<StepCollection>([
        ...(hasSubagents ? ["subagents" as const] : []),
        ...(hasProcesses ? ["background_processes" as const] : []),
        ...(hasLoops ? ["loops" as const] : [])
      ]),
    [hasSubagents, hasProcesses, hasLoops]
  )
}
