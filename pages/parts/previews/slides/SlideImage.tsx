import { useBlobSource } from "../kit/useBlobSource.ts"

export interface SlideImageProps {
  readonly slide: Blob
  readonly alt: string
  /** In pixels, as `height`. */
  readonly width: number
  readonly height: number
}

/** One slide, drawn when it comes into view. */
export function SlideImage({ slide, alt, width, height }: SlideImageProps) {
  return (
    <img
      loading="lazy"
      decoding="async"
      alt={alt}
      width={width}
      height={height}
      className="h-auto max-w-full shrink-0 shadow-control"
      ref={useBlobSource(slide)}
    />
  )
}
