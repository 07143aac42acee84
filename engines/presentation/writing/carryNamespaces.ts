import type { EditableElement } from "../../office-files/index.ts"

const PREFIX = /[<\s/]([^\s<>/=:"']+):[^\s<>/=:"']+/g

/**
 * Declares on an element what its prefixes stand for where it is now, as far as they stand for something else,
 * or for nothing, in its new parent. To be called before it moves there.
 */
export function carryNamespaces(element: EditableElement, parent: EditableElement): void {
  const prefixes = new Set(Array.from(element.toString().matchAll(PREFIX), ([, name]) => name!))
  for (const prefix of ["", ...prefixes]) {
    const namespace = element.namespaceOf(prefix)
    if (namespace === undefined || namespace === parent.namespaceOf(prefix)) continue
    element.set(prefix === "" ? "xmlns" : `xmlns:${prefix}`, namespace)
  }
}
