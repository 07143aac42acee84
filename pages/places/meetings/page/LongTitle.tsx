/** Calendars allow any length: three lines of it stand in the header. */
export const LongTitle = ({ title }: { readonly title: string }) => (
  <span dir="auto" title={title} className="line-clamp-3 wrap-anywhere">
    {title}
  </span>
)
