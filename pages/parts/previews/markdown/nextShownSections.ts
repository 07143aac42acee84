/** One step from what is shown to what is to be shown: one section changes. Null when all of it is shown. */
export function nextShownSections(
  shown: readonly string[],
  sections: readonly string[]
): readonly string[] | null {
  const changed = sections.findIndex((section, index) => section !== shown[index])
  if (changed >= 0)
    return [...shown.slice(0, changed), sections[changed]!, ...shown.slice(changed + 1)]
  return shown.length > sections.length ? shown.slice(0, sections.length) : null
}
