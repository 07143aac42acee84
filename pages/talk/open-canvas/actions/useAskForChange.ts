/*
 * Turns a press on an action into a chat message, sent through the composer's ref without touching
 * the draft. The translated request becomes the message and the passage, if there is one, its
 * quote; the other fields come from the composer's defaults. Asking is open only for a canvas with
 * a version above 0 and while no answer is being generated. The menus get their entries from a
 * helper that spreads an action with options into one entry for each, where an option's own icon
 * wins over that of the action.
 */
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations, withoutIsolation } from "../../../base/i18n/index.ts"
import type { CanvasAction } from "../../../documents/canvas-records/index.ts"
import { FORM_DEFAULT_VALUES, useChatInput } from "../../composer/index.ts"
import { useTalkHost } from "../../host/index.ts"

const { files, annotations, reviewComments, workflow, recordedEvents } = FORM_DEFAULT_VALUES

/** What is being written in the composer stays there. */
const nothingElse = {
  files,
  annotations,
  reviewComments,
  workflow,
  recordedEvents,
  transcriptionsMetadata: null
}

type ActionId = NonNullable<CanvasAction["options"]>[number]["id"]

/** Has the assistant change a document, or a passage of it, at a press. */
export function useAskForChange(canva: CanvasRecord | undefined) {
  const t = useTranslations("Chat.canvas.actions")
  const composer = useChatInput()
  const { isGenerating } = useTalkHost()
  return {
    canAsk: canva !== undefined && canva.version > 0 && !isGenerating,
    ask: async (id: ActionId, passage: string | null = null): Promise<void> => {
      // An empty title gets the fallback too, which ?? would let through.
      const title = canva?.title || t("untitled")
      const content = withoutIsolation(
        passage === null ? t(`${id}.request`, { title }) : t(`${id}.passage_request`, { title })
      )
      // With no composer mounted this gives undefined, which counts as not sent and ends in the
      // same toast.
      const isSent = await composer.current?.submitWithOverride({
        ...nothingElse,
        quote: passage,
        message: [{ type: "text", content }]
      })
      if (!isSent) toast.error(t("not_sent"))
    }
  }
}

/** Those with a choice as one for each. */
export const listActions = (actions: readonly CanvasAction[]) =>
  actions.flatMap(({ options, ...action }) =>
    options ? options.map((option) => ({ icon: action.icon, ...option })) : [action]
  )
