/*
 * Shows a generated picture once it has an address, and a card in its place until then.
 */
import { memo } from "react"
import { IconImage } from "../../../design-system/index.ts"
import { useTranslations } from "../../../i18n/index.ts"
import { PartCard } from "./PartCard.tsx"
import type { PartProps } from "./PartProps.ts"

/** A picture that the answer has made. */
export const GeneratedImageMessagePart = memo(function GeneratedImageMessagePart({
  part,
  isActive
}: PartProps<"generated_image">) {
  const { url, title, width, height } = part
  const t = useTranslations("Chat.message.image")
  // Without an address, `isActive` tells the two cases apart: the picture is still being drawn, or
  // the answer has moved on and it is missing.
  if (!url) {
    return (
      <PartCard
        icon={IconImage}
        title={title || t("untitled")}
        detail={t(isActive ? "drawing" : "missing")}
        isBusy={isActive}
      />
    )
  }
  // The width and height tell the browser the proportions before the picture has loaded, which
  // `lazy` may put off until it is scrolled near.
  return (
    <img
      src={url}
      alt={title ?? t("untitled")}
      width={width}
      height={height}
      loading="lazy"
      decoding="async"
      className="h-auto max-h-120 w-auto max-w-full self-start rounded-card-md bg-muted"
    />
  )
})
