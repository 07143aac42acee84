/*
 * Shows the documents of an answer, finished or still being written. Both parts take the same
 * fork: with a canva context around them the document becomes an InlineCanva, without one a plain
 * PartCard. A finished version is looked up in the chat's list, while a draft is first made into a
 * record, so that one component can draw either.
 */
import { memo, useMemo } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { getSyntheticDraftCanva } from "#shared/records/chat/getSyntheticDraftCanva.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useTalkHost } from "../../host/index.ts"
import { useMessageContext } from "../../message-model/index.ts"
import { useOptionalCanvaContext } from "../../open-canvas/index.ts"
import { PartCard } from "../card/PartCard.tsx"
import { getCanvaCategoryIcon } from "../parts/getCanvaCategoryIcon.ts"
import type { PartProps } from "../parts/PartProps.ts"
import { useCanvasRecord } from "./CanvasListContext.ts"
import { InlineCanva } from "./inline/InlineCanva.tsx"

const useHasPlaceBeside = (): boolean => useOptionalCanvaContext() !== null

/** A version of a document that the answer has written. */
export const CanvasMessagePart = memo(function CanvasMessagePart({ part }: PartProps<"canva">) {
  const t = useTranslations("Chat.message.canvas")
  const canvas = useCanvasRecord(part.canvaId, part.canvaVersion)
  const hasPlaceBeside = useHasPlaceBeside()
  // The chat may not have this version. Then the card makes do with what the part itself says.
  if (canvas && hasPlaceBeside) return <OpenableCanva canva={canvas} />
  // Version 1 gets no detail, as `version > 1` is false; version 2 is named.
  const version = canvas?.versionIndex ?? part.canvaVersion
  return (
    <PartCard
      icon={getCanvaCategoryIcon(canvas?.type)}
      title={canvas?.title || t("untitled")}
      detail={version > 1 && t("version", { version })}
    />
  )
})

/** One that it is still writing. */
export const DraftCanvasMessagePart = memo(function DraftCanvasMessagePart({
  part,
  isActive
}: PartProps<"draft_canva">) {
  const t = useTranslations("Chat.message.canvas")
  const message = useMessageContext()
  // Depends on three fields instead of the whole message, so the record stays the same object when
  // something else in the message changes.
  const draft = useMemo(
    () =>
      getSyntheticDraftCanva(part, {
        chatId: message?.chatId,
        messageId: message?.id,
        messageVersion: message?.version
      }),
    [part, message?.chatId, message?.id, message?.version]
  )
  // This hook has to stay above the first return, so that it runs on every render.
  if (useHasPlaceBeside()) return <OpenableCanva canva={draft} isWriting={isActive} />
  return (
    <PartCard
      icon={getCanvaCategoryIcon(part.canvasType)}
      title={part.title || t("untitled")}
      detail={t(isActive ? "writing" : "unfinished")}
      isBusy={isActive}
    />
  )
})

interface OpenableCanvaProps {
  readonly canva: CanvasRecord
  readonly isWriting?: boolean | undefined
}

const OpenableCanva = (props: OpenableCanvaProps) => (
  <InlineCanva {...props} areActionsDisabled={useTalkHost().isReadOnly} />
)
