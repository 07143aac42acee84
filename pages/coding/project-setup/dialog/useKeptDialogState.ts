import { useEffect, useReducer, type Dispatch } from "react"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { kept } from "../../../service/kept/index.ts"
import {
  emptyDialog,
  ProjectDialogStateSchema,
  reduceProjectDialog,
  type ProjectDialogAction,
  type ProjectDialogState
} from "./projectDialogState.ts"

export const newProjects = kept("new projects", ProjectDialogStateSchema, { limit: 1 })

/** There is one at a time. */
export const NEW_PROJECT = "new-project"

/** What is entered for a new project. The end of the app does not take it, only closing the dialog does. */
export function useKeptDialogState(): readonly [ProjectDialogState, Dispatch<ProjectDialogAction>] {
  const entries = newProjects(useAuthenticatedSession().session)
  const [state, dispatch] = useReducer(
    reduceProjectDialog,
    null,
    () => entries.read(NEW_PROJECT) ?? emptyDialog
  )
  useEffect(() => {
    if (state !== emptyDialog) entries.write(NEW_PROJECT, state)
  }, [state, entries])
  return [state, dispatch]
}
