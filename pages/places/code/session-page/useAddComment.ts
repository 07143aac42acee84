import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useChatInput } from "../../../talk/composer/index.ts"
import type { SelectedPassage } from "../../../talk/passages/index.ts"

/** Gives what puts a remark on an answer beside the next message. */
export function useAddComment(sessionId: string) {
  const input = useChatInput()
  return useSivoStableCallback(({ selectionRoot, passage }: SelectedPassage, comment: string) => {
    const messageId = selectionRoot.closest<HTMLElement>("[data-message-id]")?.dataset["messageId"]
    const composer = input.current
    if (!composer || messageId === undefined) return
    const target = { sessionId, messageId, anchor: passage }
    const { annotations } = composer.getValues()
    composer.setValues({
      annotations: [...annotations, { id: crypto.randomUUID(), comment, target }]
    })
    composer.focus("end")
  })
}
