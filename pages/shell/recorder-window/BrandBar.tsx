const BRAND_BAR_COLORS = ["#8ac4b1", "#67ad98", "#358b78", "#1f5f52"]

/** At the beginning of whatever it stands in. */
export function BrandBar() {
  return (
    <span aria-hidden className="absolute inset-y-0 start-0 flex w-1 flex-col">
      {BRAND_BAR_COLORS.map((color) => (
        <span key={color} className="flex-1" style={{ background: color }} />
      ))}
    </span>
  )
}
