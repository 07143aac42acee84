import { NON_COPYABLE } from "../../parts/markdown/index.ts"
import { ImageActions } from "./ImageActions.tsx"
import { ZoomableImage, type ZoomableImageProps } from "./ZoomableImage.tsx"

export interface PictureWithActionsProps extends ZoomableImageProps {
  /** Under which it is saved. Without it, its address tells. */
  readonly fileName?: string | undefined
}

/** A picture of a message, to be looked at, saved and copied. */
export function PictureWithActions({ fileName, ...imageProps }: PictureWithActionsProps) {
  return (
    <div className="group/picture relative w-fit max-w-full">
      <ZoomableImage {...imageProps} />
      <div
        className="absolute end-2 top-2 flex gap-1 opacity-0 transition-opacity group-hover/picture:opacity-100 focus-within:opacity-100"
        {...NON_COPYABLE}
      >
        <ImageActions src={imageProps.src} fileName={fileName} />
      </div>
    </div>
  )
}
