import { history } from "prosemirror-history"
import { keymap } from "prosemirror-keymap"
import { Slice, type Node } from "prosemirror-model"
import { EditorState, type Plugin, type Transaction } from "prosemirror-state"
import { tableEditing } from "prosemirror-tables"
import { EditorView, type NodeViewConstructor } from "prosemirror-view"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { MARKDOWN_CLASS } from "../../../parts/markdown/index.ts"
import {
  CUSTOM_EMOJI_HYDRATION_META,
  InlineViews,
  markdownInputRules,
  placeholderPlugin,
  trailingParagraphAfterRichBlock,
  type TriggerEditor
} from "../../rich-text/index.ts"
import { HeadingEnterBehavior } from "../blocks/HeadingEnterBehavior.ts"
import { createCodeBlockWithLanguage } from "../code/createCodeBlockWithLanguage.ts"
import { readMarkedMarkdown } from "../compare/readMarkedMarkdown.ts"
import { MarkdownFile } from "../document/MarkdownFile.ts"
import { markdownFileSchema } from "../document/markdownFileSchema.ts"
import { readMarkdown } from "../document/readMarkdown.ts"
import { MathBehavior } from "../math/MathBehavior.ts"
import { noteMarks } from "../notes/noteMarks.ts"
import { createPasteHandlers } from "../paste/createPasteHandlers.ts"
import { fileKeymap } from "./fileKeymap.ts"
import type { FileMarkdownEditorOptions } from "./FileMarkdownEditorOptions.ts"
import { taskItemView, taskInputRules } from "./taskItems.ts"

/** Writing out a long file costs more than a key may. */
const READ_DELAY_MS = 100

const MOST_SENT = 20

/** A markdown file as a document to edit. It outlives the elements that show it. */
export class FileMarkdownEditor implements TriggerEditor {
  readonly inlineViews = new InlineViews()
  readonly markdown = { parse: (text: string) => readMarkdown(text).doc }
  #options: FileMarkdownEditorOptions
  #file: MarkdownFile
  /** The file's text as the owner and the editor last knew it together. */
  #text: string
  #state: EditorState
  #view: EditorView | null = null
  #isEditable: boolean
  /** The file's own state while a comparison is shown, whose marks belong to no file. */
  #edited: EditorState | null = null
  #activeOptionId: string | null = null
  #reading: ReturnType<typeof setTimeout> | null = null
  /** Texts that went to the owner and did not come back yet. */
  #sent: readonly string[] = []
  readonly #listeners = new Listeners()

  constructor(options: FileMarkdownEditorOptions) {
    this.#options = options
    this.#text = options.content
    this.#isEditable = !options.isReadOnly
    this.#file = new MarkdownFile(options.content)
    this.#state = EditorState.create({ doc: this.#file.doc, plugins: this.#createPlugins() })
  }

  get state(): EditorState {
    return this.#state
  }

  get view(): EditorView | null {
    return this.#view
  }

  get isEditable(): boolean {
    return this.#isEditable
  }

  /** Hears of every change of the document, the selection and the focus. */
  readonly subscribe = this.#listeners.subscribe

  setOptions(options: FileMarkdownEditorOptions): void {
    this.#options = options
    // Asks the view to read its attributes and the placeholder anew.
    this.#view?.setProps({})
  }

  /** Shows the document in `place` until the returned function is called. */
  mount(place: HTMLElement): () => void {
    const view = new EditorView(place, {
      state: this.#state,
      dispatchTransaction: (transaction) => this.dispatch(transaction),
      editable: () => this.#isEditable,
      attributes: () => ({
        class: MARKDOWN_CLASS,
        role: "textbox",
        "aria-multiline": "true",
        "aria-label": this.#options.label,
        "aria-readonly": String(!this.#isEditable),
        ...(this.#activeOptionId !== null && { "aria-activedescendant": this.#activeOptionId })
      }),
      nodeViews: {
        custom_emoji: this.inlineViews.create,
        image: this.inlineViews.create,
        list_item: taskItemView(() => this.#options.taskLabel),
        table: drawTable
      },
      // With such a key the toolkit would select the whole block.
      handleClick: (_view, _position, event) => isMeant(event) && linkOf(event) !== null,
      handleDOMEvents: {
        // A file's links lead to other files, not to pages of the app.
        click: (_view, event) => {
          const link = linkOf(event)
          if (!link) return
          event.preventDefault()
          if (!this.#isEditable || isMeant(event)) {
            this.#options.onOpenLink?.(link.getAttribute("href") ?? "", link)
          }
        },
        focus: () => this.#listeners.tell(),
        blur: () => {
          this.readNow()
          this.#listeners.tell()
        }
      }
    })
    this.#view = view
    this.#listeners.tell()
    return () => {
      this.readNow()
      this.#view = null
      view.destroy()
      this.#listeners.tell()
    }
  }

  dispatch(transaction: Transaction): void {
    const before = this.#state.doc
    this.#state = this.#state.apply(transaction)
    this.#view?.updateState(this.#state)
    const isChange = this.#state.doc !== before && transaction.getMeta(SYNC_META) !== true
    if (isChange && transaction.getMeta(CUSTOM_EMOJI_HYDRATION_META) !== true) {
      this.#options.onContentChange?.()
      this.#reading ??= setTimeout(() => this.readNow(), READ_DELAY_MS)
    }
    this.#listeners.tell()
  }

  /** Hands over what was typed and did not reach the owner yet. */
  readNow(): boolean {
    if (this.#reading === null) return false
    clearTimeout(this.#reading)
    this.#reading = null
    try {
      const text = this.getMarkdown()
      const changed = this.#text
      if (text === changed) return false
      this.#text = text
      this.#sent = [...this.#sent, text].slice(-MOST_SENT)
      this.#options.onMarkdownChange?.(text, changed)
      return true
    } catch (error) {
      this.#options.onError?.("Failed to get markdown from editor", error)
      return false
    }
  }

  /** The file's text. Never what a comparison shows. */
  getMarkdown(): string {
    return this.#file.write((this.#edited ?? this.#state).doc)
  }

  setEditable(isEditable: boolean): void {
    if (this.#isEditable === isEditable) return
    this.#isEditable = isEditable
    this.#view?.setProps({})
  }

  /** Shows the file's text, which somebody else may have changed. What stayed keeps the cursor. */
  setContent(text: string): void {
    const echo = this.#sent.lastIndexOf(text)
    this.#sent = this.#sent.slice(echo + 1)
    if (this.#edited) this.#setState(this.#edited)
    this.#edited = null
    if (echo >= 0 || text === this.#text) return
    // What was typed meanwhile goes first. The owner decides what becomes of both.
    if (this.readNow()) return
    const file = new MarkdownFile(text)
    this.#show(file.doc)
    file.adopt(this.#state.doc)
    this.#file = file
    this.#text = text
  }

  /** Shows text with markers around its changed lines. `text` is what the file holds. */
  showComparison(markedText: string, text: string): void {
    const doc = readMarkedMarkdown(markedText)
    this.setContent(text)
    this.#edited = this.#state
    this.#setState(EditorState.create({ doc, plugins: this.#state.plugins }))
  }

  addPlugin(plugin: Plugin): () => void {
    this.#setPlugins([plugin, ...this.#state.plugins])
    return () => this.#setPlugins(this.#state.plugins.filter((other) => other !== plugin))
  }

  setActiveOption(id: string | null): void {
    if (this.#activeOptionId === id) return
    this.#activeOptionId = id
    this.#view?.setProps({})
  }

  focus(): void {
    this.#view?.focus()
  }

  #setPlugins(plugins: readonly Plugin[]): void {
    this.#edited &&= this.#edited.reconfigure({ plugins })
    this.#setState(this.#state.reconfigure({ plugins }))
  }

  #setState(state: EditorState): void {
    this.#state = state
    this.#view?.updateState(state)
    this.#listeners.tell()
  }

  #show(doc: Node): void {
    const { tr, doc: shown } = this.#state
    const start = shown.content.findDiffStart(doc.content)
    const ends = shown.content.findDiffEnd(doc.content)
    if (start === null || !ends) return
    // Equal text on both sides of the change may be counted to both.
    const overlap = Math.max(0, start - Math.min(ends.a, ends.b))
    tr.replace(start, ends.a + overlap, doc.slice(start, ends.b + overlap))
    // Where parts of several blocks fit together in another way, the whole document is the way out.
    const isSame = tr.doc.eq(doc)
    const shownAnew = isSame
      ? tr
      : this.#state.tr.replace(0, shown.content.size, new Slice(doc.content, 0, 0))
    this.dispatch(shownAnew.setMeta(SYNC_META, true).setMeta("addToHistory", false))
  }

  #createPlugins() {
    return [
      HeadingEnterBehavior,
      createPasteHandlers({
        editor: this,
        isReady: () => this.#view !== null,
        isFormatting: () => this.#options.formatOnPaste !== false,
        onError: (message, error) => this.#options.onError?.(message, error)
      }),
      ...MathBehavior,
      ...markdownInputRules(markdownFileSchema, 6),
      taskInputRules(markdownFileSchema),
      keymap(fileKeymap(markdownFileSchema)),
      keymap({
        "Mod-s": () => {
          if (!this.#options.onSave) return false
          this.readNow()
          this.#options.onSave()
          return true
        }
      }),
      history(),
      tableEditing(),
      trailingParagraphAfterRichBlock(),
      createCodeBlockWithLanguage(this.#options.codeLabels ?? {}, this.inlineViews),
      noteMarks(),
      placeholderPlugin(() => this.#options.placeholder ?? "")
    ]
  }
}

/** A wide table is scrolled by itself. */
const drawTable: NodeViewConstructor = () => {
  const dom = document.createElement("div")
  dom.className = "tableWrapper"
  // By what it says: an English table stands at the left of an Arabic window, too.
  dom.dir = "auto"
  const table = dom.appendChild(document.createElement("table"))
  return { dom, contentDOM: table.createTBody() }
}

const linkOf = ({ target }: MouseEvent): HTMLElement | null =>
  target instanceof Element ? target.closest("a") : null

/** A click on a link of a text that can be edited sets the cursor there. */
const isMeant = ({ ctrlKey, metaKey }: MouseEvent): boolean => ctrlKey || metaKey

/** Marks a change that came from the file. */
const SYNC_META = "markdownFileSync"
