import { useEffect, useMemo } from "react"
import { toast, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useChatInput } from "../../../talk/composer/index.ts"
import type { SessionActions } from "../../session/index.ts"
import { emptyContent } from "../set-aside/useEditedWords.ts"
import { QueuedMessageEditing } from "./QueuedMessageEditing.ts"

/** Changing the waiting messages of one session, for as long as its composer is there. */
export function useQueuedMessageEditing(
  sessionId: string,
  actions: SessionActions
): QueuedMessageEditing {
  const t = useTranslations("Code.composer.queue")
  const input = useChatInput()
  const onFailure = useSivoStableCallback((failure: "edit" | "lost", error: unknown) => {
    console.warn("A waiting message could not be changed", { failure, error })
    if (failure === "lost") toast.info(t("edit_lost"))
    else toast.error(t("edit_failed"))
  })
  const editing = useMemo(
    () =>
      new QueuedMessageEditing({
        sessionId,
        actions,
        onFailure,
        clearComposer: () => input.current?.setValues(emptyContent),
        focusComposer: () => input.current?.focus("end")
      }),
    [sessionId, actions, onFailure, input]
  )
  useEffect(() => editing.leave, [editing])
  return editing
}
