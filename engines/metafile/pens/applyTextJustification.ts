const SPACE = 32

/** The advances with `extra` spread over the first `count` spaces; later ones get shares at the same rate. */
export function applyTextJustification(
  advances: readonly number[],
  characters: readonly number[],
  extra: number,
  count: number
): number[] {
  const spread = [...advances]
  if (extra === 0 || count <= 0) return spread
  let spaces = 0
  for (let i = 0; i < spread.length && i < characters.length; i++) {
    if (characters[i] !== SPACE) continue
    spread[i]! += justificationShare(spaces++, extra, count)
  }
  return spread
}

/** What the space with this number, from 0, gets of the extra. */
export function justificationShare(space: number, extra: number, count: number): number {
  return Math.round(((space + 1) * extra) / count) - Math.round((space * extra) / count)
}
