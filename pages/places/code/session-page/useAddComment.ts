/*
 * Turns a passage selected in an answer, with a remark on it, into an annotation. `add` appends it
 * to what the composer already holds, while `send` passes it on at once as the sole content of a
 * message. Both resolve the passage through `toTarget` first and do nothing when that yields no
 * message.
 */
import type { UserContentInput } from "#shared/service/code/content.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { useCodeSession } from "../../../coding/session/index.ts"
import { useChatInput } from "../../../talk/composer/index.ts"
import type { SelectedPassage } from "../../../talk/passages/index.ts"

/** What becomes of a remark on an answer: it waits for the next message, or goes alone. */
export function useAddComment(sessionId: string) {
  const input = useChatInput()
  const { state, actions } = useCodeSession()
  const add = useSivoStableCallback((selected: SelectedPassage, comment: string) => {
    const target = toTarget(sessionId, selected)
    const composer = input.current
    if (!composer || !target) return
    const { annotations } = composer.getValues()
    composer.setValues({
      annotations: [...annotations, { id: crypto.randomUUID(), comment, target }]
    })
    composer.focus("end")
  })
  // What stands in the composer meanwhile stays there.
  const send = useSivoStableCallback((selected: SelectedPassage, comment: string) => {
    const target = toTarget(sessionId, selected)
    if (!target) return
    const content: UserContentInput[] = [{ type: "annotation", comment, target }]
    // An active turn gets the message queued behind it. With no active turn, or no state yet, it
    // is sent directly.
    const sending = state?.activeTurn
      ? actions.enqueueMessage({ content })
      : actions.sendMessage({ content })
    sending.catch((error: unknown) => logFailure("A comment was not taken", { error }))
    input.current?.focus("end")
  })
  return { add, send }
}

/**
 * Climbs from the selection to the closest element that carries `data-message-id`; a selection
 * outside such an element has no target.
 */
function toTarget(sessionId: string, { selectionRoot, passage: anchor }: SelectedPassage) {
  const messageId = selectionRoot.closest<HTMLElement>("[data-message-id]")?.dataset["messageId"]
  return messageId === undefined ? undefined : { sessionId, messageId, anchor }
}
