/** The languages in which a text may be there for a locale, the best first. Some come twice. */
export function getLocaleCandidates(locale?: string): readonly string[] {
  if (!locale) return ["en"]
  const tag = canonicalize(locale.replaceAll("_", "-"))
  return [tag, tag.split("-")[0]!, "en"]
}

function canonicalize(tag: string): string {
  try {
    return Intl.getCanonicalLocales(tag)[0] ?? tag
  } catch {
    return tag
  }
}
