import type { Command } from "prosemirror-state"
import { sanitizeMarkdownUrl } from "#engines/markdown/index.ts"

/** False for an address that must not be used. One without a scheme is a page on the web. */
export function setLink(address: string): Command {
  return ({ selection, schema, tr }, dispatch) => {
    const typed = address.trim()
    const href = sanitizeMarkdownUrl(
      /^(?:[a-z][a-z\d+.-]*:|\/|#)/i.test(typed) ? typed : `https://${typed}`
    )
    if (!typed || href === null || selection.empty) return false
    dispatch?.(tr.addMark(selection.from, selection.to, schema.marks.link!.create({ href })))
    return true
  }
}

/** Takes the whole link at the position away, not its text. */
export function removeLinkAt(position: number): Command {
  return ({ doc, schema, tr }, dispatch) => {
    const place = doc.resolve(position)
    const link = schema.marks.link!.isInSet(place.marks())
    if (!link) return false
    const { parent } = place
    let from = place.index()
    let to = from + 1
    while (from > 0 && link.isInSet(parent.child(from - 1).marks)) from--
    while (to < parent.childCount && link.isInSet(parent.child(to).marks)) to++
    const sizes = parent.children.map((child) => child.nodeSize)
    const sum = (end: number) => sizes.slice(0, end).reduce((total, size) => total + size, 0)
    dispatch?.(tr.removeMark(place.start() + sum(from), place.start() + sum(to), link))
    return true
  }
}
