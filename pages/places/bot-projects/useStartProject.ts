import { useRef, useState } from "react"
import {
  newMessageId,
  useProjectsClient,
  useSayNotAdded,
  type NewProject
} from "../../bots/projects/index.ts"
import type { useNewProjectDraft } from "./draft/newProjectDraft.ts"

type Draft = ReturnType<typeof useNewProjectDraft>

/** Makes projects for the page: one of each draft, however often it is tried. */
export function useStartProject(
  { readDraft, writeDraft, clearNewProjectDraft, settled }: Draft,
  onCreated: (projectId: string) => void
) {
  const client = useProjectsClient()
  const sayNotAdded = useSayNotAdded()
  const isUnderWay = useRef(false)
  const [state, setState] = useState<"ready" | "starting" | "failed">("ready")

  /** False where it has failed. */
  const start = async (
    input: Pick<NewProject, "text" | "name" | "memberIds">
  ): Promise<boolean> => {
    if (input.text === "" || isUnderWay.current) return true
    isUnderWay.current = true
    setState("starting")
    try {
      const { pieces, tried } = readDraft()
      const attempt = {
        text: input.text,
        projectId: tried?.projectId ?? newMessageId(),
        // With its old id, the service would give back the old words.
        messageId: tried?.text === input.text ? tried.messageId : newMessageId()
      }
      writeDraft({ pieces, tried: attempt })
      // Whoever kills the app now and tries again means the same project.
      await settled()
      const { projectId, notAdded } = await client.createProject({
        ...input,
        ...attempt,
        isRetry: tried !== null
      })
      clearNewProjectDraft()
      sayNotAdded(notAdded)
      // The page goes now. A second press must not begin the next project.
      onCreated(projectId)
      return true
    } catch {
      isUnderWay.current = false
      setState("failed")
      return false
    }
  }
  return { state, start }
}
