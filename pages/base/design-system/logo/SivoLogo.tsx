import type { SVGProps } from "react"

/** The sign of the app as a picture of pixels: each is ten units wide. */
const rows = [
  "  ######  ",
  " ######## ",
  "###  #####",
  "###   ####",
  "###    ###",
  "###    ###",
  "####   ###",
  "#####  ###",
  " ######## ",
  "  ######  "
]
const path = rows
  .flatMap((row, y) =>
    Array.from(row, (pixel, x) =>
      pixel === "#" ? `M${31 + 10 * x} ${31 + 10 * y}h10v10h-10z` : ""
    )
  )
  .join("")

/** In the colour of the text around it. */
export function SivoLogo(props: SVGProps<SVGSVGElement>) {
  return (
    <svg viewBox="31 31 100 100" {...props}>
      <path fill="currentColor" d={path} />
    </svg>
  )
}
