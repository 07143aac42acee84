import { useState } from "react"
import { cn, IconImage } from "../../../base/design-system/index.ts"
import { useWebPictureUrl } from "./useWebPictureUrl.ts"

interface WebPictureProps {
  readonly src: string | null
  readonly alt: string
  /** As wide as it is shown at most, in pixels. */
  readonly width: number
  readonly height: number
  readonly className?: string
}

/** A picture that was found on the web. Its name stands for it when it cannot be loaded. */
export function WebPicture({ src, alt, width, height, className }: WebPictureProps) {
  const url = useWebPictureUrl(src, width)
  const [brokenUrl, setBrokenUrl] = useState<string>()
  if (url === null || url === brokenUrl) {
    return (
      <span
        className={cn(
          className,
          "flex flex-col items-center justify-center gap-1 overflow-hidden bg-muted p-2 text-ui-xs text-muted"
        )}
      >
        <IconImage size={16} aria-hidden className="shrink-0" />
        <span dir="auto" className="line-clamp-2 max-w-full text-center wrap-anywhere">
          {alt}
        </span>
      </span>
    )
  }
  return (
    <img
      src={url}
      alt={alt}
      width={width}
      height={height}
      loading="lazy"
      decoding="async"
      onError={() => setBrokenUrl(url)}
      className={cn("bg-muted", className)}
    />
  )
}
