/** A style's value that loads and runs nothing, wherever the drawing is opened. Undefined for others. */
export function getSafeInlineSvgStyleValue(value: string): string | undefined {
  const trimmed = value.trim()
  if (trimmed === "") return undefined
  if (/url\(/i.test(trimmed)) return getSafeInlineSvgUrlValue(trimmed)
  const leadsOutside =
    /javascript:|data:|https?:\/\//i.test(trimmed) || /^(?:\/\/|\\\\)/.test(trimmed)
  return leadsOutside ? undefined : trimmed
}

/** Keeps links to a part of the same drawing, such as a gradient. */
export function getSafeInlineSvgUrlValue(value: string): string | undefined {
  const [, , reference] = /^url\(\s*(["']?)([^"']*?)\1\s*\)$/i.exec(value.trim()) ?? []
  if (reference === undefined || !URL.canParse(reference, location.href)) return undefined
  const { origin, pathname, search, hash } = new URL(reference, location.href)
  const isHere =
    origin === location.origin && pathname === location.pathname && search === location.search
  return isHere && /^#[\w:.-]+$/.test(hash) ? `url(${hash})` : undefined
}
