import type { ChatMessage } from "#shared/records/chat/index.ts"
import { createLateComponent } from "../../base/design-system/index.ts"
import { useChatChangeSetUndos } from "./ChangeSetUndos.tsx"
import { listToolCalls } from "./listToolCalls.ts"
import type { UndoListProps } from "./UndoList.tsx"

/** Few answers change files. */
const UndoList = createLateComponent<UndoListProps>(
  async () => (await import("./UndoList.tsx")).UndoList
)

/** What an answer has changed on this computer, each with its way back. It stands below the answer. */
export function AnswerUndos({ message }: { readonly message: ChatMessage }) {
  const undos = useChatChangeSetUndos()
  if (!undos || undos.statuses.size === 0) return null
  const changes = listToolCalls([message]).flatMap((call) => {
    const row = undos.statuses.get(call.id)
    return row ? [{ call, row }] : []
  })
  return changes.length > 0 && <UndoList changes={changes} undo={undos.undo} />
}
