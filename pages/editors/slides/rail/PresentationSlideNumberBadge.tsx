/** In the corner of a small slide, whose button says the number to those who can't see it. */
export const PresentationSlideNumberBadge = ({ slideNumber }: { readonly slideNumber: number }) => (
  <span
    aria-hidden
    data-presentation-rail-badge
    className="pointer-events-none absolute start-0 top-0 min-w-3.5 rounded-ee-sm bg-brand-600 px-0.5 text-center text-[9px] leading-3 font-medium text-white-default tabular-nums"
  >
    {slideNumber}
  </span>
)
