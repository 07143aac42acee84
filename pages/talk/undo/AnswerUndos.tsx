import { useState } from "react"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { SivoButton } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { useChatChangeSetUndos } from "./ChangeSetUndos.tsx"
import { listToolCalls } from "./listToolCalls.ts"
import { UndoLine } from "./UndoLine.tsx"

/** An answer may have changed files a hundred times. */
const SHOWN_COUNT = 3

/** What an answer has changed on this computer, each with its way back. It stands below the answer. */
export function AnswerUndos({ message }: { readonly message: ChatMessage }) {
  const undos = useChatChangeSetUndos()
  const t = useTranslations("Chat.change_set_undo")
  const [isWhole, setIsWhole] = useState(false)
  const calls = undos
    ? listToolCalls([message]).flatMap((call) => {
        const row = undos.statuses.get(call.id)
        return row ? [{ call, row }] : []
      })
    : []
  if (!undos || calls.length === 0) return null
  // One more line says as much as a button would.
  const isFolded = !isWhole && calls.length > SHOWN_COUNT + 1
  return (
    <section aria-label={t("title")} className="mt-2 text-ui-sm text-muted">
      <ul className="flex flex-col gap-y-1">
        {calls.slice(isFolded ? -SHOWN_COUNT : 0).map(({ call, row }) => (
          <UndoLine key={call.id} call={call} row={row} undo={undos.undo} />
        ))}
      </ul>
      {isFolded && (
        <SivoButton variant="ghost" size="xs" onClick={() => setIsWhole(true)}>
          {t("show_all", { count: calls.length })}
        </SivoButton>
      )}
    </section>
  )
}
