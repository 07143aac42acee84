/*
 * Mounts the message editor in a real browser page for tests and returns its handle together with
 * actions that imitate a user. Keys go through the browser's keyboard, a paste is an event built
 * by hand, and composed letters go through the DevTools protocol. The cursor stands at the end
 * when a test gets the editor.
 */
import type { ReactNode } from "react"
import { cdp, page, userEvent } from "vitest/browser"
import { mount } from "../../../../base/design-system/gallery/mount.tsx"
import type { EditorContent } from "../../content/EditorContent.ts"
import { InternalRichTextEditor } from "../InternalRichTextEditor.tsx"
import type { RichTextEditorHandle } from "../RichTextEditorHandle.ts"
import type { RichTextEditorProps } from "../RichTextEditorProps.ts"

/** An editor on a page, and what a user does with it. */
export async function mountEditor(
  props: Partial<RichTextEditorProps> = {},
  surround: (editor: ReactNode) => ReactNode = (editor) => editor
) {
  // The ref callback fills this while mounting, so it may be read only after the await. TypeScript
  // does not see that assignment and still takes the value for null, hence the cast below.
  let handle: RichTextEditorHandle | null = null
  await mount(
    surround(
      <InternalRichTextEditor
        label="Message"
        {...props}
        ref={(editor) => {
          handle = editor
        }}
      />
    )
  )
  const editor = handle as unknown as RichTextEditorHandle
  // Found by its accessible name: a test that passes another label can't use `field` or `paste`.
  const field = page.getByRole("textbox", { name: "Message" })
  editor.focus("end")
  return {
    editor,
    field,
    // The keyboard call reads "{" and "[" as the start of a key name, and doubled ones as the
    // character itself: "a[b" is sent as "a[[b".
    type: (text: string) => userEvent.keyboard(text.replace(/[{[]/g, "$&$&")),
    // Key names are wanted here, so nothing is doubled: "{ArrowLeft>3/}" presses the key three
    // times.
    press: (keys: string) => userEvent.keyboard(keys),
    paste: (clipboard: {
      readonly text?: string
      readonly html?: string
      readonly files?: readonly File[]
    }) => {
      const clipboardData = new DataTransfer()
      if (clipboard.text) clipboardData.setData("text/plain", clipboard.text)
      if (clipboard.html) clipboardData.setData("text/html", clipboard.html)
      for (const file of clipboard.files ?? []) clipboardData.items.add(file)
      // It has to be cancelable, or the editor could not keep the browser from handling the paste
      // as well.
      const paste = new ClipboardEvent("paste", { clipboardData, bubbles: true, cancelable: true })
      field.element().dispatchEvent(paste)
    },
    /** The letters that an input method shows before they are chosen. */
    compose: (text: string) =>
      devTools().send("Input.imeSetComposition", {
        text,
        selectionStart: text.length,
        selectionEnd: text.length
      }),
    /** The chosen letters. */
    commit: (text: string) => devTools().send("Input.insertText", { text })
  }
}

interface DevTools {
  send(method: string, parameters: object): Promise<unknown>
}

/**
 * The protocol is spoken by Chromium, so tests that compose letters need such a browser.
 */
const devTools = () => cdp() as unknown as DevTools

export const textContent = (content: string): EditorContent => [{ type: "text", content }]
