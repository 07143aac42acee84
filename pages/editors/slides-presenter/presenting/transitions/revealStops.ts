export interface SoftEdge {
  /** Its distance from the centre. */
  readonly at: number
  /** How wide it is; above 0. */
  readonly soft: number
}

export interface RevealStop {
  readonly at: number
  readonly opacity: number
}

/** How visible a slide is along one axis, when it shows around a centre up to a soft edge. */
export function revealStops(
  from: number,
  to: number,
  centre: number,
  { at, soft }: SoftEdge
): readonly RevealStop[] {
  const distances = [at - soft / 2, at + soft / 2].filter((distance) => distance > 0)
  const bends = [
    centre,
    ...distances.flatMap((distance) => [centre - distance, centre + distance])
  ].filter((bend) => bend > from && bend < to)
  const places = [from, ...new Set(bends.toSorted((one, other) => one - other)), to]
  return places.map((place) => ({
    at: place,
    opacity: Math.min(Math.max((at - Math.abs(place - centre)) / soft + 0.5, 0), 1)
  }))
}
