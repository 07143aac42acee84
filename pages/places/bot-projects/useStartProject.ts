import { useRef, useState } from "react"
import { MAX_ROOM_POST_LENGTH } from "#shared/service/bots/projects.ts"
import { toast, useIsShown } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { errorCodeOf, troubleReasonOf } from "../../bots/procedures/index.ts"
import {
  newMessageId,
  useProjectsClient,
  useSayNotAdded,
  type NewProject
} from "../../bots/projects/index.ts"
import { PageStore } from "../../service/account-change/index.ts"
import type { useNewProjectDraft } from "./draft/newProjectDraft.ts"
import { toRoomText } from "./sentence/pieces.ts"

type Draft = ReturnType<typeof useNewProjectDraft>

/** How many drafts have become projects. One may do so while another page shows it again. */
export const draftsMade = new PageStore(0)

export type StartState = "ready" | "starting" | "too_long" | "updating" | "failed"

/** Makes projects for the page: one of each draft, however often it is tried. */
export function useStartProject(
  { readDraft, writeDraft, clearNewProjectDraft, settled }: Draft,
  onCreated: (projectId: string) => void
) {
  const t = useTranslations("Bots.new_project")
  const client = useProjectsClient()
  const sayNotAdded = useSayNotAdded()
  const isShown = useIsShown()
  const isUnderWay = useRef(false)
  const [state, setState] = useState<StartState>("ready")

  /** False where it has failed. */
  const start = async (
    input: Pick<NewProject, "text" | "name" | "memberIds">
  ): Promise<boolean> => {
    const { text } = input
    if (text === "" || isUnderWay.current) return true
    if (text.length > MAX_ROOM_POST_LENGTH) {
      setState("too_long")
      return false
    }
    isUnderWay.current = true
    setState("starting")
    try {
      const { pieces, tried } = readDraft()
      const attempt = {
        text,
        projectId: tried?.projectId ?? newMessageId(),
        // With its old id, the service would give back the old words.
        messageId: tried?.text === text ? tried.messageId : newMessageId()
      }
      writeDraft({ pieces, tried: attempt })
      // Whoever kills the app now and tries again means the same project.
      await settled()
      const { projectId, notAdded } = await client.createProject({
        ...input,
        ...attempt,
        isRetry: tried !== null
      })
      letGoOf(text)
      sayNotAdded(notAdded)
      // Whoever has gone on meanwhile stays where they are.
      if (isShown.current) onCreated(projectId)
      else toast.success(t("started"))
      return true
    } catch (error) {
      isUnderWay.current = false
      setState(troubleReasonOf(errorCodeOf(error)) === "updating" ? "updating" : "failed")
      if (!isShown.current) toast.error(t("not_started"))
      return false
    }
  }

  /** By now somebody may have begun another sentence. */
  const letGoOf = (text: string): void => {
    const { pieces } = readDraft()
    if (toRoomText(pieces) !== text) return writeDraft({ pieces, tried: null })
    clearNewProjectDraft()
    return draftsMade.set(draftsMade.get() + 1)
  }
  return { state, start }
}
