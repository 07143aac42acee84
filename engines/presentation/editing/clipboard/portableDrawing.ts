import { childOf, type PortableElement, withDescendants } from "./PortableElement.ts"

const PROPERTIES: ReadonlySet<string> = new Set(["p:spPr", "p:grpSpPr"])

export const DRAWING_NAMES: ReadonlySet<string> = new Set([
  "p:sp",
  "p:pic",
  "p:cxnSp",
  "p:grpSp",
  "p:graphicFrame"
])

/** What isn't seen of a drawing: its id, its links, what is locked. */
export const nonVisualOf = (drawing: PortableElement): PortableElement | undefined =>
  drawing.children.find(({ name }) => name.startsWith("p:nv"))

export const drawingIdOf = (drawing: PortableElement): string | undefined =>
  childOf(nonVisualOf(drawing), "p:cNvPr")?.attributes.get("id")

export const placeholderElementOf = (drawing: PortableElement): PortableElement | undefined =>
  childOf(childOf(nonVisualOf(drawing), "p:nvPr"), "p:ph")

/** Where a drawing lies; tables have theirs beside the rest. */
export function placeOf(drawing: PortableElement): PortableElement | undefined {
  const properties = drawing.children.find(({ name }) => PROPERTIES.has(name))
  return childOf(drawing, "p:xfrm") ?? childOf(properties, "a:xfrm")
}

export const newElement = (
  name: string,
  attributes: Readonly<Record<string, string | number>> = {},
  children: readonly PortableElement[] = []
): PortableElement => ({
  name,
  attributes: new Map(Object.entries(attributes).map(([key, value]) => [key, `${value}`])),
  children: [...children],
  text: ""
})

/** Lines stay where they are, but are glued only to what is there, too. `fresh` has new ids by the former ones. */
export function glueLines(
  drawings: readonly PortableElement[],
  fresh: ReadonlyMap<string, string>
): void {
  for (const element of drawings.flatMap(withDescendants)) {
    if (element.name !== "p:cNvCxnSpPr") continue
    element.children = element.children.filter((end) => {
      if (!end.name.endsWith("Cxn")) return true
      const id = fresh.get(end.attributes.get("id") ?? "")
      if (id !== undefined) end.attributes.set("id", id)
      return id !== undefined
    })
  }
}

/** The ids of drawings and all that is in them. */
export const idsIn = (drawings: readonly PortableElement[]): readonly string[] =>
  drawings
    .flatMap(withDescendants)
    .flatMap(({ name, attributes }) => (name === "p:cNvPr" ? (attributes.get("id") ?? []) : []))
