/** Over the corner of a small slide, whose title may begin right behind it. Its button says the number, too. */
export const PresentationSlideNumberBadge = ({ slideNumber }: { readonly slideNumber: number }) => (
  <span
    aria-hidden
    data-presentation-rail-badge
    className="pointer-events-none absolute -start-1.5 -top-1.5 min-w-3.5 rounded-xs bg-brand-600 px-0.5 text-center text-[9px] leading-3 font-medium text-white-default tabular-nums"
  >
    {slideNumber}
  </span>
)
