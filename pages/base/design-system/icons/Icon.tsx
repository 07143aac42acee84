import type { SVGProps } from "react"
import "./icon.css"

export interface IconProps extends SVGProps<SVGSVGElement> {
  /** Width and height: a number of pixels or a CSS length. */
  readonly size?: number | string | undefined
  /** For arrows along the line of text: they turn round where text runs from right to left. */
  readonly followsText?: boolean | undefined
}

/** The frame of every icon: a square of 24 by 24 units for the shapes given as children. */
export function Icon({ size = "24px", followsText = false, ...svgProps }: IconProps) {
  return (
    <svg
      data-icon={followsText ? "follows-text" : ""}
      viewBox="0 0 24 24"
      width={size}
      height={size}
      {...svgProps}
    />
  )
}
