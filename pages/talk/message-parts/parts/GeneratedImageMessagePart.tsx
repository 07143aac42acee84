/*
 * Shows a card while the picture has no address, busy if the part is active and otherwise marked
 * as missing, and the picture itself once the address is there.
 */
import { memo } from "react"
import { IconImage } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { PictureWithActions } from "../../files/index.ts"
import { PartCard } from "../card/PartCard.tsx"
import type { PartProps } from "./PartProps.ts"

/** In pixels. */
const maxHeight = 480

/** A picture that the answer has made. Its place is kept before it is there. */
export const GeneratedImageMessagePart = memo(function GeneratedImageMessagePart({
  part,
  isActive
}: PartProps<"generated_image">) {
  const { url, title, width, height } = part
  const t = useTranslations("Chat.message.image")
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
  // With both sizes known, the width is capped so that the height stays within 480: 1920 by 1080
  // gives about 853 wide, while 300 by 200 keeps its 300.
  return (
    <PictureWithActions
      src={url}
      alt={title ?? t("untitled")}
      showBlur
      style={{
        maxHeight,
        ...(width &&
          height && {
            width: Math.min(width, (maxHeight * width) / height),
            aspectRatio: `${width} / ${height}`
          })
      }}
      className="max-w-full rounded-card-md bg-muted"
    />
  )
})
