/*
 * Lets a script on the page mount either the full composer or a plain ProseMirror view holding the
 * same text, and paste into whichever has focus. Both openers share one close function: each calls
 * it to tear down the editor before it, then replaces it with its own teardown, so one editor
 * stands at a time. The page must have an element with the id root.
 */
import { baseKeymap } from "prosemirror-commands"
import { history } from "prosemirror-history"
import { keymap } from "prosemirror-keymap"
import { EditorState, Selection } from "prosemirror-state"
import { EditorView } from "prosemirror-view"
import { createRef, type RefObject } from "react"
import { flushSync } from "react-dom"
import { createRoot } from "react-dom/client"
import { EnglishTexts } from "../../../base/i18n/index.ts"
import { parseEditorContent } from "../content/parseEditorContent.ts"
import { ChatInput } from "../form/ChatInput.tsx"
import type { ChatInputHandle } from "../form/ChatInputHandle.ts"
import "../../../base/design-system/styles.css"

/**
 * Does nothing at first, so that the first opener can call it like any later one.
 */
let close = () => {}

/** The composer's editor, with all that it does on every key. */
function openComposer(text: string): void {
  close()
  const place = document.getElementById("root")!.appendChild(document.createElement("div"))
  const root = createRoot(place)
  const editor: RefObject<ChatInputHandle | null> = createRef()
  // Renders before returning, so the ref is already filled when focus is called right after.
  flushSync(() =>
    root.render(
      <EnglishTexts>
        <ChatInput
          ref={editor}
          onSubmit={() => true}
          defaultValues={{ message: [{ type: "text", content: text }] }}
        />
      </EnglishTexts>
    )
  )
  editor.current?.focus("end")
  close = () => {
    root.unmount()
    place.remove()
  }
}

/** The toolkit alone, with the same schema. */
function openBareView(text: string): void {
  close()
  const place = document.getElementById("root")!.appendChild(document.createElement("div"))
  place.className = "composer-editor"
  const doc = parseEditorContent([{ type: "text", content: text }])
  const plugins = [history(), keymap(baseKeymap)]
  const state = EditorState.create({ doc, selection: Selection.atEnd(doc), plugins })
  const view = new EditorView(place, { state })
  view.focus()
  close = () => {
    view.destroy()
    place.remove()
  }
}

/**
 * Keys are clipboard types such as text/plain. The event goes to the focused element, so an editor
 * must be open and focused first; a scripted event inserts nothing by itself, and the editor's own
 * paste handler does the work.
 */
function paste(clipboard: Readonly<Record<string, string>>): void {
  const clipboardData = new DataTransfer()
  for (const [type, data] of Object.entries(clipboard)) clipboardData.setData(type, data)
  const event = new ClipboardEvent("paste", { clipboardData, bubbles: true, cancelable: true })
  document.activeElement?.dispatchEvent(event)
}

Object.assign(globalThis, { openComposer, openBareView, paste })
