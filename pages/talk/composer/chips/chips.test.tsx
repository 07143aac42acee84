import { QueryClient, QueryClientProvider } from "@tanstack/react-query"
import { TextSelection } from "prosemirror-state"
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { procedureUtils } from "../../../service/query/index.ts"
import { EMPTY_SLASH_NODE_ATTRS } from "../content/composerSchema.ts"
import type { ChipRun, SlashNodeAttrs } from "../content/EditorContent.ts"
import { parseEditorContent } from "../content/parseEditorContent.ts"
import { ComposerEditor } from "../editor/ComposerEditor.ts"
import { mountEditor } from "../editor/examples/mountEditor.tsx"
import { useInsertSlashNodeWhenTyping } from "../editor/triggers/useCommandTriggers.ts"
import { ChatInputEditorExtensionsContext, type ChipChoice } from "./chipContexts.ts"
import { moveCursorPastSlashNode } from "./moveCursorPastSlashNode.ts"
import { ReadOnlyEditorContent } from "./ReadOnlyEditorContent.tsx"
import { resolveAbsoluteWebHref } from "./resolveAbsoluteWebHref.ts"
import { retitleBareLinks } from "./retitleBareLinks.ts"

/**
 * Fills the fields that a case leaves out with their empty values, so that a test names only what
 * matters to it.
 */
const chip = (attrs: Partial<SlashNodeAttrs>): ChipRun => ({
  type: "slash",
  content: { ...EMPTY_SLASH_NODE_ATTRS, ...attrs }
})

it("draws a chip anew only when it changes", async () => {
  const draws = vi.fn<(label: string) => void>()
  const SlashNode = () => {
    draws("drawn")
    return "chip"
  }
  // Built once outside the wrapper, so a new render of the wrapper hands on the same object. A
  // fresh object each time would draw every consumer of the context again and spoil the count.
  const extensions = { SlashNode, ownsSlashNode: () => true }
  const chips = Array.from({ length: 50 }, (_, index) => chip({ selectedValue: String(index) }))
  const { press } = await mountEditor({ initialContent: chips }, (editor) => (
    <ChatInputEditorExtensionsContext value={extensions}>{editor}</ChatInputEditorExtensionsContext>
  ))
  // Counted after mounting, so the first draws of the 50 chips don't matter. Only draws that the
  // typing causes could raise the number.
  const before = draws.mock.calls.length
  await press("some words more")
  expect(draws.mock.calls.length).toBe(before)
})

function ChipPicker({ onChoose }: { readonly onChoose: (choice: ChipChoice) => void }) {
  const choose = () => onChoose({ value: "a", label: "A", iconSrc: "/a.png" })
  return (
    <button type="button" onClick={choose}>
      Choose
    </button>
  )
}

function Trigger() {
  // A hook needs a component to run in, so this one draws nothing and is passed to the editor as a
  // child.
  useInsertSlashNodeWhenTyping("/")
  return null
}

it("hands on what is chosen in an empty chip", async () => {
  const onInlineEntitySelect = vi.fn<(choice: object) => void>()
  const extensions = { ChipPicker, onInlineEntitySelect }
  const { press } = await mountEditor({ children: <Trigger /> }, (editor) => (
    <ChatInputEditorExtensionsContext value={extensions}>{editor}</ChatInputEditorExtensionsContext>
  ))
  await press("/")
  await userEvent.click(page.getByRole("button", { name: "Choose" }))
  // The picker speaks of `iconSrc`, yet the listener is told `iconUrl`: the field is renamed on
  // the way, while `value` and `label` pass unchanged.
  expect(onInlineEntitySelect).toHaveBeenCalledWith({ value: "a", label: "A", iconUrl: "/a.png" })
})

it("shows what was written as it was seen, with the names that libraries have now", async () => {
  // Data put into the cache counts as fresh forever, so mounting doesn't set off a request for the
  // library.
  const client = new QueryClient({ defaultOptions: { queries: { staleTime: Infinity } } })
  client.setQueryData(procedureUtils.library.get.queryKey({ id: "l" }), {
    name: "New name"
  } as never)
  await mount(
    <QueryClientProvider client={client}>
      <ReadOnlyEditorContent
        content={[
          { type: "text", content: "**Look** into " },
          chip({ subType: "library", selectedValue: "l", selectedLabel: "Old name" }),
          chip({ subType: "plugin", selectedLabel: "Maps", pluginIcon: "{damaged" }),
          chip({ subType: "connection", selectedValue: "web_search", selectedLabel: "x" })
        ]}
      />
    </QueryClientProvider>
  )
  await expect.element(page.getByRole("strong")).toHaveTextContent("Look")
  // Word joiners (U+2060) are invisible but part of `textContent`, so they are taken out before
  // comparing.
  const text = page.getByRole("paragraph").element().textContent.replaceAll("\u2060", "")
  // The library shows its cached name instead of "Old name", the plugin keeps its label although
  // its icon is not valid JSON, and `web_search` reads "Web search" instead of the stored "x".
  expect(text).toBe("Look into New name Maps Web search ")
})

it.each([
  { after: "", cursor: 3, text: " " },
  { after: "word", cursor: 3, text: " word" }
])("moves the cursor past a chip before '$after'", ({ after, cursor, text }) => {
  const editor = new ComposerEditor({ label: "", initialContent: [chip({ selectedValue: "a" })] })
  onMounted(editor, (view) => {
    // The chip fills 1 to 2 and its space 2 to 3. Deleting that space leaves either nothing behind
    // the chip or, for "word", the text " word".
    view.dispatch(view.state.tr.delete(2, 3).insertText(after && ` ${after}`, 2))
    // Starts ahead of the chip, so that ending at 3 can only come from the call below. With
    // nothing behind the chip a space is inserted at 2 first; before " word" the existing space is
    // stepped over.
    view.dispatch(view.state.tr.setSelection(TextSelection.create(view.state.doc, 1)))
    moveCursorPastSlashNode(view, 1)
  })
  expect([editor.state.selection.head, editor.state.doc.textContent]).toEqual([cursor, text])
})

function onMounted(
  editor: ComposerEditor,
  act: (view: NonNullable<ComposerEditor["view"]>) => void
): void {
  // `editor.view` is there to use once the editor is mounted, so `act` runs between mounting and
  // unmounting. The caller reads `editor.state` afterwards.
  const unmount = editor.mount(document.createElement("div"))
  act(editor.view!)
  unmount()
}

it("names only links that show their own address", () => {
  // Both links lead to the same address, but only the first has it as its text. The second keeps
  // "there" even though a title is known.
  const document = parseEditorContent([
    { type: "text", content: "<https://a.org/x> and [there](https://a.org/x)" }
  ])
  const titles = new Map([["https://a.org/x", "Page X"]])
  expect(retitleBareLinks(document, titles).textContent).toBe("Page X and there")
})

it.each([
  ["//a.org/x", "https://a.org/x"],
  ["http://a.org", "http://a.org"],
  ["mailto:a@a.org", undefined],
  ["/x", undefined],
  ["", undefined]
])("resolves %j to %j", (href, resolved) => {
  // An address without a scheme gains `https:`, while a given `http:` stays. A path, a mail
  // address and an empty text give undefined.
  expect(resolveAbsoluteWebHref(href)).toBe(resolved)
})
