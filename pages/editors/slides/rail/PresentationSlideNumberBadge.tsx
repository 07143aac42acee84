/** In the corner of a small slide, whose button says the number to those who can't see it. */
export const PresentationSlideNumberBadge = ({ slideNumber }: { readonly slideNumber: number }) => (
  <span
    aria-hidden
    data-presentation-rail-badge
    className="pointer-events-none absolute start-1 top-1 min-w-4 rounded-sm bg-brand px-1 text-center text-[10px] leading-4 font-medium text-inverted tabular-nums"
  >
    {slideNumber}
  </span>
)
