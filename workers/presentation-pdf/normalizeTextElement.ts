const RUN = /<tspan[^>]*>/g
const DECORATION = / text-decoration="[^"]*"/
const BOTH = / text-decoration="underline line-through"/

/**
 * The rasteriser draws one line a run. Where a run has one under and one through it, the text is written twice:
 * the second time with the lines through it alone.
 */
export function normalizeTextElement(markup: string): string {
  if (!BOTH.test(markup)) return markup
  const base = markup.replaceAll(RUN, (run) => run.replace(BOTH, ' text-decoration="underline"'))
  const overlay = markup
    .replaceAll(RUN, (run) =>
      BOTH.test(run)
        ? run.replace(BOTH, ' text-decoration="line-through"')
        : makeTextRunInvisible(run)
    )
    .replace("<text", '<text aria-hidden="true"')
  return base + overlay
}

export function makeTextRunInvisible(run: string): string {
  const plain = run.replace(DECORATION, "")
  const opacity = / fill-opacity="[^"]*"/
  if (opacity.test(plain)) return plain.replace(opacity, ' fill-opacity="0"')
  return plain.replace("<tspan", '<tspan fill-opacity="0"')
}
