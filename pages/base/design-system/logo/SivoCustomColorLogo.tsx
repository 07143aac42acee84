/*
 * Draws the logo as a single SVG shape, hidden from assistive technology, whose fill follows the
 * text colour class it is given.
 */
import { cn } from "../kit/cn.ts"

export interface SivoCustomColorLogoProps {
  readonly className?: string | undefined
  /** The class of a text colour. */
  readonly color?: string | undefined
}

export function SivoCustomColorLogo({
  className,
  color = "text-white-default"
}: SivoCustomColorLogoProps) {
  // The path holds a disc and a tilted oval inside it; `evenodd` leaves the oval open, so the
  // background shows through.
  return (
    <svg
      viewBox="0 0 80 57"
      width={80}
      height={57}
      aria-hidden
      className={cn("shrink-0", className, color)}
    >
      <path
        fill="currentColor"
        fillRule="evenodd"
        d="M40 0a28.5 28.5 0 1 0 0 57a28.5 28.5 0 0 0 0-57zM30.23 11.94c5.7-3.26 15.47 2.71 20.9 12.21s5.7 17.65 0 20.91s-15.47-2.71-20.9-12.21s-5.7-17.65 0-20.91z"
      />
    </svg>
  )
}
