/*
 * Shows a picture if `canShowPicture` accepts its source, and its name if the source is refused or
 * fails to load. A picture that may open sits in a button, which mounts `PictureViewer` with this
 * one picture. Closing unmounts the viewer and gives the focus back to the button.
 */
import { useRef, useState } from "react"
import { cn, IconImage } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { canShowPicture } from "../../markdown/index.ts"
import { PictureViewer } from "./PictureViewer.tsx"

const sizes = { sm: "w-40", md: "w-80", lg: "w-120", full: "w-full" }

export interface LLMImageProps {
  readonly src: string
  readonly alt?: string | undefined
  readonly size?: keyof typeof sizes | undefined
  /** Whether a press shows the picture larger. */
  readonly canOpen?: boolean | undefined
}

/** A picture from where answers may show pictures. Another one, or one that is gone, is named. */
export function LLMImage({ src, alt, size = "md", canOpen = true }: LLMImageProps) {
  const t = useTranslations("GeneratedInterface.picture")
  // Holds the source that failed instead of a flag, so a new `src` gets its own try without a
  // reset.
  const [missing, setMissing] = useState<string>()
  const [isOpen, setIsOpen] = useState(false)
  const button = useRef<HTMLButtonElement>(null)
  // An empty `alt` counts as missing here, so that the button and the viewer have a name to give.
  const name = alt || t("unnamed")
  // Has to stay below the hooks, which React needs in the same order on each render.
  if (!canShowPicture(src) || src === missing) return <MissingPicture name={name} />
  const picture = (
    <img
      src={src}
      alt={alt ?? ""}
      loading="lazy"
      decoding="async"
      onError={() => setMissing(src)}
      className={cn(
        "block h-auto max-h-120 max-w-full rounded-card-md object-contain",
        size !== "full" && "w-full"
      )}
    />
  )
  const className = cn("block max-w-full", sizes[size])
  if (!canOpen) return <span className={className}>{picture}</span>
  return (
    <>
      <button
        ref={button}
        type="button"
        aria-label={t("open", { name })}
        onClick={() => setIsOpen(true)}
        className={cn(className, "cursor-zoom-in rounded-card-md")}
      >
        {picture}
      </button>
      {isOpen && (
        <PictureViewer
          pictures={[{ src, alt: name }]}
          index={0}
          onIndexChange={() => {}}
          onClose={() => setIsOpen(false)}
          getReturnTarget={() => button.current}
        />
      )}
    </>
  )
}

/**
 * The name takes its direction from its own text, which may differ from that of the page.
 */
export function MissingPicture({ name, className }: { name: string; className?: string }) {
  return (
    <span className={cn("inline-flex max-w-full items-center gap-1.5 text-muted", className)}>
      <IconImage size={16} aria-hidden className="shrink-0" />
      <span dir="auto" className="min-w-0 wrap-anywhere">
        {name}
      </span>
    </span>
  )
}
