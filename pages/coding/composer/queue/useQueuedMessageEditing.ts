/*
 * Keeps one editing object per session outside React, so that an edit outlives the component that
 * began it. The hook finds or creates the object during render and gives it the current callbacks
 * after each commit. An account change leaves all edits and empties the map.
 */
import { useLayoutEffect } from "react"
import { toast, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"
import { useChatInput } from "../../../talk/composer/index.ts"
import type { CodeSessionActions } from "../../session/index.ts"
import { emptyContent } from "../set-aside/useEditedWords.ts"
import { QueuedMessageEditing, type QueuedEditOptions } from "./QueuedMessageEditing.ts"

const editings = new Map<string, QueuedMessageEditing>()

keepForAccount({
  reset() {
    for (const editing of editings.values()) editing.leave()
    editings.clear()
  }
})

function getQueuedMessageEditing(options: QueuedEditOptions): QueuedMessageEditing {
  // The options count here only for a new object. One that exists already gets them from the
  // layout effect below.
  const editing = editings.get(options.sessionId) ?? new QueuedMessageEditing(options)
  editings.set(options.sessionId, editing)
  return editing
}

/** Changing the waiting messages of one session, also while another one is shown. */
export function useQueuedMessageEditing(
  sessionId: string,
  actions: CodeSessionActions
): QueuedMessageEditing {
  const t = useTranslations("Code.composer.queue")
  const input = useChatInput()
  const onFailure = useSivoStableCallback((failure: "edit" | "lost", error: unknown) => {
    logFailure("A waiting message could not be changed", { failure, error })
    if (failure === "lost") toast.info(t("edit_lost"))
    else toast.error(t("edit_failed"))
  })
  const options: QueuedEditOptions = {
    sessionId,
    actions,
    onFailure,
    clearComposer: () => input.current?.setValues(emptyContent),
    focusComposer: () => input.current?.focus("end")
  }
  const editing = getQueuedMessageEditing(options)
  // Without a dependency list this runs after every commit, since the options are a new object on
  // each render. The editing object then calls the actions and the composer of the latest
  // committed render.
  useLayoutEffect(() => editing.setOptions(options))
  return editing
}
