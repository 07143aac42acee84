import { EditableElement } from "../../office-files/index.ts"

/** A new element with the attributes of another, and those of its children that are wanted. */
export function copyElement(
  element: EditableElement,
  name = element.name,
  isWanted: (child: EditableElement) => boolean = () => true
): EditableElement {
  const copy = EditableElement.create(name)
  for (const attribute of element.attributeNames) copy.set(attribute, element.get(attribute))
  for (const child of element.elements) if (isWanted(child)) copy.insert(child.clone())
  return copy
}
