import type { EditableElement } from "../../office-files/index.ts"
import { createElement } from "./createElement.ts"
import { locateShapeTree } from "./locate.ts"

/** Puts a new drawing over all others. Its XML has the usual prefixes `p` and `a`. */
export function insertDrawing(root: EditableElement, xml: string): EditableElement {
  const tree = locateShapeTree(root)
  const drawing = createElement(tree, xml)
  tree.insert(drawing, tree.child("extLst") ?? null)
  return drawing
}
