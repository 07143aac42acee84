import { useEffect, useEffectEvent } from "react"
import { useSelectedProjectId } from "../../../coding/projects/index.ts"
import { onNewChatStarted } from "../../../parts/chat-lists/index.ts"

/** Whoever asks for a new session while a project is shown wants it to be there. */
export function useNewSessionStartsInProject(projectId: string | undefined): void {
  const { selectProject } = useSelectedProjectId()
  const select = useEffectEvent(selectProject)
  useEffect(
    () => (projectId === undefined ? undefined : onNewChatStarted(() => select(projectId))),
    [projectId]
  )
}
