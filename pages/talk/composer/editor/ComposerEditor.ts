/*
 * Keeps the ProseMirror state of a composer and lets changes of its text run through `dispatch`,
 * whether they come from the view, a key or a caller. `dispatch` applies the transaction, settles
 * the files of chips that went or came, updates the view if there is one, and then tells the owner
 * and the subscribers. Because the state lives apart from the view, text can be set and read while
 * nothing is mounted. Callbacks look into `#options` when they run, so `setOptions` can exchange
 * them without new plugins.
 */
import { history } from "prosemirror-history"
import { keymap } from "prosemirror-keymap"
import type { Node } from "prosemirror-model"
import { EditorState, Plugin, Selection, type Transaction } from "prosemirror-state"
import { tableEditing } from "prosemirror-tables"
import { EditorView } from "prosemirror-view"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import {
  InlineViews,
  isComposing,
  isEmptyDocument,
  markdownInputRules,
  placeholderPlugin,
  trailingParagraphAfterRichBlock
} from "../../../editors/rich-text/index.ts"
import {
  composerBaseSchema,
  CUSTOM_EMOJI_NODE_NAME,
  PASTED_TEXT_NODE_NAME,
  SLASH_NODE_NAME
} from "../content/composerSchema.ts"
import type { EditorContent, SlashNodeAttrs } from "../content/EditorContent.ts"
import { parseEditorContent } from "../content/parseEditorContent.ts"
import { readPlainLines, writePlainLines } from "../content/plainLines.ts"
import { serializeEditorDocument } from "../content/serializeEditorDocument.ts"
import { customEmojiPlugin, HYDRATE_META } from "../custom-emoji/customEmojiPlugin.ts"
import { chipsOf, getDeletedSlashNodes, removeChips, replaceRangeWithChip } from "./chipCommands.ts"
import { composerKeymap, plainKeymap } from "./composerKeymap.ts"
import { insertTranscript } from "./dictation/insertTextIntoRichInput.ts"
import { getFormattingLeafText } from "./formatting/getFormattingLeafText.ts"
import { fetchImageFiles } from "./paste/clipboardImages.ts"
import { createPasteHandlers } from "./paste/createPasteHandlers.ts"
import { typingScrollPlugin } from "./plugins/typingScrollPlugin.ts"
import type { RichTextEditorHandle } from "./RichTextEditorHandle.ts"
import type { EditorSummary, RichTextEditorProps } from "./RichTextEditorProps.ts"

export type EditorOptions = Omit<RichTextEditorProps, "ref" | "children" | "className">

type BeforeInputListener = (event: InputEvent, view: EditorView) => boolean

/** The document of one composer with all that acts on it. It outlives the elements that show it. */
export class ComposerEditor implements RichTextEditorHandle {
  /**
   * Makes the elements for chips, pasted texts and emojis that `mount` hands to the view;
   * `DrawnNodes` fills them through portals.
   */
  readonly inlineViews = new InlineViews()
  #options: EditorOptions
  #state: EditorState
  #view: EditorView | null = null
  /**
   * The last result of `getContent` with the document it was written from. ProseMirror documents
   * never change in place, so the same object means the same content and need not be written
   * again.
   */
  #written: { readonly document: unknown; readonly content: EditorContent } | null = null
  /** As it was when the focus last left, for what is dictated elsewhere. */
  #stateAtBlur: EditorState | null = null
  #activeOptionId: string | null = null
  readonly #listeners = new Listeners()
  readonly #inputListeners = new Set<BeforeInputListener>()

  constructor(options: EditorOptions) {
    // Has to be set first: reading the content and creating the plugins both ask for
    // `isPlainText`.
    this.#options = options
    this.#state = EditorState.create({
      doc: this.#read(options.initialContent ?? []),
      plugins: this.#createPlugins()
    })
  }

  get isPlainText(): boolean {
    return this.#options.isPlainText === true
  }

  get state(): EditorState {
    return this.#state
  }

  get view(): EditorView | null {
    return this.#view
  }

  /** Hears of every change of the document, the selection and the focus. */
  readonly subscribe = this.#listeners.subscribe

  setOptions(options: EditorOptions): void {
    const before = this.#options
    this.#options = options
    if (!this.#view) return
    // These four show in the view, through its attributes, its `editable` or the placeholder.
    // Callbacks are left out, as they are looked up when called.
    const isSame = (["label", "placeholder", "suggestion", "isDisabled"] as const).every(
      (name) => before[name] === options[name]
    )
    if (before.customEmojiCatalog !== options.customEmojiCatalog) {
      this.dispatch(this.#state.tr.setMeta(HYDRATE_META, true))
    }
    // Asks the view to read its attributes and the placeholder anew.
    if (!isSame) this.#view.setProps({})
  }

  /** Shows the document in `place` until the returned function is called. */
  mount(place: HTMLElement): () => void {
    const view = new EditorView(place, {
      state: this.#state,
      // With this given, the view does not apply transactions itself. It gets the new state back
      // from `dispatch`, so `#state` stays the one that counts.
      dispatchTransaction: (transaction) => this.dispatch(transaction),
      editable: () => !this.#options.isDisabled,
      attributes: () => this.#attributes(),
      nodeViews: {
        [SLASH_NODE_NAME]: this.inlineViews.create,
        [PASTED_TEXT_NODE_NAME]: this.inlineViews.create,
        [CUSTOM_EMOJI_NODE_NAME]: this.inlineViews.create
      }
    })
    this.#view = view
    this.#listeners.tell()
    return () => {
      // Cleared before the view is destroyed, so that nothing set off on the way reaches a view
      // that is half gone. Text, selection and undo history remain in `#state` for the next mount.
      this.#view = null
      view.destroy()
      this.#listeners.tell()
    }
  }

  dispatch(transaction: Transaction): void {
    const before = this.#state
    this.#state = before.apply(transaction)
    // A transaction that only moves the selection keeps the same document object. `onChange` is
    // then not called, but the subscribers hear of it.
    const isChanged = before.doc !== this.#state.doc
    if (isChanged) {
      // Both steps stand before the update of the view and `onChange`, because `#restoreFiles` may
      // take chips out of `#state` again. View and owner thus see the corrected document and not
      // the one in between.
      this.#reportDeletedFiles(before.doc)
      this.#restoreFiles(before.doc)
    }
    this.#view?.updateState(this.#state)
    if (isChanged) this.#options.onChange?.(this.summary())
    this.#listeners.tell()
  }

  /** Plugins of children stand before the others, so that an open list sees the keys first. */
  addPlugin(plugin: Plugin): () => void {
    this.#setPlugins([plugin, ...this.#state.plugins])
    return () => this.#setPlugins(this.#state.plugins.filter((other) => other !== plugin))
  }

  /** Tells assistive technology which option of an open list the keys are on. */
  setActiveOption(id: string | null): void {
    if (this.#activeOptionId === id) return
    this.#activeOptionId = id
    this.#view?.setProps({})
  }

  /** Hears of text before it is typed. A listener that answers true has taken it. */
  onBeforeInput(listener: BeforeInputListener): () => void {
    this.#inputListeners.add(listener)
    return () => this.#inputListeners.delete(listener)
  }

  summary(): EditorSummary {
    const { doc } = this.#state
    return { isEmpty: isEmptyDocument(doc), hasText: hasText(this.#state), chips: chipsOf(doc) }
  }

  getContent(): EditorContent {
    const { doc } = this.#state
    if (this.#written?.document !== doc) {
      const write = this.isPlainText ? writePlainLines : serializeEditorDocument
      this.#written = { document: doc, content: write(doc) }
    }
    return this.#written.content
  }

  setContent(content: EditorContent): void {
    const document = this.#read(content)
    // Replaces the text within the present state instead of creating another, so the plugins and
    // the undo history live on.
    const transaction = this.#state.tr.replaceWith(
      0,
      this.#state.doc.content.size,
      document.content
    )
    // The end is looked up in `transaction.doc`, since ProseMirror refuses a selection that
    // belongs to another document than the one the transaction has reached.
    this.dispatch(transaction.setSelection(Selection.atEnd(transaction.doc)).scrollIntoView())
  }

  getPlainText(): string {
    const { doc } = this.#state
    return doc.textBetween(0, doc.content.size, "\n", leafText)
  }

  /** Whoever comes to a text for the first time goes on with it. */
  focus(place = this.#stateAtBlur || this.hasFocus() ? undefined : "end"): void {
    const { doc, tr } = this.#state
    // Without a place the selection stays as it is. That holds once the editor has been left or
    // while it has the focus; before that the default is the end.
    if (place) {
      const selection = place === "start" ? Selection.atStart(doc) : Selection.atEnd(doc)
      this.dispatch(tr.setSelection(selection))
    }
    this.#view?.focus()
  }

  hasFocus(): boolean {
    return this.#view?.hasFocus() ?? false
  }

  isCursorAt(edge: "start" | "end"): boolean {
    const { selection, doc } = this.#state
    // Compared with the outermost cursor and not with 0, which lies before the first paragraph. In
    // a single empty paragraph both edges are position 1, so both questions are answered with
    // true. A selected range never counts.
    const outermost = edge === "start" ? Selection.atStart(doc) : Selection.atEnd(doc)
    return selection.empty && selection.head === outermost.head
  }

  /**
   * Takes the way of a typed key: the listeners for `beforeinput` are asked first, then the
   * plugins that handle text input, and the text is inserted only if nobody has taken it. Without
   * a view there is nobody to ask.
   */
  typeText(text: string): void {
    this.dispatch(this.#state.tr.setSelection(Selection.atEnd(this.#state.doc)))
    const view = this.#view
    // A function, because a listener may change the state in between. Each call starts from the
    // current one; ProseMirror refuses a transaction made for another document.
    const typed = () => this.#state.tr.insertText(text).scrollIntoView()
    if (!view) {
      this.dispatch(typed())
      return
    }
    const event = new InputEvent("beforeinput", {
      data: text,
      inputType: "insertText",
      bubbles: true,
      cancelable: true
    })
    // False means that a listener called `preventDefault`, as the `beforeinput` handler below does
    // for text that was taken.
    if (!view.dom.dispatchEvent(event)) return
    const { from, to } = this.#state.selection
    const isTaken = view.someProp("handleTextInput", (take) => take(view, from, to, text, typed))
    if (!isTaken) this.dispatch(typed())
  }

  replaceRangeWithChip(from: number, to: number, attrs: SlashNodeAttrs): void {
    this.dispatch(replaceRangeWithChip(this.#state, from, to, attrs))
  }

  insertSlashNodeAtCursor(attrs: SlashNodeAttrs): void {
    const { from, to } = this.#state.selection
    this.replaceRangeWithChip(from, to, attrs)
  }

  insertTextAt(text: string, position: number, callbackAction?: () => void): void {
    // Positions count the borders of nodes too: a single paragraph "Hi" has size 4 and its text
    // begins at 1. Outside the document nothing is inserted, and `callbackAction` is not called.
    if (position < 0 || position > this.#state.doc.content.size) return
    this.dispatch(this.#state.tr.insertText(text, position))
    callbackAction?.()
  }

  insertTranscriptInRichInput({ transcript }: { readonly transcript: string }): void {
    // The selection from the last blur counts only while the document is still the same object,
    // since its positions belong to that text. After an edit from elsewhere `insertTranscript` is
    // given no selection.
    const left = this.#stateAtBlur?.doc === this.#state.doc ? this.#stateAtBlur : null
    const { selection } = (this.hasFocus() ? this.#state : left) ?? {}
    const transaction = insertTranscript(this.#state, selection, transcript)
    if (transaction) this.dispatch(transaction)
  }

  #read(content: EditorContent): Node {
    return this.isPlainText
      ? readPlainLines(content, composerBaseSchema)
      : parseEditorContent(content)
  }

  #createPlugins(): Plugin[] {
    // Decided once, when the editor is built, so `isPlainText` has to keep its first value.
    const formatting = this.isPlainText
      ? [keymap(plainKeymap)]
      : [...markdownInputRules(composerBaseSchema), keymap(composerKeymap(composerBaseSchema))]
    // ProseMirror asks the plugins in this order and stops at the first that handles an event. The
    // keys of the surrounding composer therefore come before the key maps.
    return [
      this.#composerKeys(),
      createPasteHandlers({
        isPlainText: this.isPlainText,
        onTextPasted: (text) => this.#options.onTextPasted?.(text),
        onFiles: (files, origin) => {
          this.#options.onFiles?.(files, origin)
          // Tells the paste handlers whether anybody receives files here.
          return this.#options.onFiles !== undefined
        },
        onImageSources: async (sources) => {
          // Fetching takes time, so `onFiles` is looked up afterwards and is the one valid by
          // then. If no image could be had, it is not called.
          const files = await fetchImageFiles(sources)
          if (files.length > 0) this.#options.onFiles?.(files, "paste")
        }
      }),
      ...formatting,
      history(),
      tableEditing(),
      trailingParagraphAfterRichBlock(),
      customEmojiPlugin({
        getCatalog: () => this.#options.customEmojiCatalog,
        isComposing: () => this.#view?.composing ?? false
      }),
      placeholderPlugin(() => (this.#options.suggestion ? "" : (this.#options.placeholder ?? ""))),
      typingScrollPlugin()
    ]
  }

  /** What the composer around the editor has to say about keys, typed text and the focus. */
  #composerKeys(): Plugin {
    return new Plugin({
      props: {
        // The toolkit hears of a composition a moment later than the first key of it.
        handleKeyDown: (_view, event) =>
          !isComposing(event) &&
          ((this.#options.onKeyDown?.(event) ?? false) || this.#takeSuggestion(event)),
        handleDOMEvents: {
          // Runs before ProseMirror's own key handling. True keeps the key from `handleKeyDown`
          // and the key maps, without preventing what the browser does with it.
          keydown: (_view, event) => this.#options.isLeftToCommands?.(event) ?? false,
          beforeinput: (view, event) => {
            // Deletions, line breaks and text still being composed are not offered to the
            // listeners.
            if (event.inputType !== "insertText" || event.isComposing) return false
            // The first listener that answers true ends the round. The copy of the set lets a
            // listener remove itself while it is being asked.
            const isTaken = [...this.#inputListeners].some((listen) => listen(event, view))
            if (isTaken) event.preventDefault()
            return isTaken
          },
          focus: () => {
            this.#options.onFocusChange?.(true)
            this.#listeners.tell()
          },
          blur: () => {
            this.#stateAtBlur = this.#state
            this.#options.onFocusChange?.(false)
            this.#listeners.tell()
          }
        }
      }
    })
  }

  #takeSuggestion({ key, shiftKey }: KeyboardEvent): boolean {
    const { suggestion } = this.#options
    // Tab takes the suggestion only in an empty document. In other cases false lets the key go on
    // to the key maps.
    if (key !== "Tab" || shiftKey || !suggestion || !isEmptyDocument(this.#state.doc)) return false
    this.typeText(suggestion)
    return true
  }

  #attributes(): Record<string, string> {
    const { label, placeholder, isDisabled } = this.#options
    return {
      "data-composer": "editor",
      role: "textbox",
      "aria-multiline": "true",
      "aria-label": label,
      ...(placeholder && { "aria-placeholder": placeholder }),
      ...(isDisabled && { "aria-disabled": "true" }),
      ...(this.#activeOptionId && { "aria-activedescendant": this.#activeOptionId })
    }
  }

  #reportDeletedFiles(before: Node): void {
    const { deleteFileByInlinePositionId } = this.#options
    if (!deleteFileByInlinePositionId) return
    // Gives the chips that were in the old document and are gone from the new one.
    for (const { selectedValue } of getDeletedSlashNodes(before, this.#state.doc)) {
      deleteFileByInlinePositionId(selectedValue)
    }
  }

  #restoreFiles(before: Node): void {
    const { restoreFileByInlinePositionId: restore } = this.#options
    if (!restore) return
    // The same comparison with the documents exchanged gives the chips that have just come, for
    // instance by undoing a deletion. `restore` is asked for file chips alone; those it answers
    // with false have lost their file and are removed.
    const lost = getDeletedSlashNodes(this.#state.doc, before).filter(
      ({ slashType, selectedValue }) => slashType === "inline-file" && !restore(selectedValue)
    )
    if (lost.length > 0) {
      // Applied directly, since `dispatch` is still at work on this change. Kept out of the
      // history, so that undo has no step that brings the chip back without its file.
      this.#state = this.#state.apply(removeChips(this.#state, lost).setMeta("addToHistory", false))
    }
  }

  #setPlugins(plugins: readonly Plugin[]): void {
    // Plugins that stay keep their state under `reconfigure`, so an opened or closed list does not
    // cost the undo history. The document is the same, and nobody is told.
    this.#state = this.#state.reconfigure({ plugins })
    this.#view?.updateState(this.#state)
  }
}

function hasText({ doc }: EditorState): boolean {
  let isFound = false
  doc.descendants((node) => {
    // White space and slash chips are no text, but an emoji is, through its `:shortcode:`.
    // Returning false merely spares the children; for the siblings that follow, `||=` skips the
    // test.
    isFound ||= node.type.name !== SLASH_NODE_NAME && /\S/.test(node.text ?? leafText(node))
    return !isFound
  })
  return isFound
}

function leafText(node: Node): string {
  return node.type.name === CUSTOM_EMOJI_NODE_NAME
    ? `:${node.attrs.shortcode}:`
    : getFormattingLeafText(node)
}
