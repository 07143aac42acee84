/** From the regular expressions of `find` to those of `grep -E`: only groups and choices differ. */
export function toExtendedRegex(regex: string): string {
  return regex.replace(/\[\^?\]?(?:\[:\w+:\]|[^\]])*\]|\\?[^]/g, (piece) => {
    if (/^\\[()|]$/.test(piece)) return piece.slice(1)
    return /^[()|{}]$/.test(piece) ? `\\${piece}` : piece
  })
}
