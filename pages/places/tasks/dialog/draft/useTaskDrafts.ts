import { useState } from "react"
import { useAuthenticatedSession } from "../../../../service/account/index.ts"
import {
  readCreateTaskDraft,
  taskDrafts,
  type CreateTaskDraft,
  type TaskDrafts
} from "./createTaskDraft.ts"

/** Of this person in this workspace. */
export const useTaskDrafts = (): TaskDrafts => taskDrafts(useAuthenticatedSession().session)

/** What was there when the dialog opened, for as long as it is open. */
export function useInitialCreateDraft(shouldReadDraft: boolean): CreateTaskDraft | null {
  const drafts = useTaskDrafts()
  const [draft] = useState(() => (shouldReadDraft ? readCreateTaskDraft(drafts) : null))
  return draft
}
