/** In pixels; what lies outside is no size of an icon. */
const MIN_ICON_DIMENSION = 8
const MAX_ICON_DIMENSION = 1024

/** The largest size of a link's `sizes`, such as "16x16 32x32", or null. */
export function parseSizesAttribute(sizes: string): number | null {
  return largest(sizes.trim().toLowerCase().split(/\s+/).map(readDimension))
}

/** As in "/icons/favicon-32x32.png" or "/icon_64.png". Null when the address tells none. */
export function inferFaviconSizeFromUrl(address: string): number | null {
  const url = URL.parse(address)
  if (!url || url.protocol === "data:") return null
  const name = url.pathname.slice(url.pathname.lastIndexOf("/") + 1)
  const pair = /(?:^|\D)(\d{1,4}x\d{1,4})(?!\d)/.exec(name)?.[1]
  const single = /[-_](\d{1,4})\.\w{3,4}$/.exec(name)?.[1]
  return largest([readDimension(pair ?? `${single}x${single}`)])
}

function readDimension(token: string): number {
  const [, width, height] = /^(\d+)x(\d+)$/.exec(token) ?? []
  return Math.min(Number(width), Number(height))
}

function largest(dimensions: readonly number[]): number | null {
  const known = dimensions.filter(
    (dimension) => dimension >= MIN_ICON_DIMENSION && dimension <= MAX_ICON_DIMENSION
  )
  // Pages may declare any number of them.
  return known.reduce<number | null>((most, dimension) => Math.max(most ?? 0, dimension), null)
}
