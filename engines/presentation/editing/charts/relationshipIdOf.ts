import type { EditableElement } from "../../../office-files/index.ts"

/** The link that an element names. The prefix is free, but without one it is another number. */
export function relationshipIdOf(element: EditableElement): string | undefined {
  const name = element.attributeNames.find((attribute) => attribute.endsWith(":id"))
  return name === undefined ? undefined : element.get(name)
}
