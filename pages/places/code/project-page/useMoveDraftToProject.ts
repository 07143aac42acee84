/*
 * Gives back a function that adds the composer's message, files and annotations to the new-session
 * draft of another project. The values are read before the composer is emptied, and without a
 * composer nothing happens.
 */
import { emptyContent } from "../../../coding/composer/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import {
  addToDraft,
  composerDrafts,
  getNewSessionDraftName,
  useChatInput
} from "../../../talk/composer/index.ts"

/** What stands in the page's composer goes along to the page of another project. */
export function useMoveDraftToProject(): (projectId: string) => void {
  const store = composerDrafts(useAuthenticatedSession().session)
  const input = useChatInput()
  return (projectId) => {
    const composer = input.current
    if (!composer) return
    const { message, files, annotations } = composer.getValues()
    composer.setValues(emptyContent)
    void addToDraft(store, getNewSessionDraftName(projectId), { message, files, annotations })
  }
}
