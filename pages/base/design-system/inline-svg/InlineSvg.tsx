import { useEffect, useMemo, useRef, type ComponentProps } from "react"
import { cn } from "../kit/cn.ts"

/** The address of a picture that can be pasted, on one that cannot. */
export const COPY_SOURCE_ATTRIBUTE = "data-copy-source"

export interface InlineSvgProps extends Omit<ComponentProps<"img">, "src" | "width" | "height"> {
  readonly svg: string
  readonly alt: string
  /** In pixels, as `height`. */
  readonly width: number
  readonly height: number
}

/**
 * A drawing among text. As a picture it runs no script and loads nothing, whatever stands in it. Few
 * programs paste an SVG, so it has a PNG of itself ready.
 */
export function InlineSvg({ svg, alt, width, height, className, ...imageProps }: InlineSvgProps) {
  const image = useRef<HTMLImageElement>(null)
  const source = useMemo(() => toPictureUrl(svg), [svg])
  useEffect(() => {
    const shown = image.current!
    let isCurrent = true
    const drawing = new Image()
    drawing.addEventListener("load", () => {
      const canvas = Object.assign(document.createElement("canvas"), { width, height })
      const context = canvas.getContext("2d")
      if (!isCurrent || !context) return
      context.drawImage(drawing, 0, 0, width, height)
      try {
        shown.setAttribute(COPY_SOURCE_ATTRIBUTE, canvas.toDataURL("image/png"))
      } catch {
        // Some drawings may not be read back: they are copied as they are.
      }
    })
    drawing.src = source
    return () => {
      isCurrent = false
      shown.removeAttribute(COPY_SOURCE_ATTRIBUTE)
    }
  }, [source, width, height])
  return (
    <img
      {...imageProps}
      ref={image}
      src={source}
      alt={alt}
      width={width}
      height={height}
      className={cn("inline-block max-w-full", className)}
    />
  )
}

function toPictureUrl(svg: string): string {
  const named = svg.includes("xmlns=")
    ? svg
    : svg.replace("<svg", '<svg xmlns="http://www.w3.org/2000/svg"')
  return `data:image/svg+xml;charset=utf-8,${encodeURIComponent(named)}`
}
