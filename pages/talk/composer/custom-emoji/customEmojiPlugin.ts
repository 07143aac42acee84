import { Plugin } from "prosemirror-state"
import type { CustomEmojiCatalog } from "#shared/records/custom-emoji/index.ts"
import {
  createCustomEmojiHydrationTransaction,
  hydrateCustomEmojiNodes
} from "../../../editors/rich-text/index.ts"

export interface CustomEmojiPluginOptions {
  readonly getCatalog: () => CustomEmojiCatalog | undefined
  /** The letters of an input method must stay as they are until they are chosen. */
  readonly isComposing: () => boolean
}

/** Shows the shortcodes of known emojis as pictures, in what is typed, pasted and read back. */
export function customEmojiPlugin({ getCatalog, isComposing }: CustomEmojiPluginOptions): Plugin {
  return new Plugin({
    appendTransaction(transactions, before, state) {
      const catalog = getCatalog()
      const isSame = before.doc === state.doc && before.selection.eq(state.selection)
      const isAsked = transactions.some((transaction) => transaction.getMeta(HYDRATE_META))
      if (!catalog || isComposing() || (isSame && !isAsked)) return null
      const { from, to } = state.selection
      const hydrated = hydrateCustomEmojiNodes(state.doc, catalog, {
        skipSelectionRange: { from, to }
      })
      return createCustomEmojiHydrationTransaction(state, hydrated)
    }
  })
}

/** Asks for another look, such as after the catalogue has come. */
export const HYDRATE_META = "hydrateCustomEmojis"
