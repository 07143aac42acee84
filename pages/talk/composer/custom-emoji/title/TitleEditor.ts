/*
 * Keeps a title as a ProseMirror document of one line and tells its owner the text, with emojis as
 * shortcodes. The state lives here and not in the view, so it exists before `mount` and outlasts
 * an unmount. Typing, pastes, chosen emojis and values from outside all pass through `#dispatch`,
 * which updates the state, the view, the owner and the subscribers in that order. Options are read
 * at the moment of use, so replacing them is enough to change the catalog, the limit or the
 * handlers.
 */
import { chainCommands, deleteSelection } from "prosemirror-commands"
import { history, redo, undo } from "prosemirror-history"
import { keymap } from "prosemirror-keymap"
import { Fragment, Slice } from "prosemirror-model"
import { AllSelection, EditorState, Plugin, Selection, type Transaction } from "prosemirror-state"
import { EditorView } from "prosemirror-view"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { CustomEmojiCatalog } from "#shared/records/custom-emoji/index.ts"
import {
  createReplaceRangeWithCustomEmojiTransaction,
  emojiAttrs,
  InlineViews,
  isComposing
} from "../../../../editors/rich-text/index.ts"
import { CUSTOM_EMOJI_NODE_NAME } from "../../content/composerSchema.ts"
import { customEmojiPlugin } from "../customEmojiPlugin.ts"
import {
  deleteAdjacentCustomEmojiBackward,
  deleteAdjacentCustomEmojiForward
} from "./deleteAdjacentCustomEmoji.ts"
import { createTitleDocument, getTitleText, toOneLine } from "./titleDocument.ts"
import {
  BYPASS_TITLE_MAX_LENGTH_META,
  createTitleMaxLengthPlugin,
  fitPastedTitleTextToMaxLength
} from "./titleMaxLength.ts"
import type { TitleTrigger } from "./titleTrigger.ts"

export interface TitleEditorOptions {
  readonly value: string
  readonly onChange: (value: string) => void
  /** Sees every key before the field does. True: the key is used up. */
  readonly onKeyDown: (event: KeyboardEvent) => boolean
  readonly label: string
  readonly catalog: CustomEmojiCatalog
  readonly maxLength?: number | undefined
}

/** One line with emojis of the workspace. */
export class TitleEditor {
  readonly inlineViews = new InlineViews()
  #options: TitleEditorOptions
  #state: EditorState
  #view: EditorView | null = null
  readonly #listeners = new Listeners()

  constructor(options: TitleEditorOptions, isSelected: boolean) {
    this.#options = options
    const doc = createTitleDocument(options.value, options.catalog)
    // An empty title has nothing to select, so it gets a plain caret.
    const isAllSelected = isSelected && options.value !== ""
    this.#state = EditorState.create({
      doc,
      selection: isAllSelected ? new AllSelection(doc) : Selection.atEnd(doc),
      plugins: this.#createPlugins()
    })
  }

  get state(): EditorState {
    return this.#state
  }

  get view(): EditorView | null {
    return this.#view
  }

  readonly subscribe = this.#listeners.subscribe

  setOptions(options: TitleEditorOptions): void {
    this.#options = options
    // After typing, the owner hands the same text back. Replacing the document then would throw
    // the caret to the end on every letter.
    if (options.value === getTitleText(this.#state.doc)) return
    const { tr } = this.#state
    const { content } = createTitleDocument(options.value, options.catalog)
    // A value from the owner is no typing, so it is marked to bypass the length limit.
    tr.replaceWith(0, tr.doc.content.size, content).setMeta(BYPASS_TITLE_MAX_LENGTH_META, true)
    // The end is looked up in `tr.doc`, after the replacement, because the old positions no longer
    // hold. The options are already the new ones, so `onChange` stays quiet unless the document's
    // text differs from the value, as when a line break became a space.
    this.#dispatch(tr.setSelection(Selection.atEnd(tr.doc)))
  }

  mount(place: HTMLElement): () => void {
    const view = new EditorView(place, {
      state: this.#state,
      // Takes the place of the view's own update, which would leave `#state` behind.
      dispatchTransaction: (transaction) => this.#dispatch(transaction),
      attributes: () => ({ role: "textbox", "aria-label": this.#options.label }),
      nodeViews: { [CUSTOM_EMOJI_NODE_NAME]: this.inlineViews.create }
    })
    this.#view = view
    return () => {
      // Cleared first, so that nothing dispatched from now on reaches a view that is being
      // destroyed.
      this.#view = null
      view.destroy()
    }
  }

  /** False when the title would become too long. */
  chooseEmoji({ start, end }: TitleTrigger, shortcode: string): boolean {
    const { catalog } = this.#options
    const attrs = emojiAttrs(shortcode, catalog, catalog[shortcode])
    const before = this.#state.doc
    const change = createReplaceRangeWithCustomEmojiTransaction(this.#state, start, end, attrs)
    if (change) this.#dispatch(change)
    // Compared by identity: a transaction that a plugin filters out leaves the very same document,
    // and so does a missing change.
    return this.#state.doc !== before
  }

  #dispatch(transaction: Transaction): void {
    // The state must be set before anyone is told, since `onChange` and the subscribers may read
    // it at once.
    this.#state = this.#state.apply(transaction)
    this.#view?.updateState(this.#state)
    const value = getTitleText(this.#state.doc)
    if (value !== this.#options.value) this.#options.onChange(value)
    this.#listeners.tell()
  }

  /**
   * The order matters, as the first plugin that handles a key ends the search. The owner's handler
   * comes before the keymap, so it can use Enter before the keymap swallows it. Keys of an input
   * method skip the owner's handler.
   */
  #createPlugins(): Plugin[] {
    return [
      new Plugin({
        props: {
          handleKeyDown: (_view, event) => !isComposing(event) && this.#options.onKeyDown(event),
          handlePaste: (view, event) => this.#paste(view, event)
        }
      }),
      keymap({
        "Mod-z": undo,
        "Mod-y": redo,
        "Mod-Shift-z": redo,
        Backspace: chainCommands(deleteSelection, deleteAdjacentCustomEmojiBackward),
        Delete: chainCommands(deleteSelection, deleteAdjacentCustomEmojiForward),
        // A title has one line.
        Enter: () => true
      }),
      history(),
      customEmojiPlugin({
        // Getters and not values, because the plugins are created once while the options change.
        getCatalog: () => this.#options.catalog,
        isComposing: () => this.#view?.composing ?? false
      }),
      createTitleMaxLengthPlugin(() => this.#options.maxLength)
    ]
  }

  #paste({ state }: EditorView, { clipboardData }: ClipboardEvent): boolean {
    // Without plain text the paste is left to ProseMirror.
    if (!clipboardData?.types.includes("text/plain")) return false
    const { maxLength, catalog } = this.#options
    const line = toOneLine(clipboardData.getData("text/plain"))
    const text =
      maxLength === undefined ? line : fitPastedTitleTextToMaxLength(state, line, maxLength)
    // With no room left the paste still counts as handled; false would let ProseMirror insert the
    // text itself.
    if (!text) return true
    // Building a whole title turns shortcodes in the pasted text into emoji nodes. Only its inline
    // content is inserted, so the slice is closed on both sides.
    const title = createTitleDocument(text, catalog).firstChild
    const slice = new Slice(title?.content ?? Fragment.empty, 0, 0)
    this.#dispatch(state.tr.replaceSelection(slice).scrollIntoView())
    return true
  }
}
