import { drawingName, EditableElement, siblingName } from "../../office-files/index.ts"

/** From XML with the usual prefixes `p` and `a`. It gets those that the parent's part has for them. */
export function createElement(parent: EditableElement, xml: string): EditableElement {
  const prefixes = new Map([
    ["p:", siblingName(parent, "")],
    ["a:", drawingName(parent, "")]
  ])
  const written = xml.replaceAll(/(?<=<\/?)[pa]:/g, (prefix) => prefixes.get(prefix)!)
  return EditableElement.parse(written)[0]!
}
