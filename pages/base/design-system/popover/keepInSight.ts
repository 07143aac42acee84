/** What has been scrolled out of sight has its place at the edge behind which it lies. */
export function keepInSight({ top, bottom, left, width }: DOMRect, sight: DOMRect): DOMRect {
  const keep = (y: number) => Math.max(sight.top, Math.min(y, sight.bottom))
  return new DOMRect(left, keep(top), width, keep(bottom) - keep(top))
}
