import { createContext, memo, useState, type ImgHTMLAttributes, type ReactNode } from "react"
import { useRequiredContext } from "../kit/useRequiredContext.ts"

export interface ImageProps extends Pick<
  ImgHTMLAttributes<HTMLImageElement>,
  "className" | "aria-hidden"
> {
  readonly src: string
  readonly alt: string
  /** In pixels, as `height`. */
  readonly width: number
  readonly height: number
  /** Asks for the picture as it is, in its own size and format. */
  readonly unoptimized?: boolean | undefined
}

/** Draws a picture in the way of the page: only the page knows how it loads pictures. */
export type ImageRenderer = (props: ImageProps) => ReactNode

const ImageRendererContext = createContext<ImageRenderer | null>(null)

export interface ImageRendererProviderProps {
  /** The first one stays; a later one is ignored. */
  readonly renderer: ImageRenderer
  readonly children?: ReactNode
}

export function ImageRendererProvider({ renderer, children }: ImageRendererProviderProps) {
  const [firstRenderer] = useState(() => renderer)
  return <ImageRendererContext value={firstRenderer}>{children}</ImageRendererContext>
}

/** Every picture of the design system. Drawn anew only when its properties change. */
export const Image = memo(function Image(props: ImageProps) {
  const renderer = useRequiredContext(
    ImageRendererContext,
    "Image must be used within ImageRendererProvider"
  )
  return renderer(props)
})
