/** Calendars allow any length: three lines of it stand in the header, and one in the window's title bar. */
export const LongTitle = ({ title }: { readonly title: string }) => (
  <span dir="auto" title={title} className="wrap-anywhere in-[h1]:line-clamp-3">
    {title}
  </span>
)
