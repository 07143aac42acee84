import { useMemo, useRef, type CSSProperties } from "react"
import { cn } from "../kit/cn.ts"
import { IsolatedSvgMarkup } from "./IsolatedSvgMarkup.tsx"
import { SivoZoomButtons } from "./SivoZoomButtons.tsx"
import { FIT_PADDING_PX, getSvgSize, type Size } from "./svgTransform.ts"
import { useZoom } from "./useZoom.ts"

export interface SivoZoomableSvgPreviewProps {
  /** Cleaned by `cleanSvg`. */
  readonly svg: string
  /** Says what the picture is. */
  readonly label: string
  /** Names the view: whoever comes back to one finds it as it was left. */
  readonly transformScope?: string | undefined
  /** Tells those who turn the wheel how to zoom with it. */
  readonly zoomHintLabel?: string | undefined
  /** The picture takes its colours from the theme. Others are made for paper. */
  readonly hasThemeColors?: boolean
  readonly className?: string | undefined
}

/** A drawing that can be looked at closely: wheel with Ctrl, drag, pinch, or the buttons. */
export function SivoZoomableSvgPreview({
  svg,
  label,
  transformScope = "",
  zoomHintLabel,
  hasThemeColors = false,
  className
}: SivoZoomableSvgPreviewProps) {
  const box = useRef<HTMLDivElement>(null)
  const size = useMemo(() => getSvgSize(svg), [svg])
  const { transform, isDragging, isZoomHintVisible, fit, zoomBy, pointerProps } = useZoom({
    box,
    contentSize: size,
    transformScope,
    hasZoomHint: Boolean(zoomHintLabel)
  })
  return (
    <div
      data-theme={hasThemeColors ? undefined : "light"}
      style={size ? measure(size) : undefined}
      className={cn(
        "group/preview relative h-80 max-h-(--picture-height) min-h-20 overflow-clip rounded-card-md bg-card outline -outline-offset-1 outline-(--border-default) contain-paint",
        className
      )}
    >
      <div
        ref={box}
        role="img"
        aria-label={label}
        {...pointerProps}
        className={cn(
          "absolute inset-0 touch-none select-none",
          isDragging ? "cursor-grabbing" : "cursor-grab"
        )}
      >
        <div
          dir="ltr"
          className="absolute top-0 left-0 origin-top-left"
          style={{
            ...size,
            transform: `translate(${transform.x}px, ${transform.y}px) scale(${transform.scale})`
          }}
        >
          <IsolatedSvgMarkup svg={svg} />
        </div>
      </div>
      {isZoomHintVisible && (
        <span
          role="status"
          className="pointer-events-none absolute inset-x-0 top-3 mx-auto w-fit max-w-[90%] rounded-control bg-inverted px-2 py-1 text-ui-xs text-inverted-default"
        >
          {zoomHintLabel}
        </span>
      )}
      <SivoZoomButtons onZoom={zoomBy} onFit={fit} />
    </div>
  )
}

/** For classes that give the box its height: the picture's, with its padding, and how wide it is without. */
const measure = ({ width, height }: Size) =>
  ({
    "--picture-height": `${height + 2 * FIT_PADDING_PX}px`,
    "--picture-ratio": `${width} / ${height}`
  }) as CSSProperties
