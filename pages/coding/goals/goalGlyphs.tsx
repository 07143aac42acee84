/*
 * Draws four tiny marks on one grid of 8 by 8 units, in the text colour and hidden from assistive
 * technology.
 */
import type { ReactNode } from "react"

interface GlyphProps {
  readonly className?: string | undefined
}

/** Small enough for the inside of a mark. */
const Glyph = ({ className, children }: GlyphProps & { readonly children: ReactNode }) => (
  <svg aria-hidden viewBox="0 0 8 8" width={8} height={8} fill="currentColor" className={className}>
    {children}
  </svg>
)

export const PlayGlyph = (props: GlyphProps) => (
  <Glyph {...props}>
    <path d="M2.4 1.3 6.7 4 2.4 6.7z" />
  </Glyph>
)

/**
 * The bars span 1.7 to 3.3 and 4.7 to 6.3, so they stand evenly around the middle at 4.
 */
export const PauseGlyph = (props: GlyphProps) => (
  <Glyph {...props}>
    <rect x={1.7} y={1.5} width={1.6} height={5} rx={0.3} />
    <rect x={4.7} y={1.5} width={1.6} height={5} rx={0.3} />
  </Glyph>
)

export const ExclamationGlyph = (props: GlyphProps) => (
  <Glyph {...props}>
    <rect x={3.1} y={1} width={1.8} height={3.9} rx={0.6} />
    <rect x={3.1} y={5.6} width={1.8} height={1.6} rx={0.6} />
  </Glyph>
)

/**
 * A line rather than an area: without `fill="none"` it would inherit the fill of `Glyph` and close
 * into a triangle.
 */
export const CheckGlyph = (props: GlyphProps) => (
  <Glyph {...props}>
    <path
      d="M1.7 4.2 3.3 5.8 6.3 2.4"
      fill="none"
      stroke="currentColor"
      strokeWidth={1.6}
      strokeLinecap="round"
      strokeLinejoin="round"
    />
  </Glyph>
)
