/*
 * Puts two functions on the global object, each of which opens an editor on a given text: one the
 * full React editor, the other a plain ProseMirror view with history and the base keymap. Both
 * take their element from `openPlace`, which first closes whatever was open, so one editor stands
 * in the page at a time. Each then leaves its own teardown in `close` for the next call.
 */
import { baseKeymap } from "prosemirror-commands"
import { history } from "prosemirror-history"
import { keymap } from "prosemirror-keymap"
import { EditorState, Selection, type Transaction } from "prosemirror-state"
import { EditorView } from "prosemirror-view"
import { useState } from "react"
import { flushSync } from "react-dom"
import { createRoot } from "react-dom/client"
import { EnglishTexts } from "../../../base/i18n/index.ts"
import { readMarkdown } from "../document/readMarkdown.ts"
import { MarkdownEditor } from "../editor/MarkdownEditor.tsx"
import "../../../base/design-system/styles.css"

/**
 * Does nothing at first, so that the first `openPlace` can call it like any later one.
 */
let close = () => {}

/** The editor of a file, whose owner keeps what it says. */
function openMarkdownEditor(text: string): void {
  const place = openPlace()
  const root = createRoot(place)
  // The render has to be finished here, since the next line looks for the textbox at once and
  // would find null after a merely scheduled one.
  flushSync(() => root.render(<File text={text} />))
  place.querySelector<HTMLElement>("[role=textbox]")!.focus()
  close = () => {
    root.unmount()
    place.remove()
  }
}

function File({ text }: { readonly text: string }) {
  const [content, setContent] = useState(text)
  return (
    <EnglishTexts>
      <MarkdownEditor label="File" content={content} onMarkdownChange={setContent} />
    </EnglishTexts>
  )
}

/** The toolkit alone, with the same document. */
function openBareView(text: string): void {
  const place = openPlace()
  place.className = "markdown-editor"
  const { doc } = readMarkdown(text)
  const plugins = [history(), keymap(baseKeymap)]
  const selection = Selection.atStart(doc)
  const view: EditorView = new EditorView(place.appendChild(document.createElement("div")), {
    state: EditorState.create({ doc, selection, plugins }),
    // The callback may name `view` because it runs only on a later dispatch, when the constant has
    // been assigned.
    dispatchTransaction: (transaction: Transaction) =>
      view.updateState(view.state.apply(transaction))
  })
  view.focus()
  close = () => {
    view.destroy()
    place.remove()
  }
}

function openPlace(): HTMLElement {
  close()
  const place = document.getElementById("root")!.appendChild(document.createElement("div"))
  place.style.height = "800px"
  return place
}

Object.assign(globalThis, { openMarkdownEditor, openBareView })
