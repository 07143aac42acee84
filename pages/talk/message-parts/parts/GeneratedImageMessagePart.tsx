import { memo } from "react"
import { IconImage } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { NON_COPYABLE } from "../../../parts/markdown/index.ts"
import { ImageActions, ZoomableImage } from "../../files/index.ts"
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
  return (
    <div className="group/picture relative max-w-full self-start">
      <ZoomableImage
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
      <div
        className="absolute end-2 top-2 flex gap-1 opacity-0 transition-opacity group-hover/picture:opacity-100 focus-within:opacity-100"
        {...NON_COPYABLE}
      >
        <ImageActions src={url} />
      </div>
    </div>
  )
})
