/** In place of a metafile that could not be converted. */
export function renderPlaceholder(mimeType: string, width: number, height: number): string {
  // An eighth of the shorter side, held between 8 and 24: a 300 by 160 box gives 20, while a 100
  // by 40 one would give 5 and gets 8.
  const fontSize = Math.min(24, Math.max(8, Math.min(width, height) / 8))
  return (
    `<rect width="${width}" height="${height}" fill="#E0E0E0" stroke="#BDBDBD" stroke-width="1"/>` +
    `<text x="${width / 2}" y="${height / 2}" text-anchor="middle" dominant-baseline="central" ` +
    `font-size="${fontSize}" fill="#757575" font-family="sans-serif">` +
    `${mimeType === "image/emf" ? "[EMF]" : "[WMF]"}</text>`
  )
}
