import { Fragment, type Node } from "prosemirror-model"
import { AllSelection, type EditorState, type Transaction } from "prosemirror-state"
import { getOwn } from "#shared/helpers/values/getOwn.ts"
import {
  findCustomEmojiShortcodes,
  type CustomEmojiCatalog,
  type CustomEmojiCatalogEntry
} from "#shared/records/custom-emoji/index.ts"
import { resolveAliasDescription } from "../../../parts/markdown/index.ts"

/** Marks a change that only shows shortcodes as pictures: the text stays the same. */
export const CUSTOM_EMOJI_HYDRATION_META = "customEmojiHydration"

/** Text that is shown as it is written. */
const literalMarks = new Set(["link", "code", "source"])

export interface HydrationOptions {
  /** Takes every well-formed shortcode for an emoji, such as before the catalogue is there. */
  readonly assumeShortcodesExist?: boolean
  readonly hydrateShortcodes?: boolean
  /** Where somebody writes. A shortcode around it stays text. */
  readonly skipSelectionRange?: { readonly from: number; readonly to: number } | undefined
}

/** The document with its shortcodes as pictures, or the same object when it has none. */
export function hydrateCustomEmojiNodes(
  document: Node,
  catalog: CustomEmojiCatalog,
  {
    assumeShortcodesExist = false,
    hydrateShortcodes = true,
    skipSelectionRange: skipped
  }: HydrationOptions = {}
): Node {
  const emoji = document.type.schema.nodes.custom_emoji
  const isKnown = assumeShortcodesExist || Object.keys(catalog).length > 0
  if (!emoji || !hydrateShortcodes || !isKnown) return document

  const hydrateText = (node: Node, start: number): readonly Node[] => {
    const { text = "" } = node
    const isLiteral = node.marks.some(({ type }) => literalMarks.has(type.name))
    if (!text.includes(":") || isLiteral) return [node]
    const pieces: Node[] = []
    let end = 0
    for (const match of findCustomEmojiShortcodes(text)) {
      const entry = getOwn(catalog, match.shortcode)
      const isWrittenOn =
        skipped && skipped.from < start + match.end && skipped.to > start + match.start
      if (isWrittenOn || !(entry || assumeShortcodesExist)) continue
      if (match.start > end) pieces.push(node.cut(end, match.start))
      pieces.push(emoji.create(emojiAttrs(match.shortcode, catalog, entry), null, node.marks))
      end = match.end
    }
    if (end === 0) return [node]
    return end < text.length ? [...pieces, node.cut(end)] : pieces
  }

  const hydrate = (node: Node, contentStart: number): Node => {
    if (node.type.spec.code) return node
    let position = contentStart
    let isChanged = false
    const children = node.children.flatMap((child) => {
      const start = position
      position += child.nodeSize
      const hydrated = child.isText
        ? hydrateText(child, start)
        : [child.isLeaf ? child : hydrate(child, start + 1)]
      isChanged ||= hydrated.length !== 1 || hydrated[0] !== child
      return hydrated
    })
    return isChanged ? node.copy(Fragment.fromArray(children)) : node
  }
  return hydrate(document, 0)
}

export function emojiAttrs(
  shortcode: string,
  catalog: CustomEmojiCatalog,
  entry: CustomEmojiCatalogEntry | undefined
) {
  const description = entry ? resolveAliasDescription(catalog, shortcode, entry) : null
  return { shortcode, asset: entry?.asset ?? "", description }
}

/** Brings the editor to the hydrated document. Undo does not see it. */
export function createCustomEmojiHydrationTransaction(
  { doc, selection, tr }: EditorState,
  hydrated: Node
): Transaction | null {
  if (hydrated === doc) return null
  const start = doc.content.findDiffStart(hydrated.content)
  const ends = doc.content.findDiffEnd(hydrated.content)
  if (start === null || !ends) return null
  // Equal text on both sides of the change may be counted to both.
  const overlap = Math.max(0, start - Math.min(ends.a, ends.b))
  tr.replace(start, ends.a + overlap, hydrated.slice(start, ends.b + overlap))
  if (selection instanceof AllSelection) tr.setSelection(new AllSelection(tr.doc))
  return tr.setMeta("addToHistory", false).setMeta(CUSTOM_EMOJI_HYDRATION_META, true)
}
