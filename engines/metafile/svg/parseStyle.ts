/** A CSS declaration list by property name, in the camel case that component elements take. */
export function parseStyle(style: string): Record<string, string> {
  const properties: Record<string, string> = {}
  for (const declaration of style.split(";")) {
    const colon = declaration.indexOf(":")
    const name = declaration.slice(0, Math.max(0, colon)).trim()
    if (!name) continue
    const property = name.startsWith("--") ? name : camelCase(name)
    properties[property] = declaration.slice(colon + 1).trim()
  }
  return properties
}

function camelCase(name: string): string {
  return name.replaceAll(/-([a-z])/g, (_, letter: string) => letter.toUpperCase())
}

/** The name under which a component element takes an SVG attribute. */
export function reactAttrName(name: string): string {
  if (name === "class") return "className"
  return name.startsWith("data-") || name.startsWith("aria-")
    ? name
    : name.replaceAll(/[-:]([a-z])/g, (_, letter: string) => letter.toUpperCase())
}
