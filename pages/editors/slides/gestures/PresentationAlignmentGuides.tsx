/*
 * Draws each guide as one line in an SVG laid over the slide. The viewBox is the slide's own size,
 * so guides in slide units go in unconverted and are stretched to whatever size the overlay has on
 * screen.
 */
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import type { Guide } from "./alignment.ts"

interface PresentationAlignmentGuidesProps {
  readonly guides: readonly Guide[]
  readonly slide: Pick<SlideState, "width" | "height">
}

/** Shows what the dragged element is in line with. */
export function PresentationAlignmentGuides({ guides, slide }: PresentationAlignmentGuidesProps) {
  // With nothing in line, no overlay is put into the page.
  if (guides.length === 0) return null
  return (
    <svg
      aria-hidden
      data-presentation-alignment-guides
      viewBox={`0 0 ${slide.width} ${slide.height}`}
      preserveAspectRatio="none"
      className="pointer-events-none absolute inset-0 size-full overflow-visible"
    >
      {guides.map(({ axis, position, start, end }) => (
        <line
          key={`${axis}:${position}`}
          {...(axis === "x"
            ? { x1: position, x2: position, y1: start, y2: end }
            : { x1: start, x2: end, y1: position, y2: position })}
          stroke="#ec4899"
          strokeWidth={1}
          vectorEffect="non-scaling-stroke"
        />
      ))}
    </svg>
  )
}
