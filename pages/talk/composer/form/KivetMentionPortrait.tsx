import type { ReactNode } from "react"
import { useFormContext, useWatch } from "react-hook-form"
import type { EditorContent } from "../content/EditorContent.ts"
import type { ChatInputRecord } from "../input-data/ChatInputRecord.ts"

/** Shows whom the message calls, while it is being written. */
export function KivetMentionPortrait({
  renderPortrait
}: {
  readonly renderPortrait: (message: EditorContent) => ReactNode
}) {
  const { control } = useFormContext<ChatInputRecord>()
  return renderPortrait(useWatch({ control, name: "message" }))
}
