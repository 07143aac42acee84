import { useEffect, useReducer, type Dispatch } from "react"
import { useAccountStorage, type AccountStorage, readStoredJson } from "../../projects/index.ts"
import {
  emptyDialog,
  ProjectDialogStateSchema,
  reduceProjectDialog,
  type ProjectDialogAction,
  type ProjectDialogState
} from "./projectDialogState.ts"

const STORAGE_KEY = "code dialog new-project"

/** What is entered for a new project. The end of the app does not take it, only closing the dialog does. */
export function useKeptDialogState(): readonly [ProjectDialogState, Dispatch<ProjectDialogAction>] {
  const { storage } = useAccountStorage()
  const [state, dispatch] = useReducer(
    reduceProjectDialog,
    null,
    () => readStoredJson(storage, STORAGE_KEY, ProjectDialogStateSchema) ?? emptyDialog
  )
  useEffect(() => {
    if (state !== emptyDialog) void keepDialogState(storage, state)
  }, [state, storage])
  return [state, dispatch]
}

export const keepDialogState = (
  storage: AccountStorage,
  state: ProjectDialogState
): Promise<void> => storage.setItem(STORAGE_KEY, JSON.stringify(state))

export const forgetDialogState = (storage: AccountStorage): Promise<void> =>
  storage.removeItem(STORAGE_KEY)
