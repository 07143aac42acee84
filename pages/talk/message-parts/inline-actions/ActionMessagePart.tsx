import { useTranslations } from "../../../base/i18n/index.ts"
import { getAction } from "../../../documents/canvas-records/index.ts"
import { InlineAction } from "./InlineAction.tsx"

interface ActionMessagePartProps {
  /** `actionId`: of an action on a document, or of one of its options. */
  readonly part: { readonly actionId: string }
}

/** What the user asked for with a button of a document. */
export function ActionMessagePart({ part }: ActionMessagePartProps) {
  const t = useTranslations("Chat.canvas.actions")
  const action = getAction(part.actionId)
  return (
    <div className="flex w-full flex-col">
      <InlineAction icon={action?.icon} description={t(`${action?.id ?? "default"}.description`)} />
    </div>
  )
}
