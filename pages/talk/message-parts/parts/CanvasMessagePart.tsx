/*
 * Draws a written document, or one in progress, as the same kind of card. A finished part carries
 * only an id and a version, so its type and title are looked up in the canvas record; a draft
 * brings both itself.
 */
import { memo } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useCanvasRecord } from "../CanvasListContext.ts"
import { getCanvaCategoryIcon } from "./getCanvaCategoryIcon.ts"
import { PartCard } from "./PartCard.tsx"
import type { PartProps } from "./PartProps.ts"

/** A version of a document that the answer has written. */
export const CanvasMessagePart = memo(function CanvasMessagePart({ part }: PartProps<"canva">) {
  const t = useTranslations("Chat.message.canvas")
  // Without a record the card falls back to the default icon and "untitled". Version 1 shows no
  // detail, version 2 does.
  const canvas = useCanvasRecord(part.canvaId, part.canvaVersion)
  return (
    <PartCard
      icon={getCanvaCategoryIcon(canvas?.type)}
      title={canvas?.title || t("untitled")}
      detail={part.canvaVersion > 1 && t("version", { version: part.canvaVersion })}
    />
  )
})

/** One that it is still writing. */
export const DraftCanvasMessagePart = memo(function DraftCanvasMessagePart({
  part,
  isActive
}: PartProps<"draft_canva">) {
  const t = useTranslations("Chat.message.canvas")
  return (
    <PartCard
      icon={getCanvaCategoryIcon(part.canvasType)}
      title={part.title || t("untitled")}
      detail={t(isActive ? "writing" : "unfinished")}
      isBusy={isActive}
    />
  )
})
