/** Says that something goes on. */
export function RunningDot({ label }: { readonly label: string }) {
  // The dot is hidden from screen readers, which read the label in its place.
  return (
    <span className="inline-flex items-center">
      <span aria-hidden className="size-1.75 rounded-full bg-basic-green-strong" />
      <span className="sr-only">{label}</span>
    </span>
  )
}
