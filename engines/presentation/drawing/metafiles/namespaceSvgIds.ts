/** Gives all ids of a document a prefix, so that several copies can stand in one slide. */
export function namespaceSvgIds(svg: string, namespace: string): string {
  if (namespace === "") return svg
  const ids = new Set<string>()
  const renamed = svg.replaceAll(/(\sid=")([^"]+)"/g, (_all, start: string, id: string) => {
    ids.add(id)
    return `${start}${namespace}${id}"`
  })
  if (ids.size === 0) return svg
  return renamed.replaceAll(
    /(url\(#|\s(?:xlink:)?href="#)([^)"]+)/g,
    (all, start: string, id: string) => (ids.has(id) ? `${start}${namespace}${id}` : all)
  )
}
